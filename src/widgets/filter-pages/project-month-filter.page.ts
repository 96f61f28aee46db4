/*
 * Gathers projects, months and a state into one answer. The months are chips with a name while the
 * page is open but bare strings in the answer, so ngOnInit wraps them and confirm unwraps them.
 * The base class keeps the projects, which is why the overrides of ngOnInit and reset call it
 * first.
 */
import { Component } from '@angular/core';
import { DateField } from '../dates/date-field.component';
import { Scope } from '../filter/scope';
import { ScopeScreenComponent, type ScopeChoice } from '../filter/scope-screen.component';
import { FilterFrame } from '../report-filter/filter-frame.component';
import { ProjectFilter } from '../report-filter/project-filter.component';
import { TreeChipsComponent, type TreeChip } from '../tree/tree-chips.component';
import type { TreeFilter } from '../tree/tree-select-screen.component';
import { PushedFilter } from './pushed-filter';

export interface MonthFilterResult {
  /** Projects. */
  xm: TreeChip[];
  /** Months as "YYYY-MM". */
  jcsj: string[];
  /** The state. */
  ysjg: ScopeChoice;
}

/** Narrows the monthly scorings by projects, months and state. */
@Component({
  selector: 'project-month-filter',
  imports: [DateField, FilterFrame, ProjectFilter, ScopeScreenComponent, TreeChipsComponent],
  template: `
    <filter-frame (cleared)="reset()" (confirm)="confirm()">
      <project-filter [data]="regionList" />
      <div class="sub-title">检查月份</div>
      <date-field label="时间选择" placeholder="时间选择" [isMonth]="true" (valueChange)="dateChange($event)" />
      <tree-chips [chips]="months" (remove)="subtime(months.indexOf($event))" />
      <scope-screen [data]="timeScope" />
    </filter-frame>
  `,
  styles: `
    date-field {
      padding: 8px var(--gap);
      background: var(--surface);
    }
  `,
})
export default class ProjectMonthFilterPage extends PushedFilter<MonthFilterResult> {
  readonly regionList: TreeFilter = { title: '项目', label: '项目选择', list: [] };
  readonly timeScope = new Scope('状态', [
    ['001', '全部'],
    ['002', '已完成'],
    ['003', '未完成'],
  ]);
  months: { name: string }[] = [];

  override ngOnInit(): void {
    super.ngOnInit();
    this.timeScope.choose(this.selecteds?.ysjg?.id);
    this.months = this.selecteds?.jcsj?.map((name) => ({ name })) ?? [];
  }

  /** Adds a month. */
  dateChange(month?: string): void {
    // An emptied field adds nothing, nor does a month that is already there: "2026-11" picked
    // twice stays one chip.
    if (month && !this.months.some(({ name }) => name === month)) this.months.push({ name: month });
  }

  /** Removes a month. */
  subtime(index: number): void {
    // The index must be that of an existing chip, as splice would take -1 for the last month.
    this.months.splice(index, 1);
  }

  override reset(): void {
    super.reset();
    this.timeScope.choose();
    this.months = [];
  }

  confirm(): void {
    // The months keep the order in which they were added. Unlike them, the state is answered as
    // the whole chosen entry, from which ngOnInit takes the id next time.
    this.answer({ xm: this.projects, jcsj: this.months.map(({ name }) => name), ysjg: this.timeScope.chosen });
  }
}
