/*
 * Supplies a shared panel list with its columns, its request and the detail page behind a count.
 * The region, target and businesses come from inherited fields. goDetail passes on the same values
 * that request sends, so the detail page is asked for the same scope as the row it was opened
 * from.
 */
import { Component } from '@angular/core';
import type { ProblemOffRow } from '@app/api/v2/reports/problem-report.model';
import { Velmor } from '@app/core/velmor';
import { percentText } from '@app/measure/checks/party-fields';
import type { ReportColumns } from '@app/widgets/report/report-columns';
import { businessName } from '../lists/list-columns';
import { PanelList, panelListParts } from '../panel-lists/panel-list';
import { countColumns } from './count-columns';

/** How far the problems of each unit and contract are closed. */
@Component({
  selector: 'problem-off-report',
  imports: [panelListParts],
  templateUrl: '../panel-lists/panel-list.html',
})
export default class ProblemOffReportPage extends PanelList<ProblemOffRow> {
  reportTitle?: string;

  readonly variant = 'ProblemOffReportFilterComponent';
  readonly typeId = Velmor.config.get('problemoff:batchtype')!;
  readonly dates = undefined;
  readonly columns: ReportColumns<ProblemOffRow> = [
    {
      title: '责任单位',
      // A missing contract code leaves an empty entry that filter(Boolean) drops, so there are no
      // bare parentheses and no blank line. Unit A with code 7 gives "A", a line break and "(7)";
      // without a code it gives just "A".
      text: ({ accountabilityUnitName, contractCode }) =>
        [accountabilityUnitName, contractCode && `(${contractCode})`].filter(Boolean).join('\n'),
      width: 124,
    },
    ...countColumns<ProblemOffRow>(
      (row) => [row.totalnum, row.rectifynum, row.overTimenum, row.verifynum, row.closenum],
      (row, countType) => this.goDetail(row, countType),
    ),
    { title: '关闭率', text: (row) => percentText(row.closerate), width: 72 },
    { title: '问题来源', text: (row) => businessName(row.batchType), width: 96 },
  ];

  get title(): string {
    return this.reportTitle || '问题关闭报表';
  }

  goDetail(item: ProblemOffRow, type: number): void {
    const params = { item, batchType: this.batchType, type, region: this.regionId, target: this.ligraryId };
    this.nav.push(() => import('../point-records/problem-off-report-detail.page'), params);
  }

  protected request(skip: number, limit: number) {
    // prettier-ignore
    return this.api.reports.batchProblemOff(
      Velmor.enterpriseId, this.batchType, this.regionId, this.ligraryId, null, null, null, skip, limit,
    );
  }

  /** The chosen businesses, else all that the report covers. */
  private get batchType(): number {
    // `??` falls back only on null or undefined, so a chosen 0 would be sent as it is.
    return this.types ?? this.typeId;
  }
}
