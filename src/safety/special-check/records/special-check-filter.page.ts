/*
 * Lets the user narrow the record table by result, closing state and project, and hands the choice
 * back as one `SpecialCheckFilter`. The choices with which the page was opened are restored on
 * start, changed in the scopes and the project tree, and read only on confirming.
 */
import { Component } from '@angular/core';
import { PushedFilter } from '@app/widgets/filter-pages/pushed-filter';
import { Scope } from '@app/widgets/filter/scope';
import { ScopeScreenComponent } from '@app/widgets/filter/scope-screen.component';
import { FilterFrame } from '@app/widgets/report-filter/filter-frame.component';
import { ProjectFilter } from '@app/widgets/report-filter/project-filter.component';
import type { TreeChip } from '@app/widgets/tree/tree-chips.component';
import type { TreeFilter } from '@app/widgets/tree/tree-select-screen.component';

export interface SpecialCheckFilter {
  /** At most one. */
  xm: TreeChip[];
  /** An `InspectionResult` and a `ClosingState`; all when missing. */
  result?: string;
  closing?: string;
}

/** Narrows the special checks by their result, their closing and their project. */
@Component({
  selector: 'special-check-filter',
  imports: [FilterFrame, ProjectFilter, ScopeScreenComponent],
  template: `
    <filter-frame (cleared)="reset()" (confirm)="confirm()">
      <scope-screen [data]="results" />
      <scope-screen [data]="closing" />
      <project-filter [data]="regionList" (selectComplelted)="keepLast()" />
    </filter-frame>
  `,
})
export default class SpecialCheckFilterPage extends PushedFilter<SpecialCheckFilter> {
  readonly regionList: TreeFilter = { title: '项目', label: '项目选择', list: [] };
  /**
   * The ids are handed on as texts, unchanged, and end up in the report request.
   */
  readonly results = new Scope('检查结果', [
    ['', '全部'],
    ['1', '无此项'],
    ['2', '无问题'],
    ['4', '有问题'],
    ['8', '不涉及'],
  ]);
  readonly closing = new Scope('是否闭合', [
    ['', '全部'],
    ['1', '未闭合'],
    ['2', '已闭合'],
  ]);

  override ngOnInit(): void {
    super.ngOnInit();
    // Without `selecteds`, `choose` gets undefined here, just as `reset` calls it with nothing.
    this.results.choose(this.selecteds?.result);
    this.closing.choose(this.selecteds?.closing);
  }

  /** The report is asked for one region. */
  keepLast(): void {
    // With A and then B in the list only B stays; an empty list stays empty.
    this.regionList.selectItem = this.projects.slice(-1);
  }

  override reset(): void {
    super.reset();
    this.results.choose();
    this.closing.choose();
  }

  confirm(): void {
    // The destructuring follows the order of the array. An id that is falsy becomes undefined,
    // which counts as no narrowing, while '4' goes out as '4'.
    const [result, closing] = [this.results, this.closing].map(({ chosen }) => chosen.id || undefined);
    this.answer({ xm: this.projects, result, closing });
  }
}
