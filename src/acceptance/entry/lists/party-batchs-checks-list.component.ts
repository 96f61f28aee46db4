import { Component, Input } from '@angular/core';
import type { CoreBatchRecord } from '@app/api/v2/checks/batch.model';
import { toast } from '@app/core/toast';
import { slotFields, type Party } from '@app/measure/checks/batch/party-slots';
import { EmptyState } from '@app/widgets/loading/empty-state.component';
import { BatchBlock } from './batch-block.component';
import { BatchList } from './batch-list';
import { ACCEPTS, fourParties, type PartyColumn } from './party-line';

const ACCEPTING: Partial<Record<number, Party>> = {
  1: 'super',
  2: 'main',
  16: 'partyA',
  32: 'partyA',
  64: 'third',
  128: 'third',
};

/** The package's batches; one that the user's party has accepted stays closed. */
@Component({
  selector: 'party-batchs-checks-list',
  imports: [BatchBlock, EmptyState],
  templateUrl: './batch-list.html',
})
export class PartyBatchsChecksListComponent extends BatchList {
  /** False lets a party check again. */
  @Input() isOnce = true;

  override select(record: CoreBatchRecord): void {
    const party = ACCEPTING[this.roleType];
    if (this.isOnce && party && record[slotFields(party).date] && !this.isChecked(record)) toast('您已完成该批次验收');
    else this.selected.emit(record);
  }

  /** Here the third party's fields are those of the developer's upper levels. */
  protected columnsOf(): PartyColumn[] {
    return [...fourParties(this.partyName).slice(0, -1), { label: '集团', party: 'third', words: ACCEPTS }];
  }
}
