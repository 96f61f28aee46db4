/*
 * Shows a package's batches through the shared batch-list template, with the same four columns
 * whatever the batch; the inherited partyName heads the third of them.
 */
import { Component } from '@angular/core';
import { EmptyState } from '@app/widgets/loading/empty-state.component';
import { BatchBlock } from './batch-block.component';
import { BatchList } from './batch-list';
import { fourParties, type PartyColumn } from './party-line';

/** The package's batches, each with four parties. */
@Component({
  selector: 'measure-batchs-checks-list',
  imports: [BatchBlock, EmptyState],
  templateUrl: './batch-list.html',
})
export class MeasureBatchsChecksListComponent extends BatchList {
  protected columnsOf(): PartyColumn[] {
    return fourParties(this.partyName);
  }
}
