/*
 * Lists patrol batches page by page, with a result column for each of three parties. The base
 * class keeps the panel's answer in `regionId` and `ligraryId` and starts the load; `request`
 * reads both at the time of the call. A tap on a row's place hands the whole row to the batch
 * detail.
 */
import { Component } from '@angular/core';
import { BatchType } from '@app/api/v2/checks/batch.model';
import type { QualityReportRow } from '@app/api/v2/reports/quality-report.model';
import { Velmor } from '@app/core/velmor';
import type { ReportColumns } from '@app/widgets/report/report-columns';
import { libraryColumn, partyColumns, regionColumn } from '../lists/list-columns';
import { PanelList, panelListParts } from './panel-list';

/** The batches of the seepage prevention (防渗漏). A row compares what the parties found of its targets. */
@Component({ selector: 'antiseep-report', imports: [panelListParts], templateUrl: './panel-list.html' })
export default class AntiseepReportPage extends PanelList<QualityReportRow> {
  reportTitle?: string;

  readonly variant = 'SortPopoverComponent';
  readonly typeId = BatchType.Patrol;
  readonly dates = undefined;
  readonly columns: ReportColumns<QualityReportRow> = [
    regionColumn((row) => this.goto(row)),
    libraryColumn,
    partyColumns('main'),
    partyColumns('super'),
    partyColumns('partyA'),
  ];

  /**
   * Falls back with `||`, so an empty `reportTitle` gives '报表' just as a missing one does.
   */
  get title(): string {
    return this.reportTitle || '报表';
  }

  goto(items: QualityReportRow): void {
    this.nav.push(() => import('../details/report-batch-detail.page'), { items });
  }

  protected request(skip: number, limit: number) {
    const { typeId, regionId, ligraryId } = this;
    return this.api.reports.coreBatchsReoprt(Velmor.enterpriseId, typeId, regionId, ligraryId, skip, limit);
  }
}
