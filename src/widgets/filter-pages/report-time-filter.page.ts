/*
 * Collects projects and a time span, and carries along the units of the earlier answer, for which
 * the page has no control of its own. `ngOnInit` takes time and units from `selecteds`; `xmFilter`
 * then drops the units as soon as the project choice differs from the earlier one. `confirm` sends
 * what is left through the inherited `answer`.
 */
import { Component } from '@angular/core';
import { Scope } from '../filter/scope';
import { ScopeScreenComponent, type ScopeChoice } from '../filter/scope-screen.component';
import { FilterFrame } from '../report-filter/filter-frame.component';
import { ProjectFilter } from '../report-filter/project-filter.component';
import type { TreeChip } from '../tree/tree-chips.component';
import type { TreeFilter } from '../tree/tree-select-screen.component';
import { PushedFilter } from './pushed-filter';

export interface TimeFilterResult {
  /** Projects. */
  xm: TreeChip[];
  /** The units of the last filter, as long as its projects stay. */
  dw: TreeChip[];
  /** The time. */
  jcsj: ScopeChoice;
}

/**
 * Joins the ids into one text for comparing, so order counts: "a,b" differs from "b,a". A missing
 * list gives the same empty text as an empty one.
 */
const idsOf = (chips: TreeChip[] = []) => chips.map(({ id }) => id).join();

/** Narrows the records of pre-shift education by projects and time. */
@Component({
  selector: 'report-time-filter',
  imports: [FilterFrame, ProjectFilter, ScopeScreenComponent],
  template: `
    <filter-frame (cleared)="reset()" (confirm)="confirm()">
      <project-filter [data]="regionList" (selectComplelted)="xmFilter($event)" />
      <scope-screen [data]="timeScope" />
    </filter-frame>
  `,
})
export default class ReportTimeFilterPage extends PushedFilter<TimeFilterResult> {
  readonly regionList: TreeFilter = { title: '项目', label: '工程选择', list: [] };
  readonly timeScope = new Scope('时间', [
    ['001', '全部'],
    ['002', '最近3天'],
    ['003', '最近7天'],
    ['004', '最近30天'],
  ]);

  private units: TreeChip[] = [];

  override ngOnInit(): void {
    super.ngOnInit();
    this.timeScope.choose(this.selecteds?.jcsj?.id);
    this.units = this.selecteds?.dw ?? [];
  }

  xmFilter(projects: TreeChip[]): void {
    // Compares with the earlier answer, not with the previous click. Units once dropped do not
    // come back when the first projects are picked again.
    if (idsOf(projects) !== idsOf(this.selecteds?.xm)) this.units = [];
  }

  override reset(): void {
    super.reset();
    this.timeScope.choose();
    this.units = [];
  }

  confirm(): void {
    this.answer({ xm: this.projects, dw: this.units, jcsj: this.timeScope.chosen });
  }
}
