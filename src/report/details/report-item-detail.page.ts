/*
 * Takes over loading, choice of batch and navigation from `MeasureReportDetailPage` and changes
 * only whose report is fetched, which rows stay and what follows the target's name.
 */
import { Component } from '@angular/core';
import type { MeasureReportItem } from '@app/api/v2/checks/acceptance-batch.model';
import { Velmor } from '@app/core/velmor';
import type { ReportColumns } from '@app/widgets/report/report-columns';
import { BatchTabs } from '@app/widgets/tabs/batch-tabs.component';
import { layerName } from '../result-check/result-filters';
import MeasureReportDetailPage from './measure-report-detail.page';
import { TargetTable } from './target-table.component';

/** What every party measured of each target of one batch of the current site. */
@Component({
  selector: 'detail-page',
  imports: [BatchTabs, TargetTable],
  templateUrl: './measure-report-detail.page.html',
})
export default class ReportItemDetailPage extends MeasureReportDetailPage {
  /**
   * An `enterpriseId` in `items` has no effect on the report here.
   */
  protected override get enterpriseId(): string {
    return Velmor.enterpriseId;
  }

  /**
   * With every role let through, a target can fill several rows, which the column 单位 tells apart.
   */
  protected override shows(): boolean {
    return true;
  }

  protected override partyColumns(): ReportColumns<MeasureReportItem> {
    return [{ title: '单位', text: (row) => layerName(row.roleType), width: 44 }];
  }
}
