/*
 * Renders accepted batches and stashed ones as two lists of blocks, with one empty state when both
 * are empty. A block's columns come from columnsOf: the first two shared parties, then two for the
 * developer that the configuration picks.
 */
import { Component } from '@angular/core';
import { Velmor } from '@app/core/velmor';
import { EmptyState } from '@app/widgets/loading/empty-state.component';
import { BatchBlock } from './batch-block.component';
import { BatchList, TITLE_PARTIES } from './batch-list';
import { ACCEPTS, fourParties, SAMPLES, type PartyColumn } from './party-line';

/** Whose fields the developer's two columns show, by the configuration "sys_api_use_mode". */
const OWN_FIELDS: PartyColumn[] = [
  { label: '项目部', party: 'project', words: SAMPLES },
  { label: '集团', party: 'partyA', words: SAMPLES },
];
/**
 * In mode 2 the project department's check sits in partyA's fields and the group's in the third
 * party's, which are worded 初验 and 复验.
 */
const SHIFTED_FIELDS: PartyColumn[] = [
  { label: '项目部', party: 'partyA', words: SAMPLES },
  { label: '集团', party: 'third', words: ACCEPTS },
];

/** The package's batches, and those that were put aside. */
@Component({
  selector: 'measure-batchs-checks-list-new',
  imports: [BatchBlock, EmptyState],
  template: `
    <div class="sub-title">已验收</div>
    @for (row of rows; track row.record) {
      <batch-block [row]="row" (tapped)="select($event)" />
    }
    <div class="sub-title">已暂存</div>
    @for (row of stashRows; track row.record) {
      <batch-block [row]="row" (tapped)="select($event)" />
    }
    @if (!rows.length && !stashRows.length) {
      <empty-state text="该部位暂无验收批" />
    }
  `,
})
export class MeasureBatchsChecksListNewComponent extends BatchList {
  protected override readonly titleParties: typeof TITLE_PARTIES = { ...TITLE_PARTIES, 16: 'project' };

  protected columnsOf(): PartyColumn[] {
    // Number lets the setting arrive as the string "2"; a missing one gives NaN or 0 and so falls
    // to OWN_FIELDS.
    const developer = Number(Velmor.config.get('sys_api_use_mode')) === 2 ? SHIFTED_FIELDS : OWN_FIELDS;
    return [...fourParties(this.partyName).slice(0, 2), ...developer];
  }
}
