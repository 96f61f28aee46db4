/*
 * Lists accepted and stashed batches as lines, one for each party whose date is set in the record.
 * Which fields the developer's lines read depends on a configured layout. That setting is no
 * input, so ngDoCheck compares it with the remembered one on every pass and has the rows built
 * again when it differs.
 */
import { Component, type DoCheck } from '@angular/core';
import type { CoreBatchRecord } from '@app/api/v2/checks/batch.model';
import { Velmor } from '@app/core/velmor';
import { slotFields } from '@app/measure/checks/batch/party-slots';
import { EmptyState } from '@app/widgets/loading/empty-state.component';
import { BatchBlock } from './batch-block.component';
import { BatchList, TITLE_PARTIES } from './batch-list';
import { ACCEPTS, SAMPLES, SELF_CHECKS, type PartyColumn } from './party-line';

const ON_SITE: PartyColumn[] = [
  { label: '分包', party: 'branch', words: SELF_CHECKS },
  { label: '施工方', party: 'main', words: SELF_CHECKS },
  { label: '监理', party: 'super', words: ACCEPTS },
];

/** The package's batches and those that were put aside, with a line for each party that has accepted one. */
@Component({
  selector: 'role-batchs-checks-list',
  imports: [BatchBlock, EmptyState],
  template: `
    <div class="sub-title">已验收</div>
    @for (row of rows; track row.record) {
      <batch-block layout="lines" [row]="row" (tapped)="select($event)" />
    }
    <div class="sub-title">已暂存</div>
    @for (row of stashRows; track row.record) {
      <batch-block layout="lines" [row]="row" (tapped)="select($event)" />
    }
    @if (!rows.length && !stashRows.length) {
      <empty-state text="该部位暂无验收批" />
    }
  `,
})
export class RoleBatchsChecksListComponent extends BatchList implements DoCheck {
  /** What the developer's group is called. */
  readonly alis: string = Velmor.config.get('sys_jf_alis') || '集团';

  protected override readonly titleParties: typeof TITLE_PARTIES = { ...TITLE_PARTIES, 16: 'project' };
  private layout = this.apiModel();

  ngDoCheck(): void {
    if (this.layout === this.apiModel()) return;
    this.layout = this.apiModel();
    // Called by hand with no changes, as no input has changed. The new layout must be stored
    // first, because columnsOf reads it.
    this.ngOnChanges({});
  }

  /** The layout: it says in whose fields the developer's project department and group are found. */
  apiModel(): number {
    // The fallback to 0 also keeps ngDoCheck quiet: NaN never equals itself, so an unreadable
    // setting would otherwise rebuild the rows on every pass.
    return Number(Velmor.config.get('sys_api_use_mode')) || 0;
  }

  protected columnsOf(record: CoreBatchRecord): PartyColumn[] {
    const isShifted = this.layout === 2;
    const project: PartyColumn = { label: '项目部', party: isShifted ? 'partyA' : 'project', words: SAMPLES };
    const group: PartyColumn = { label: this.alis, party: isShifted ? 'third' : 'partyA', words: SAMPLES };
    // Layouts 1 and 2 give the project department a line of its own; any other value leaves just
    // the group, read from partyA's fields.
    const developer = isShifted || this.layout === 1 ? [project, group] : [group];
    return [...ON_SITE, ...developer].filter(({ party }) => record[slotFields(party).date]);
  }
}
