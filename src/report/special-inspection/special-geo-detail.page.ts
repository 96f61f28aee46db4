/*
 * Shows one value of a point that the opener passes in as geoData. The task id is read from the
 * value itself, so geoData must be set before ngOnInit runs, and the row's names go along to the
 * inherited show().
 */
import { Component, type OnInit } from '@angular/core';
import type { SpecialExaminationPoint } from '@app/api/v2/safety/special-check.model';
import { POINT_DETAIL_PARTS, SpecialPointDetail, type RowNames } from './special-point-detail';

/** The point of a rectification row. */
@Component({
  selector: 'special-geo-detail',
  imports: [POINT_DETAIL_PARTS],
  templateUrl: './special-point-detail.html',
})
export default class SpecialGeoDetailPage extends SpecialPointDetail implements OnInit {
  geoData!: SpecialExaminationPoint;
  regionData?: RowNames;
  batchType?: number;

  protected override readonly leadsToReport = true;

  ngOnInit(): void {
    this.show(this.geoData, this.geoData.bid, this.regionData);
  }
}
