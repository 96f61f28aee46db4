/*
 * Draws the acceptance mosaic and the floor stack of one building for the pages that extend it,
 * each of which gives its `edition` and tabs. Control runs in a chain: `ngOnInit` loads the stage,
 * whose answer picks a building through `changeBan`, which clears the old data and has `showTab`
 * load the new. That answer fills `floor`, `regions`, `allData` and `selGx`, from which `setData`
 * computes the mosaic. A new choice of processes repeats just that last step, without asking for
 * the building again.
 */
import { Directive, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { forkJoin, tap } from 'rxjs';
import { Api } from '@app/api/api';
import { BatchType } from '@app/api/v2/checks/batch.model';
import { IN_USE, type LibraryCategory } from '@app/api/v2/checks/library.model';
import type { Region } from '@app/api/v2/organisation/region.model';
import type { MainProgressRecord } from '@app/api/v2/progress/progress.model';
import { LocalHome } from '@app/core/local/local-home';
import { listOf } from '@app/core/local/transfer/download-table';
import { Navigator } from '@app/core/navigator';
import { AuthService } from '@app/core/user/auth-service';
import { Velmor } from '@app/core/velmor';
import { BuildingHeader } from '@app/widgets/building/building-header.component';
import { floorStack, type FloorStack } from '@app/widgets/building/floor-stack';
import { JxdeBuildingDetailComponent } from '@app/widgets/building/jxde-building-detail.component';
import { sidesLegend } from '@app/widgets/chart/acceptance-progress';
import { ChartLegend } from '@app/widgets/chart/chart-legend.component';
import { MosaicChart } from '@app/widgets/chart/mosaic-chart.component';
import type { MosaicCell, MosaicGrid } from '@app/widgets/chart/mosaic-grid';
import type { RoomCell } from '@app/widgets/dialog/room-chooser.page';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader, type Loader } from '@app/widgets/loading/loader';
import { openPicker } from '@app/widgets/picker/open-picker';
import { processMosaic, type BatchResult, type ProcessMosaic, type ProcessRule } from './floor-mosaics';
import { offeredProcesses, ProcessChoice, type Process } from './process-choice';

/** What floor-mosaic-page.html needs. */
export const floorMosaicParts = [
  BuildingHeader,
  ChartLegend,
  IonButton,
  IonContent,
  IonIcon,
  JxdeBuildingDetailComponent,
  LoadState,
  MosaicChart,
];

/**
 * Shares the `id` of a tab with the `BatchType` values, so it must differ from those that tabs
 * use.
 */
const STACK_TAB = 0;

/**
 * The order counts: a page opens with the first entry.
 */
export const standardTabs: { name: string; id: number }[] = [
  { name: '工序进度', id: BatchType.ProcedureAcceptance },
  { name: '主体进度', id: STACK_TAB },
];

/** In what the pages of the two editions differ. */
export interface Edition {
  /**
   * Gives the id of the region whose buildings are offered, from that of the building to begin
   * with.
   */
  stageOf: (buildingId: string) => string;
  /** Bit sets of region types. */
  buildingTypes: number;
  floorTypes: number;
  /** Which floors the stack shows; all without it. */
  isStacked?: (floor: MainProgressRecord) => boolean;
  rule: ProcessRule;
  /** A building that the progress report doesn't know gets no mosaic. */
  needsProgress: boolean;
  /** The page is of no use without processes: it asks again after an empty choice, and closes when none is made. */
  needsProcesses: boolean;
}

/** One building of a stage: who has accepted the chosen processes in which room, and how high it stands. */
@Directive()
export abstract class FloorMosaicPage implements OnInit {
  /** The building to begin with; with `showFirst`, the first of its stage. */
  data!: { bid: string; name?: string; showFirst?: boolean };

  protected abstract readonly edition: Edition;
  abstract readonly types: { name: string; id: number }[];
  currentTab = STACK_TAB;
  areaList: Region[] = [];
  currentArea?: Region;
  /**
   * Kept when the building changes, so the next one is drawn with the same processes unless a
   * saved choice replaces them.
   */
  selGx: Process[] = [];
  floor?: FloorStack;
  /** What the header and the tabs leave to the floor stack. */
  readonly height = window.innerHeight - 133;

  protected readonly api = inject(Api);
  protected readonly nav = inject(Navigator);
  /** The app's own `LocalHome` keeps the table of the site at which it was made. */
  private readonly choice = new ProcessChoice(new LocalHome(this.api, inject(AuthService)), this.nav);
  private gxCats: LibraryCategory[] = [];
  private regions: Region[] = [];
  /**
   * Not narrowed to the chosen processes, so that `setData` can serve a new choice from it.
   */
  private allData: BatchResult[] = [];
  private mosaic?: ProcessMosaic;
  /** The filter opens by itself only until the page is first left. */
  private display = true;

  protected readonly stage = loader(() => {
    const { enterpriseId } = Velmor;
    const { bid, showFirst } = this.data;
    // `forkJoin` answers once, when both queries have completed, so the categories for the filter
    // are there before a building is opened.
    return forkJoin([
      listOf(this.api.libraries.categories(enterpriseId, BatchType.ProcedureAcceptance, null, 'libraries', IN_USE)),
      listOf(this.api.regions.query(enterpriseId, this.edition.stageOf(bid), this.edition.buildingTypes)),
    ]).pipe(
      tap(([categories, buildings]) => {
        this.gxCats = offeredProcesses(categories, 'biz:region:categories:filter');
        this.areaList = buildings;
        // `bid` still determines the stage when `showFirst` is set. If no building matches, none
        // is opened, and `whyEmpty` asks for a choice or says that there are no buildings.
        const first = showFirst ? buildings[0] : buildings.find(({ id }) => id === bid);
        if (first) this.changeBan(first);
      }),
    );
  });

  private readonly building = loader(() => {
    const { enterpriseId } = Velmor;
    const { id } = this.currentArea!;
    const { floorTypes, isStacked, needsProgress, needsProcesses } = this.edition;
    return forkJoin([
      listOf(this.api.regions.query(enterpriseId, id, floorTypes)),
      listOf(this.api.reports.mainProgressEx(enterpriseId, 1, id, false, false, floorTypes)),
      listOf(this.api.reports.majorProgress(enterpriseId, 1, id, false, false)),
      listOf(this.api.batchs.batchsQuery(enterpriseId, id, null, null, BatchType.ProcedureAcceptance)),
      this.choice.read(),
    ]).pipe(
      tap(([floors, [progress], keyProcesses, results, saved]) => {
        // Set before the check below, so a building without progress has no floor stack. Where the
        // edition needs progress, the return then leaves `regions` and `mosaic` as `changeBan`
        // emptied them, and the process tab speaks of missing data instead of pointing to the
        // filter.
        this.floor = progress && floorStack(progress, keyProcesses, isStacked);
        if (needsProgress && !progress) return;
        this.regions = floors;
        this.allData = results;
        // Undefined means that nothing was ever chosen and leaves the present choice; an empty
        // list is a choice too.
        if (saved) this.selGx = saved;
        this.setData();
        // Suppose an empty choice was saved: with `needsProcesses` the filter opens again, without
        // it the empty list is respected. With nothing saved or chosen it opens in either case,
        // but not once the page has been left or on a tab that doesn't use processes.
        if (this.display && this.isProcessTab && !this.selGx.length && (needsProcesses || !saved))
          this.chooseProcesses();
      }),
    );
  });

  /** The tabs that draw from the building's acceptances and progress. */
  get isProcessTab(): boolean {
    return this.currentTab === BatchType.ProcedureAcceptance || this.showsStack;
  }

  get showsStack(): boolean {
    return this.currentTab === STACK_TAB;
  }

  get legend(): typeof sidesLegend {
    return sidesLegend;
  }

  get grid(): MosaicGrid<Process> | undefined {
    return this.mosaic?.grid;
  }

  /** What the open tab waits for. */
  get loading(): Loader<unknown> {
    return this.currentArea ? this.building : this.stage;
  }

  get canFilter(): boolean {
    return this.building.isReady;
  }

  get whyEmpty(): string {
    if (!this.currentArea) return this.areaList.length ? '请选择楼栋' : '暂无楼栋';
    if (this.showsStack) return '暂无主体进度';
    return this.regions.length && !this.selGx.length ? '请点击右上角筛选工序' : '暂无数据';
  }

  ngOnInit(): void {
    // The fields of a subclass are set after those of this class, so `types` can't be read in the
    // initialiser of `currentTab`.
    this.currentTab = this.types[0].id;
    this.stage.load();
  }

  ionViewWillLeave(): void {
    this.display = false;
  }

  /** Another building. */
  changeBan(building: Region): void {
    this.currentArea = building;
    this.regions = [];
    this.floor = this.mosaic = undefined;
    // Has to come before `showTab`, which loads only from the idle state.
    this.building.clear();
    this.showTab();
  }

  changeTab(id: number): void {
    // Remembered even without a building; `changeBan` then shows the tab.
    this.currentTab = id;
    if (this.currentArea) this.showTab();
  }

  presentFilter(_: Event): void {
    this.chooseProcesses();
  }

  choose(cell: MosaicCell<Process>): void {
    if (!this.isProcessTab) return;
    const rooms = this.mosaic!.around(cell);
    // The answer is a place picked among the neighbours, while the process stays that of the
    // tapped cell. A place without an id opens nothing.
    openPicker(this.nav, 'RoomChooserComponent', { rooms, legend: sidesLegend }).subscribe(({ id }: RoomCell) => {
      if (id) this.openRecord({ batchType: BatchType.ProcedureAcceptance, regionId: id, libraryId: cell.block.id });
    });
  }

  protected showTab(): void {
    // Switching tabs doesn't ask again for data that is loading or already there.
    if (this.building.state === 'idle') this.building.load();
  }

  protected openRecord(place: { batchType: number; regionId: string; libraryId: string }): void {
    this.nav.push(() => import('@app/acceptance/records/acceptance-record-table.page'), { item: { id: '', ...place } });
  }

  private setData(): void {
    this.mosaic = processMosaic(this.regions, this.selGx, this.allData, this.edition.rule);
  }

  private chooseProcesses(): void {
    this.choice.ask(this.gxCats, this.selGx).subscribe({
      next: (chosen) => {
        this.selGx = chosen;
        this.setData();
      },
      complete: () => {
        // Comes after any answer of the filter and so sees the new choice: an empty list, or going
        // back with nothing chosen before, closes a page that needs processes.
        if (this.edition.needsProcesses && !this.selGx.length) this.nav.close();
      },
    });
  }
}
