import { Component } from '@angular/core';
import { EmptyState } from '@app/widgets/loading/empty-state.component';
import { BatchBlock } from './batch-block.component';
import { MeasureBatchsChecksListComponent } from './measure-batchs-checks-list.component';

/** The batches of an EPC project, each with four parties. */
@Component({
  selector: 'measure-batchs-checks-list-epc',
  imports: [BatchBlock, EmptyState],
  templateUrl: './batch-list.html',
})
export class MeasureBatchsChecksListEpcComponent extends MeasureBatchsChecksListComponent {}
