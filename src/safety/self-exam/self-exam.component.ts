/*
 * Shows uploaded inspections in a table whose columns depend on the `type` it is opened with. The
 * page gives itself to the record table as the source and fills in two methods for its base class:
 * `askFilter` opens the filter page with the present choice, and `request` turns filters and dates
 * into a query for one stretch of rows. Tapping a project hands the whole row to the detail page,
 * not just an id.
 */
import { Component, inject } from '@angular/core';
import { Api } from '@app/api/api';
import { BatchType } from '@app/api/v2/checks/batch.model';
import { ClosingState, InspectionResult, type ThreeLevelInspection } from '@app/api/v2/reports/safety-report.model';
import { isPicketCheck } from '@app/core/inspections/picket-checks';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { dayOf } from '@app/widgets/dates/date-range';
import { endOf, type ReportColumn } from '@app/widgets/report/report-columns';
import { RecordTablePage } from '../record-table/record-table-page';
import { RecordTable } from '../record-table/record-table.component';
import { closureLabel, halfDayLabel, resultLabel } from './inspection-labels';
import type { SelfExamFilter } from './self-exam-filter.component';

type Column = ReportColumn<ThreeLevelInspection>;

/** The uploaded inspections of one type, a row each. */
@Component({
  selector: 'self-exam-component',
  imports: [RecordTable],
  template: `
    <record-table [title]="SelfExamTitle || '记录表'" [of]="this" [columns]="columns" empty="当前无验收记录" />
  `,
})
export default class SelfExamComponent extends RecordTablePage<ThreeLevelInspection, SelfExamFilter> {
  /** `BatchType` */
  type!: number;
  /**
   * Also goes to the detail page as its `name`; both places fall back to the same words when it is
   * missing or empty.
   */
  SelfExamTitle?: string;

  columns: Column[] = [];

  private readonly api = inject(Api);
  private readonly nav = inject(Navigator);

  override ngOnInit(): void {
    const { type } = this;
    const halfDay: Column = { title: '时间段', text: (row) => halfDayLabel(row.timeType), width: 64 };
    const team: Column = { title: '队伍', text: (row) => row.teamName, width: 112 };
    // Built here because `type` isn't set yet while the fields are initialised. A column that
    // doesn't fit the type is spread from an empty array and so leaves no gap.
    this.columns = [
      {
        title: '项目',
        ...endOf((row) => row.regionName ?? row.region, 17),
        width: 110,
        tap: (row) => this.goto(row),
      },
      { title: '检查日期', text: (row) => row.checkedDate, width: type === BatchType.WeeklySafetyCheck ? 200 : 104 },
      ...(type === BatchType.PicketCheck ? [halfDay] : []),
      ...(isPicketCheck(type) ? [team] : []),
      { title: '检查人', text: (row) => row.checkedUsers, width: 120 },
      {
        title: '检查结果',
        text: (row) => resultLabel(row.passStatus),
        warns: (row) => row.passStatus === InspectionResult.Problem,
        width: 70,
      },
      {
        title: '闭合情况',
        // The label needs the result as well as the closing state, while the warning goes by the
        // state alone.
        text: (row) => closureLabel(row.passStatus, row.options),
        warns: (row) => row.options === ClosingState.Open,
        width: 70,
      },
      { title: '创建日期', text: (row) => dayOf(row.creationTime), width: 104 },
    ];
    // Comes last so that the columns are complete before the base class starts its own work.
    super.ngOnInit();
  }

  goto(detailsData: ThreeLevelInspection): void {
    const params = { detailsData, batchType: this.type, name: this.SelfExamTitle || '记录表' };
    this.nav.push(() => import('./self-exam-detail.component'), params);
  }

  protected askFilter(selecteds: Partial<SelfExamFilter>) {
    return this.nav.push(() => import('./self-exam-filter.component'), { selecteds });
  }

  protected request(skip: number, limit: number) {
    // Without a chosen state both flags are joined, which asks for open and closed inspections
    // alike.
    const { ysjg = ClosingState.Open | ClosingState.Closed, passStatus, xm, persons } = this.filters;
    // The range is taken from the page's `dates`, not from `fd` and `td` in the filters.
    const { startDate, endDate } = this.dates;
    // Projects and persons are treated alike: ids 3 and 5 become '3,5'. A missing list and an
    // empty one both end up as null, which sets no limit on them.
    const [regionIds, userIds] = [xm, persons].map((chosen) => chosen?.map(({ id }) => id).join() || null);
    // prettier-ignore
    return this.api.reports.queryThreeLevelInspectionReport(
      Velmor.enterpriseId, null, this.type, ysjg, passStatus || null, regionIds, null, userIds, startDate, endDate, 0, null, skip, limit,
    );
  }
}
