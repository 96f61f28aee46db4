/*
 * Lists units with the number of their recorded examples, by project, library and business. The
 * panel's answer arrives in the base class, which stores it and reloads; `request` then sends
 * places, libraries and businesses together.
 */
import { Component } from '@angular/core';
import { BatchType } from '@app/api/v2/checks/batch.model';
import type { ExcellentPractice } from '@app/api/v2/reports/quality-report.model';
import { Velmor } from '@app/core/velmor';
import type { ReportColumns } from '@app/widgets/report/report-columns';
import { businessName, libraryColumn } from '../lists/list-columns';
import { PanelList, panelListParts } from './panel-list';

/** How often each unit's work was recorded as an example. */
@Component({ selector: 'excellent-report', imports: [panelListParts], templateUrl: './panel-list.html' })
export default class ExcellentReportPage extends PanelList<ExcellentPractice> {
  readonly title = '优秀做法报表';
  readonly variant = 'MeasureReportFilterPage';
  /**
   * A union of four bits, which makes the panel offer the libraries of four businesses at once. It
   * is the offer; the user's choice among them is kept in `types`.
   */
  readonly typeId =
    BatchType.Measurement | BatchType.DailyInspection | BatchType.SafetyInspection | BatchType.ProcedureAcceptance;
  readonly dates = undefined;
  readonly columns: ReportColumns<ExcellentPractice> = [
    { title: '单位', text: (row) => row.enterpriseName, width: 96 },
    { title: '项目', text: (row) => row.projectName, width: 76 },
    libraryColumn,
    { title: '数量', text: (row) => row.totalNum, width: 44 },
    { title: '类型', text: (row) => businessName(row.batchType), width: 68 },
  ];

  /**
   * Sends `types` and not `typeId`. While no business is chosen it is undefined and not 0, since
   * `filter` turns a 0 into undefined.
   */
  protected request(skip: number, limit: number) {
    const { types, regionId, ligraryId } = this;
    return this.api.reports.excellentPractice(Velmor.enterpriseId, types, regionId, ligraryId, null, null, skip, limit);
  }
}
