/*
 * Spreads the last answer over a project block, a closed state and a draft of dates, and gathers
 * them again into one result on confirmation. The base class sends that result once, to the opener
 * and as an event. The state is answered from filterData and not from its Scope: ngOnInit fills
 * filterData, timeFilter updates it and reset empties it.
 */
import { Component } from '@angular/core';
import { DateDraft } from '../dates/date-draft';
import { lastDays } from '../dates/date-range';
import { Scope } from '../filter/scope';
import { ScopeScreenComponent, type ScopeChoice } from '../filter/scope-screen.component';
import { FilterDates } from '../report-filter/filter-dates.component';
import { FilterFrame } from '../report-filter/filter-frame.component';
import { ProjectFilter } from '../report-filter/project-filter.component';
import type { TreeChip } from '../tree/tree-chips.component';
import type { TreeFilter } from '../tree/tree-select-screen.component';
import { PushedFilter } from './pushed-filter';

/** What is absent, the report takes from its own defaults. */
export interface ClosedStateResult {
  /** Projects. */
  xm: TreeChip[];
  /** The first and the last day. */
  fd?: string;
  td?: string;
  dateType?: number | null;
  /** "1" open, "2" closed, "3" both. */
  ysjg?: string;
  oneself?: number;
}

/** Narrows the six-100% checks by whether they are closed, by projects and by dates. */
@Component({
  selector: 'six-percent-filter',
  imports: [FilterDates, FilterFrame, ProjectFilter, ScopeScreenComponent],
  template: `
    <filter-frame (cleared)="reset()" (confirm)="confirm()">
      <scope-screen [data]="isClosed" (selectComplelted)="timeFilter($event)" />
      <project-filter [data]="regionList" />
      <filter-dates [dates]="dates" />
    </filter-frame>
  `,
})
export default class ClosedStateFilterPage extends PushedFilter<ClosedStateResult> {
  oneself?: number;

  readonly regionList: TreeFilter = { title: '项目', label: '项目选择', list: [] };
  readonly isClosed = new Scope('是否闭合', [
    ['3', '全部'],
    ['1', '未闭合'],
    ['2', '已闭合'],
  ]);
  readonly dates = new DateDraft([lastDays(1, 7), lastDays(2, 30), lastDays(3, 90)]);

  private filterData: Pick<ClosedStateResult, 'ysjg' | 'oneself'> = {};

  override ngOnInit(): void {
    super.ngOnInit();
    const { fd, td, dateType, ysjg } = this.selecteds ?? {};
    Object.assign(this.dates, { fromDate: fd, toDate: td, dateType });
    this.isClosed.choose(ysjg);
    // Must follow choose, since it reads the id that the scope holds by then.
    this.filterData = { ysjg: this.isClosed.chosen.id, oneself: this.oneself ?? 1 };
  }

  /** The choice of 是否闭合. */
  timeFilter({ id }: ScopeChoice): void {
    this.filterData.ysjg = String(id);
  }

  override reset(): void {
    super.reset();
    this.isClosed.choose();
    this.dates.clear();
    // Set after clear, so that this value stands whatever clear leaves.
    this.dates.dateType = 1;
    // From here the answer has neither ysjg nor oneself. Picking a state brings back ysjg alone.
    this.filterData = {};
  }

  confirm(): void {
    const { fromDate, toDate, dateType } = this.dates;
    // Spreading an empty date adds no key, so fd and td are left out rather than sent empty, while
    // dateType is sent even when it is null.
    this.answer({
      ...this.filterData,
      ...(fromDate && { fd: fromDate }),
      ...(toDate && { td: toDate }),
      dateType,
      xm: this.projects,
    });
  }
}
