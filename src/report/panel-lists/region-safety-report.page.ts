/*
 * Lists safety measurements by place, with the responsible unit, the inspector, the rate and the
 * day. Two businesses play a part: the panel offers the libraries of one, while `request` asks for
 * the results of the other. The base class stores the panel's answer and reloads, and a tap on a
 * place hands its row to the detail page.
 */
import { Component } from '@angular/core';
import { BatchType } from '@app/api/v2/checks/batch.model';
import type { SafetyMeasurement } from '@app/api/v2/reports/safety-report.model';
import { Velmor } from '@app/core/velmor';
import { monthAndDay } from '@app/widgets/dates/date-range';
import type { ReportColumns } from '@app/widgets/report/report-columns';
import { rateColumn } from '../lists/list-columns';
import { PanelList, panelListParts } from './panel-list';

/** The safety measurements, a row for each check of a place. */
@Component({ selector: 'region-safety-report', imports: [panelListParts], templateUrl: './panel-list.html' })
export default class RegionSafetyReportPage extends PanelList<SafetyMeasurement> {
  reportTitle?: string;

  readonly variant = 'MeasureReportFilterPage';
  /** The safety measurement has its targets in the libraries of the safety inspection. */
  readonly typeId = BatchType.SafetyInspection;
  readonly dates = undefined;
  readonly columns: ReportColumns<SafetyMeasurement> = [
    { title: '部位', text: (row) => row.regionName, width: 100, isLeftAligned: true, tap: (row) => this.goDetail(row) },
    { title: '责任单位', text: (row) => row.accountabilityUnitName, width: 80 },
    { title: '检查人', text: (row) => row.creatorUserName, width: 56 },
    rateColumn((row) => row.rate),
    { title: '日期', text: (row) => monthAndDay(row.creationTime), width: 56 },
  ];

  /**
   * A getter, so that a `reportTitle` set after construction still counts; an empty one falls back
   * to '报表' too.
   */
  get title(): string {
    return this.reportTitle || '报表';
  }

  goDetail(item: SafetyMeasurement): void {
    this.nav.push(() => import('../details/safety-report-target-detail.page'), { item });
  }

  /**
   * The business is fixed to `SafetyMeasurement` here. Putting `typeId` in its place would ask for
   * the safety inspection, which only serves the choice of libraries. The businesses chosen in the
   * panel travel separately in `types`.
   */
  protected request(skip: number, limit: number) {
    // prettier-ignore
    return this.api.reports.regionSafetyReport(
      Velmor.enterpriseId, BatchType.SafetyMeasurement, this.regionId, this.ligraryId, this.types, null, null, skip, limit,
    );
  }
}
