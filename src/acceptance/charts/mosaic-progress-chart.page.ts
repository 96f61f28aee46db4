/*
 * Builds its tabs from the setting "mosaic:type", so configuration decides which businesses appear
 * and in what order. An entry's `id` picks one of three builders: procedures, home inspection or
 * any other type. The last two start from `libraryTab`, which supplies everything but the way of
 * drawing. `RoomChartPage` then drives the tab at hand, asking for its candidates before it draws
 * and passing a tap on to `open` where the tab has one.
 */
import { Component } from '@angular/core';
import { map, of, switchMap, type Observable } from 'rxjs';
import { BatchType } from '@app/api/v2/checks/batch.model';
import { RegionType } from '@app/api/v2/organisation/region.model';
import type { CategoryProgress } from '@app/api/v2/progress/progress.model';
import { listOf } from '@app/core/local/transfer/download-table';
import { Velmor } from '@app/core/velmor';
import type { NamedBuilding } from '@app/widgets/building/building-header.component';
import {
  measuredLibraries,
  sayingWhyItFailed,
  sidesLegend,
  sidesState,
  UNCHECKED,
} from '@app/widgets/chart/acceptance-progress';
import type { LegendEntry } from '@app/widgets/chart/chart-legend.component';
import type { Candidate, ChartTab, RoomOfChart } from './chart-tab.model';
import { idsOf, modelRooms, RoomChartPage, roomChartParts } from './room-chart-page';
import {
  blankChart,
  byCheckState,
  completedState,
  homesChart,
  INDOORS,
  measureChart,
  procedureChart,
  shortName,
} from './room-charts';

/** An entry of the setting "mosaic:type". */
interface MosaicType {
  /**
   * May come as text, hence the loose `==` when `tabs` picks a builder.
   */
  id: number | string;
  name: string;
  /** Its legend. */
  types?: { class?: string; name: string }[];
}

const HOME_INSPECTION = BatchType.SpecialCheck;

/**
 * `classes` ties the words in a setting's class to a colour, the first match winning: a class
 * containing "yellow" gets the third colour. A class that matches none goes by position, and from
 * the fourth entry on falls back to the first colour.
 */
const colors = [
  { value: 0, label: '未验', color: UNCHECKED, classes: /gr[ae]y/ },
  { value: 1, label: '已验', color: 'rgba(30,190,110,1)', classes: /green|blue/ },
  { value: 2, label: '已验', color: 'rgba(255,141,18,1)', classes: /orange|yellow|red/ },
];

/** An entry whose class names no colour takes that of its position. */
const legendOf = ({ types = [] }: MosaicType): LegendEntry[] =>
  types.map((entry, position) => ({
    label: entry.name,
    color: (colors.find(({ classes }) => classes.test(entry.class ?? '')) ?? colors[position] ?? colors[0]).color,
  }));

const bySides = ({ mainIsDo, superIsDo }: CategoryProgress) => sidesState(mainIsDo, superIsDo);

/** A building's rooms in each of the businesses that the setting "mosaic:type" names. */
@Component({
  selector: 'mosaic-progress-chart',
  imports: roomChartParts,
  templateUrl: './room-chart-page.html',
})
export default class MosaicProgressChartPage extends RoomChartPage {
  /**
   * Without the setting the list is empty, no tab is chosen, and `whyEmpty` says that no chart
   * type is configured.
   */
  readonly tabs = (Velmor.config.get('mosaic:type') ?? []).map((type) => {
    if (type.id == BatchType.ProcedureCheck) return this.procedureTab(type);
    return type.id == HOME_INSPECTION ? this.homesTab(type) : this.measureTab(type);
  });

  protected readonly noData = blankChart;

  /**
   * The region tree is asked only when the progress report lists no building and a `regionId` was
   * passed; otherwise the report's list stands, even if empty.
   */
  protected override buildings(): Observable<NamedBuilding[]> {
    const { regionId } = this.data;
    const fromTree = () => this.api.regions.query(Velmor.enterpriseId, regionId, RegionType.Building);
    return super.buildings().pipe(switchMap((listed) => (listed.length || !regionId ? of(listed) : fromTree())));
  }

  private procedureTab({ name }: MosaicType): ChartTab {
    // Read once for the tab, so that its colours, its legend and the way records become states
    // keep belonging together.
    const roleDisplay = Velmor.config.get('mosaic:procedure:role');
    return {
      name,
      value: BatchType.ProcedureCheck,
      colors: roleDisplay ? sidesLegend : colors,
      legend: roleDisplay ? sidesLegend : [colors[1], colors[0], ...modelRooms()],
      candidates: () => this.procedures(),
      draw: (building, floors, chosen) =>
        this.procedureProgress(building, chosen).pipe(
          map((records) => procedureChart(floors, chosen, records, shortName, roleDisplay ? bySides : completedState)),
        ),
      open: (regionId, { block }) => this.openAccepted(regionId, block),
    };
  }

  private homesTab(type: MosaicType): ChartTab {
    return {
      ...this.libraryTab(type),
      legend: [...legendOf(type), { label: '公区' }],
      // The choice of candidates has no effect on what is drawn, but an empty one does not get
      // here: the base class then uses `noData`.
      draw: (building, floors) =>
        this.api.reports
          .yfMosaicRegionReportBuilding(building.id, 1, Velmor.enterpriseId)
          .pipe(map((records) => homesChart(floors, building, records))),
    };
  }

  private measureTab(type: MosaicType): ChartTab {
    const tab = this.libraryTab(type);
    const isMeasurement = tab.value === BatchType.Measurement;
    const regionTypes = isMeasurement ? INDOORS : RegionType.Floor | RegionType.Room;
    return {
      ...tab,
      // The size of the legend decides the flag for `byCheckState`: three entries pass true, two
      // pass false.
      draw: ({ id }, floors, chosen) =>
        listOf(
          this.api.reports.measureProgressDetail(Velmor.enterpriseId, id, regionTypes, tab.value, idsOf(chosen), false),
        ).pipe(
          sayingWhyItFailed(),
          map((records) => measureChart(floors, chosen, records, byCheckState(tab.legend.length > 2))),
        ),
      open: isMeasurement ? (regionId, tapped) => this.openMeasured(regionId, tapped) : undefined,
    };
  }

  private libraryTab(type: MosaicType): Omit<ChartTab, 'draw'> {
    // Converted so that the strict comparison with `BatchType.Measurement` in `measureTab` also
    // works for an id given as text.
    const value = Number(type.id);
    const candidates = () => this.categories(value).pipe(map(measuredLibraries));
    return { name: type.name, value, colors, legend: legendOf(type), candidates };
  }

  /** Records are kept by library, so of a subcategory with several the user chooses one. */
  private openAccepted(regionId: string, { name, libraries = [] }: Candidate): void {
    const options = libraries.map((library) => ({ text: library.name, value: library.id }));
    // Both branches yield an observable of a library's id, so a single library is taken without
    // asking and the rest stays the same.
    const chosen = options.length > 1 ? this.dialogs.choose(options, name) : of(options[0].value);
    chosen.subscribe((libraryId) =>
      this.nav.push(() => import('../records/acceptance-record-table.page'), {
        item: { id: '', batchType: BatchType.ProcedureAcceptance, regionId, libraryId },
      }),
    );
  }

  private openMeasured(regionId: string, { block, libraryName }: RoomOfChart): void {
    const items = this.measureRecord(regionId, block.id, libraryName || shortName(block));
    this.nav.push(() => import('@app/report/details/report-item-detail.page'), { items });
  }
}
