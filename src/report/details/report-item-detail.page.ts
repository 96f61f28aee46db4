import { Component } from '@angular/core';
import type { MeasureReportItem } from '@app/api/v2/checks/acceptance-batch.model';
import { Velmor } from '@app/core/velmor';
import { CodeNamePipe } from '@app/widgets/display/code-name.pipe';
import type { ReportColumns } from '@app/widgets/report/report-columns';
import MeasureReportDetailPage from './measure-report-detail.page';
import { TargetTable } from './target-table.component';

/** What every party measured of each target of one batch of the current site. */
@Component({ selector: 'detail-page', imports: [TargetTable], templateUrl: './measure-report-detail.page.html' })
export default class ReportItemDetailPage extends MeasureReportDetailPage {
  protected override get enterpriseId(): string {
    return Velmor.enterpriseId;
  }

  protected override shows(): boolean {
    return true;
  }

  protected override partyColumns(): ReportColumns<MeasureReportItem> {
    return [{ title: '单位', text: (row) => new CodeNamePipe().transform(row.roleType, 4), width: 44 }];
  }
}
