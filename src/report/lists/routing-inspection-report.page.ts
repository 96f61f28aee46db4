/*
 * Lists inspection records, one row for each target, and opens the results of a row's batch. It
 * builds directly on `ReportList`, since its filter holds flat lists of places and items instead
 * of nested paths. Filter and dates are kept apart: the modal changes only `filterData`, the date
 * bar only `dates`, and `request` joins the two for each page that is read.
 */
import { Component } from '@angular/core';
import { BatchType } from '@app/api/v2/checks/batch.model';
import { EnterpriseType } from '@app/api/v2/organisation/enterprise.model';
import type { RoutineExamination } from '@app/api/v2/reports/safety-report.model';
import { Velmor } from '@app/core/velmor';
import { dayOf, lastDays } from '@app/widgets/dates/date-range';
import { ReportDates } from '@app/widgets/dates/report-dates';
import type { TargetRoleResult } from '@app/widgets/filter-pages/target-role-filter.page';
import { accountNumbers } from '@app/widgets/report-filter/selection-path';
import type { ReportColumns } from '@app/widgets/report/report-columns';
import { ReportList } from './report-list';
import { ReportScreen } from './report-screen.component';

/**
 * The roles are bit flags, so joining them asks for all three at once.
 */
const ALL_ROLES = EnterpriseType.Supervision | EnterpriseType.Construction | EnterpriseType.Developer;

/**
 * Two chosen places `a` and `b` give `a,b`. No choice gives undefined and an empty one an empty
 * string; `request` treats both alike.
 */
const idsOf = (chosen: TargetRoleResult['region']) => chosen?.map(({ id }) => id).join(',');

/** What the daily or the safety inspections have recorded, a row for each target. */
@Component({
  selector: 'routing-inspection-report',
  imports: [ReportScreen],
  template: `
    <report-screen [of]="this" [frozen]="0" [endsToday]="true" />
  `,
})
export default class RoutingInspectionReportPage extends ReportList<RoutineExamination> {
  /** `BatchType` */
  type: number = BatchType.DailyInspection;
  reportTitle?: string;

  /** What the modal has asked for. */
  filterData: TargetRoleResult = {};

  readonly dates = new ReportDates([lastDays(1, 7), lastDays(2, 30), lastDays(0, 90)]);
  readonly columns: ReportColumns<RoutineExamination> = [
    { title: '部位', text: (row) => row.regionName, width: 116, isLeftAligned: true, tap: (row) => this.goto(row) },
    { title: '检查项', text: (row) => row.targetName, width: 92 },
    { title: '检查人', text: (row) => row.creatorUserName, width: 56 },
    { title: '日期', text: (row) => dayOf(row.creationTime), width: 96 },
  ];

  get title(): string {
    return this.reportTitle || '报表';
  }

  /**
   * Keeps the page only while `dateType` is undefined; otherwise the list starts again at its
   * first page. The base class keeps it in either case.
   */
  override datesChanged(): void {
    this.report.load({ keepsPage: this.dates.dateType === undefined });
  }

  /** The modal opens with all that is in force, so its answer is the whole filter. */
  presentPopover(): void {
    const params = { batchType: this.type, filterData: this.filterData };
    this.nav
      .modal(() => import('@app/widgets/filter-pages/target-role-filter.page'), params)
      .subscribe((result) => this.filter(result));
  }

  /**
   * Takes the answer whole and leaves the dates as they are. `load` comes last, because it calls
   * `request`, which reads `filterData`.
   */
  filter(result: TargetRoleResult): void {
    this.isClear = true;
    this.filterData = result;
    this.report.load();
  }

  /**
   * Filter and dates are reset before `super.clear`, which loads at once and would otherwise still
   * ask with the old ones.
   */
  override clear(): void {
    this.filterData = {};
    this.dates.reset();
    super.clear();
  }

  /**
   * The results page gets the batch's id as `id`, in place of the row's own.
   */
  goto(row: RoutineExamination): void {
    this.nav.push(() => import('../result-check/report-result-check.page'), {
      items: { ...row, id: row.batchId },
      tittle: row.regionName,
      show: true,
      batchType: this.type,
    });
  }

  protected request(skip: number, limit: number) {
    // The default applies only when `roleType` is undefined; a 0 or null from the filter is sent
    // as it is.
    const { region, targets, member, roleType = ALL_ROLES } = this.filterData;
    // Turns empty strings into undefined, so that an empty choice is sent just like none.
    const [regionIds, libraryIds, memberIds] = [idsOf(region), idsOf(targets), accountNumbers(member)].map(
      (ids) => ids || undefined,
    );
    const { startDate, endDate } = this.dates;
    // prettier-ignore
    return this.api.reports.queryRoutineExamination(
      Velmor.enterpriseId, regionIds, libraryIds, memberIds, roleType, startDate, endDate, skip, limit, this.type,
    );
  }
}
