/*
 * Drives a chart of a building's rooms for pages that supply their tabs and what to show while
 * nothing is chosen. A change of tab, building or choice resets what it makes stale and calls
 * `chart.load`, which finds the building, fetches floors and candidates side by side and lets the
 * current tab draw. The fields double as caches: a filled one is reused, so clearing the right
 * ones before a load is what brings in new data. A tap goes through `choose`, which offers the
 * rooms around it and hands the picked one to the tab's `open`.
 */
import { Directive, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { forkJoin, map, of, switchMap, tap, type Observable } from 'rxjs';
import { Api } from '@app/api/api';
import { BatchType } from '@app/api/v2/checks/batch.model';
import { IN_USE, type LibraryCategory } from '@app/api/v2/checks/library.model';
import { RegionType } from '@app/api/v2/organisation/region.model';
import type { CategoryProgress } from '@app/api/v2/progress/progress.model';
import { Dialogs } from '@app/core/dialogs';
import { Navigator } from '@app/core/navigator';
import { toast } from '@app/core/toast';
import { Velmor } from '@app/core/velmor';
import { BuildingHeader, type NamedBuilding } from '@app/widgets/building/building-header.component';
import { ChartLegend, type LegendEntry } from '@app/widgets/chart/chart-legend.component';
import { MosaicChart } from '@app/widgets/chart/mosaic-chart.component';
import type { MosaicFloor } from '@app/widgets/chart/mosaic-grid';
import { neighbourhood } from '@app/widgets/chart/neighbourhood';
import type { RoomCell } from '@app/widgets/dialog/room-chooser.page';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { openPicker } from '@app/widgets/picker/open-picker';
import { ItemMultiSelectPage } from '@app/widgets/popover/item-multi-select.page';
import { StateTabs } from '@app/widgets/tabs/state-tabs.component';
import type { Candidate, ChartTab, RoomChart, RoomOfChart } from './chart-tab.model';
import { chartedProcedures, INDOORS } from './room-charts';

/** What room-chart-page.html needs. */
export const roomChartParts = [
  BuildingHeader,
  ChartLegend,
  IonButton,
  IonContent,
  IonIcon,
  LoadState,
  MosaicChart,
  StateTabs,
];

export const isMarrowgate = () => Velmor.identity === 'marrowgate';

/** That edition's legend of procedures also names model rooms. */
export const modelRooms = (): LegendEntry[] => (isMarrowgate() ? [{ label: '样板' }] : []);

/** A building's rooms, coloured by how far each business has come in them. A page names its businesses as tabs. */
@Directive()
export abstract class RoomChartPage implements OnInit {
  /** The building to begin with, the region whose buildings the progress report lists, and the one to list otherwise. */
  data!: { bid: string; region: string; regionId?: string };

  abstract readonly tabs: ChartTab[];
  tab?: ChartTab;
  buildList: NamedBuilding[] = [];
  currentBuilding?: NamedBuilding;
  currentMeasure: Candidate[] = [];
  /** Unset while the first candidate is to be taken. */
  selectedCats?: Candidate[];

  protected readonly api = inject(Api);
  protected readonly nav = inject(Navigator);
  protected readonly dialogs = inject(Dialogs);
  /**
   * The floors of `currentBuilding`; they outlast a change of tab.
   */
  private regions?: MosaicFloor[];
  private gxCats?: Candidate[];

  /** Asks for whatever it still lacks, so that one 重试 mends any step. */
  readonly chart = loader(() =>
    this.findBuilding().pipe(
      switchMap((building) => (building && this.tab ? this.draw(this.tab, building) : of(undefined))),
    ),
  );

  /** What is drawn while nothing is chosen. */
  protected abstract noData(floors: MosaicFloor[], building: NamedBuilding): RoomChart | undefined;

  /**
   * Goes from the earliest thing missing to the latest: tab, building, chart. A chart that exists
   * but is empty has no rooms, while the lack of any chart is put down to missing check items.
   */
  get whyEmpty(): string {
    if (!this.tab) return '未配置进度图的类型';
    if (!this.currentBuilding) return this.buildList.length ? '请选择楼栋' : '暂无楼栋';
    return this.chart.value ? '该楼栋暂无房间' : '暂无可显示的检查项';
  }

  /**
   * Not done in the constructor, since `tabs` belongs to the subclass and is filled only after
   * this class is constructed. Without any tab the load still runs and finds the buildings.
   */
  ngOnInit(): void {
    this.setPs(this.tabs[0]);
  }

  setPs(tab?: ChartTab): void {
    this.tab = tab;
    // Candidates belong to a tab; if they were left in place, `draw` would reuse the previous
    // tab's instead of asking the new one.
    this.currentMeasure = [];
    this.selectedCats = undefined;
    this.chart.load();
  }

  showBuilding(building: NamedBuilding): void {
    this.currentBuilding = building;
    // Otherwise `floorsOf` would return the previous building's floors.
    this.regions = undefined;
    // A real choice carries over to the next building, but an empty one becomes undefined so that
    // `draw` takes the first candidate again.
    if (!this.selectedCats?.length) this.selectedCats = undefined;
    this.chart.load();
  }

  presentFilter(event: Event): void {
    this.dialogs
      .popover<ItemMultiSelectPage, Candidate[]>(event, ItemMultiSelectPage, {
        items: this.currentMeasure,
        item: this.selectedCats,
      })
      .subscribe((chosen) => this.select(chosen));
  }

  choose(tapped: RoomOfChart): void {
    const tab = this.tab!;
    const { grid, ownState } = this.chart.value!;
    if (!ownState) return;
    // When the tapped room has no record, the callback yields undefined for whichever neighbour is
    // asked about.
    const rooms = neighbourhood(grid, tapped, ({ id }) => (tapped.hasRecord ? ownState(id, tapped.block) : undefined));
    openPicker(this.nav, 'RoomChooserComponent', { rooms, legend: tab.colors }).subscribe(({ id, z }: RoomCell) => {
      // A `z` of 0 counts as missing here, just like an absent `id`, and brings up the message
      // instead of a record.
      if (id && z) tab.open?.(id, tapped);
      else toast('未有该部位或该部位未测量');
    });
  }

  protected select(chosen: Candidate[]): void {
    this.selectedCats = chosen;
    this.chart.load();
  }

  protected buildings(): Observable<NamedBuilding[]> {
    return this.api.reports
      .mainProgress(Velmor.enterpriseId, this.data.region, Velmor.identity)
      .pipe(map((buildings) => buildings.map(({ regionId, regionName }) => ({ id: regionId, name: regionName }))));
  }

  protected categories(type: number): Observable<LibraryCategory[]> {
    return this.api.libraries.categories(Velmor.enterpriseId, type, null, 'libraries', IN_USE);
  }

  protected procedures(): Observable<Candidate[]> {
    // Only undefined counts as not yet asked, so an empty list is kept as well.
    if (this.gxCats) return of(this.gxCats);
    return this.categories(BatchType.ProcedureCheck).pipe(map((found) => (this.gxCats = chartedProcedures(found))));
  }

  protected procedureProgress({ id }: NamedBuilding, chosen: Candidate[]): Observable<CategoryProgress[]> {
    const { enterpriseId } = Velmor;
    const type = BatchType.ProcedureCheck;
    return this.api.reports.batchProgress(enterpriseId, id, 'categoryRegion', INDOORS, type, idsOf(chosen));
  }

  /** What the pages of the measuring report take. */
  protected measureRecord(regionId: string, libraryId: string, libraryName: string) {
    return {
      id: '',
      batchType: BatchType.Measurement,
      reportTitle: '实测实量记录表',
      regionId,
      libraryId,
      libraryName,
    };
  }

  private findBuilding(): Observable<NamedBuilding | undefined> {
    // Returns the building the user may have switched to, where a new search would go back to
    // `data.bid`. An empty list is asked for again.
    if (this.buildList.length) return of(this.currentBuilding);
    return this.buildings().pipe(
      map((buildings) => {
        // Stored before the later steps run, so a retry after one of them failed skips this
        // request. A `bid` that is not listed leaves no building, and nothing is drawn until one
        // is chosen.
        this.buildList = buildings;
        return (this.currentBuilding = buildings.find(({ id }) => id === this.data.bid));
      }),
    );
  }

  private draw(tab: ChartTab, building: NamedBuilding): Observable<RoomChart | undefined> {
    const candidates = this.currentMeasure.length ? of(this.currentMeasure) : tab.candidates();
    return forkJoin([this.floorsOf(building), candidates]).pipe(
      switchMap(([floors, candidates]) => {
        this.currentMeasure = candidates;
        // `??=` fills in only an undefined choice: from candidates A and B it takes [A], while an
        // emptied choice stays [] and leads to `noData`. Without candidates the slice is empty
        // too.
        const chosen = (this.selectedCats ??= candidates.slice(0, 1));
        return chosen.length ? tab.draw(building, floors, chosen) : of(this.noData(floors, building));
      }),
    );
  }

  private floorsOf({ id }: NamedBuilding): Observable<MosaicFloor[]> {
    if (this.regions) return of(this.regions);
    return this.api.regions
      .query(Velmor.enterpriseId, id, RegionType.Floor | RegionType.Room)
      .pipe(tap((floors) => (this.regions = floors)));
  }
}

/**
 * Ids 3 and 7 give "3,7"; an empty choice gives an empty string.
 */
export const idsOf = (chosen: Candidate[]) => chosen.map(({ id }) => id).join(',');
