/*
 * Collects projects, a state and a score range and hands them back as one answer once the range is
 * valid. `ngOnInit` puts the earlier answer from `selecteds` into the state block and the two
 * score fields, which then edit the page's own records directly. `confirm` checks the scores and
 * passes the three parts to the inherited `answer`.
 */
import { Component } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { toast } from '@app/core/toast';
import { Scope } from '../filter/scope';
import { ScopeScreenComponent, type ScopeChoice } from '../filter/scope-screen.component';
import { FilterFrame } from '../report-filter/filter-frame.component';
import { ProjectFilter } from '../report-filter/project-filter.component';
import type { TreeChip } from '../tree/tree-chips.component';
import type { TreeFilter } from '../tree/tree-select-screen.component';
import { PushedFilter } from './pushed-filter';

export interface StatusFilterResult {
  /** Projects. */
  xm: TreeChip[];
  status: ScopeChoice;
  /** The lowest and the highest score; null leaves that side open. */
  structure: { lower: number | null; upper: number | null };
}

const FULL_SCORE = 100;

/** Narrows the safety evaluations by projects, state and score. */
@Component({
  selector: 'report-status-filter',
  imports: [FormsModule, FilterFrame, ProjectFilter, ScopeScreenComponent],
  template: `
    <filter-frame (cleared)="reset()" (confirm)="confirm()">
      <project-filter [data]="regionList" />
      <scope-screen [data]="statusScope" />
      <div class="sub-title">得分</div>
      <div class="list">
        <label class="field">
          <span>最低分</span>
          <input type="number" inputmode="decimal" placeholder="不限" [(ngModel)]="structure.lower" />
        </label>
        <label class="field">
          <span>最高分</span>
          <input type="number" inputmode="decimal" placeholder="不限" [(ngModel)]="structure.upper" />
        </label>
      </div>
    </filter-frame>
  `,
})
export default class ReportStatusFilterPage extends PushedFilter<StatusFilterResult> {
  readonly regionList: TreeFilter = { title: '项目工程', label: '项目工程', list: [] };
  /**
   * The first entry is also the fallback: `choose` marks it when no id is given or none matches.
   */
  readonly statusScope = new Scope('状态', [
    ['3', '全部'],
    ['2', '已结束'],
    ['1', '未结束'],
  ]);
  structure: StatusFilterResult['structure'] = { lower: null, upper: null };

  override ngOnInit(): void {
    super.ngOnInit();
    this.statusScope.choose(this.selecteds?.status?.id);
    // Copies the bounds into the page's own object, so that typing does not alter the earlier
    // answer. Without an earlier answer nothing is copied and both sides stay null.
    Object.assign(this.structure, this.selecteds?.structure);
  }

  override reset(): void {
    super.reset();
    this.statusScope.choose();
    // Shows the full range as numbers, whereas a first opening leaves both fields empty.
    this.structure = { lower: 0, upper: FULL_SCORE };
  }

  confirm(): void {
    // Open sides are filled in for the checks alone: null and 60 are tested as 0 and 60, while the
    // answer still carries the null. Equal bounds pass, and a refused range keeps the page open
    // with its input.
    const lower = this.structure.lower ?? 0;
    const upper = this.structure.upper ?? FULL_SCORE;
    if ([lower, upper].some((score) => score < 0 || score > FULL_SCORE)) return toast('得分应在0到100之间');
    if (lower > upper) return toast('最低分不能高于最高分');
    this.answer({ xm: this.projects, status: this.statusScope.chosen, structure: this.structure });
  }
}
