/*
 * Sets up two tabs over a building's rooms, one for accepted procedures and one for measurements,
 * while `RoomChartPage` does the loading and calls back into the tab at hand. It asks the tab for
 * `candidates`, then hands the chosen ones to `draw`, which fetches records and turns them into a
 * chart. A tap on a room ends in `open` with the region picked near it. The measured libraries
 * stay on the page, so returning to their tab need not ask again.
 */
import { Component } from '@angular/core';
import { map, of, type Observable } from 'rxjs';
import { BatchType } from '@app/api/v2/checks/batch.model';
import { RegionType } from '@app/api/v2/organisation/region.model';
import { Velmor } from '@app/core/velmor';
import {
  hasSubcategories,
  measuredLibraries,
  sayingWhyItFailed,
  UNCHECKED,
} from '@app/widgets/chart/acceptance-progress';
import type { Candidate, ChartTab, RoomOfChart } from './chart-tab.model';
import { idsOf, isMarrowgate, modelRooms, RoomChartPage, roomChartParts } from './room-chart-page';
import { byPassRate, completedState, measureChart, procedureChart, shortAlias } from './room-charts';

const BLUE = 'rgba(44,157,251,1)';

const procedureColors = [
  { value: 0, label: '未验', color: UNCHECKED },
  { value: 1, label: '已验', color: BLUE },
];
const measureColors = [
  { value: 0, label: '未验', color: UNCHECKED },
  { value: 1, label: '已验>=80分', color: BLUE },
  { value: 2, label: '已验<80分', color: 'rgba(255,158,0,1)' },
];

/** Which rooms of a building are accepted, and which are measured. */
@Component({
  selector: 'measure-progress-chart',
  imports: roomChartParts,
  templateUrl: './room-chart-page.html',
})
export default class MeasureProgressChartPage extends RoomChartPage {
  /**
   * The callbacks run only after construction, so they may use `measureCats`, which is initialised
   * below this field.
   */
  readonly tabs: ChartTab[] = [
    {
      name: '工序验收',
      value: BatchType.ProcedureCheck,
      colors: procedureColors,
      legend: [...procedureColors, ...modelRooms()],
      candidates: () => this.procedures(),
      draw: (building, floors, chosen) =>
        this.procedureProgress(building, chosen).pipe(
          map((records) => procedureChart(floors, chosen, records, shortAlias, completedState)),
        ),
      open: (regionId, { block }) =>
        this.nav.push(() => import('@app/report/panel-lists/check-summary-report.page'), {
          item: { notime: true, regionId, libraryId: block.id },
        }),
    },
    {
      name: '实测实量',
      value: BatchType.Measurement,
      colors: measureColors,
      legend: measureColors,
      candidates: () => this.libraries(),
      draw: ({ id }, floors, chosen) =>
        this.api.reports
          .measureProgressDetail(Velmor.enterpriseId, id, RegionType.Room, BatchType.Measurement, idsOf(chosen))
          .pipe(
            sayingWhyItFailed(),
            map((records) => measureChart(floors, chosen, records, byPassRate)),
          ),
      open: (regionId, tapped) => this.openMeasured(regionId, tapped),
    },
  ];

  private measureCats: Candidate[] = [];

  /**
   * Leaves the chart without a value, so `whyEmpty` reports that there are no check items to show.
   */
  protected noData(): undefined {
    return undefined;
  }

  /** Choosing nothing leaves the chart as it is. */
  protected override select(chosen: Candidate[]): void {
    // An empty list, not undefined, which `draw` would replace by the first candidate at the next
    // load. `showBuilding` does turn it into undefined, so another building starts with the first
    // candidate again.
    if (chosen.length) super.select(chosen);
    else this.selectedCats = [];
  }

  private libraries(): Observable<Candidate[]> {
    // An empty answer does not count as kept, so the next load that needs it asks again.
    if (this.measureCats.length) return of(this.measureCats);
    return this.categories(BatchType.Measurement).pipe(
      map((found) => (this.measureCats = measuredLibraries(hasSubcategories() ? found.slice(0, 1) : found))),
    );
  }

  private openMeasured(regionId: string, { block, libraryName }: RoomOfChart): void {
    // The name in the tapped room's record wins; the block's short alias serves when there is
    // none.
    const items = this.measureRecord(regionId, block.id, libraryName || shortAlias(block));
    if (!isMarrowgate())
      return void this.nav.push(() => import('@app/report/details/report-item-detail.page'), { items });
    this.nav.push(() => import('@app/report/details/measure-report-detail.page'), {
      items: { ...items, enterpriseId: Velmor.enterpriseId },
    });
  }
}
