/*
 * Lists the uploaded special checks in a table, described by column definitions and filled page by
 * page through `request`. The base class holds the filters and dates that the request reads. A tap
 * on a row opens its sheet, and the filter page is opened with the current choices and answers
 * with new ones.
 */
import { Component, inject } from '@angular/core';
import { Api } from '@app/api/api';
import { BatchType } from '@app/api/v2/checks/batch.model';
import { ClosingState } from '@app/api/v2/reports/safety-report.model';
import { NOT_INVOLVED, type SpecialCheckRecord } from '@app/api/v2/safety/special-check.model';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { dayOf } from '@app/widgets/dates/date-range';
import type { ReportColumns } from '@app/widgets/report/report-columns';
import { RecordTablePage } from '../../record-table/record-table-page';
import { RecordTable } from '../../record-table/record-table.component';
import type { SpecialCheckFilter } from './special-check-filter.page';
import { closingLabel, resultLabels } from './special-check-labels';

/**
 * Compared with `passStatus`, so the mark on the result cell does not depend on the label shown in
 * it.
 */
const FAILED = 2;

/** The uploaded special checks, a row each. */
@Component({
  selector: 'special-check-records',
  imports: [RecordTable],
  template: `
    <record-table [title]="SelfExamTitle || '记录表4'" [of]="this" [columns]="columns" empty="当前无验收记录" />
  `,
})
export default class SpecialCheckRecordsPage extends RecordTablePage<SpecialCheckRecord, SpecialCheckFilter> {
  /**
   * When missing, the request falls back to `BatchType.SpecialCheck`; the sheet does the same with
   * the value it is given.
   */
  type?: number;
  SelfExamTitle?: string;

  readonly columns: ReportColumns<SpecialCheckRecord> = [
    {
      title: '项目/工程',
      text: (row) => `..${row.region}`,
      width: 104,
      tap: (row) => this.goto(row),
      // A project that was not concerned has no sheet.
      canTap: (row) => row.targetResultMax !== NOT_INVOLVED,
    },
    { title: '检查名称', text: (row) => row.name, width: 128 },
    { title: '检查单位', text: (row) => row.checkedUnit, width: 112 },
    { title: '检查人', text: (row) => row.checkedUser, width: 72 },
    { title: '检查日期', text: (row) => dayOf(row.checkedDate), width: 104 },
    { title: '检查结果', text: (row) => resultLabels[row.targetResultMax], warns: (row) => row.passStatus === FAILED },
    {
      title: '闭合情况',
      // Empty unless the result is a problem: a check without problems shows no closing state,
      // whatever its `resultStatus` says.
      text: (row) => closingLabel(row.targetResultMax, row.resultStatus),
      warns: (row) => row.resultStatus === ClosingState.Open,
    },
  ];

  private readonly api = inject(Api);
  private readonly nav = inject(Navigator);

  goto(navData: SpecialCheckRecord): void {
    // The sheet needs both: the type to look up a problem record, the title as the check's name
    // where the record has none.
    const { type, SelfExamTitle } = this;
    this.nav.push(() => import('./special-check-record-sheet.page'), { navData, type, SelfExamTitle });
  }

  protected askFilter(selecteds: Partial<SpecialCheckFilter>) {
    // Passing the present choices lets the filter page show them again instead of starting empty.
    return this.nav.push(() => import('./special-check-filter.page'), { selecteds });
  }

  /** The filter page has no dates: those of the bar stay, whatever is filtered or cleared. */
  override datesChanged(): void {
    this.ownRange = this.range;
    super.datesChanged();
  }

  protected request(skip: number, limit: number) {
    // Before any filtering these fields can be missing. `xm` holds one project at most, so its
    // first id is enough, and without one undefined is sent. The call below takes its arguments by
    // position, with `closing` ahead of `result`; both are texts, so swapping them would go
    // unnoticed by the compiler.
    const { result, closing, xm } = this.filters;
    const { startDate, endDate } = this.dates;
    // prettier-ignore
    return this.api.safe.professionalCheckReport(
      Velmor.enterpriseId, null, this.type || BatchType.SpecialCheck, startDate, endDate, closing, result, xm?.[0]?.id, null, null, null, skip, limit,
    );
  }
}
