/*
 * Lists the targets of the one safety measurement that is handed over as `item`. Its batch, matter
 * and region ids select the rows to fetch, and the same ids travel with a tapped row to the page
 * of results. `TargetTable` provides the screen, while this page supplies the record's lines, the
 * loader and the columns.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { map } from 'rxjs';
import { Api } from '@app/api/api';
import { BatchType } from '@app/api/v2/checks/batch.model';
import type { SafetyMeasurement, SafetyMeasurementTarget } from '@app/api/v2/reports/safety-report.model';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { CodeNamePipe } from '@app/widgets/display/code-name.pipe';
import { loader } from '@app/widgets/loading/loader';
import type { ReportColumns } from '@app/widgets/report/report-columns';
import { libraryColumn, rateColumn } from '../lists/list-columns';
import { openResults } from './open-results';
import { TargetTable } from './target-table.component';

/** The targets of one safety measurement. A target opens its points on the drawing. */
@Component({
  selector: 'safety-report-target-detail',
  imports: [CodeNamePipe, TargetTable],
  template: `
    <target-table title="安全实测明细" [of]="rows" [columns]="columns">
      <div>{{ item.regionName }}</div>
      @if (item.roleType) {
        <div>{{ item.roleType | codeName: 4 }}：{{ item.creatorUserName }}</div>
      }
    </target-table>
  `,
})
export default class SafetyReportTargetDetailPage implements OnInit {
  /**
   * Has to be set before `ngOnInit`, since the load that starts there reads its ids.
   */
  item!: SafetyMeasurement;

  /**
   * The ids are read anew at each load. A missing answer becomes an empty list, so the table gets
   * an array in any case.
   */
  readonly rows = loader(() => {
    const { batchId, matterId, regionId } = this.item;
    return this.api.reports
      .safetyReportTargetDetailReport(Velmor.enterpriseId, batchId, matterId, regionId)
      .pipe(map((rows) => rows ?? []));
  }, []);
  readonly columns: ReportColumns<SafetyMeasurementTarget> = [
    { title: '指标', text: (row) => row.targetName, width: 128, tap: (row) => this.goto(row) },
    libraryColumn,
    { title: '测点数', text: (row) => row.totalNum, width: 56 },
    rateColumn((row) => row.rate),
  ];

  private readonly api = inject(Api);
  private readonly nav = inject(Navigator);

  ngOnInit(): void {
    this.rows.load();
  }

  goto(row: SafetyMeasurementTarget): void {
    const { batchId, matterId, regionId, regionName } = this.item;
    // `id` and `batchId` hold the same value, because `openResults` looks for the batch under
    // `id`. Keys after the spread override those of the row.
    const items = { ...row, id: batchId, batchId, matterId, regionId, regionName };
    openResults(this.nav, items, regionName, BatchType.SafetyMeasurement);
  }
}
