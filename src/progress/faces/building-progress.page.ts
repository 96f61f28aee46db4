/*
 * Shows one building either as photos by face or as a chart of its floors and faces for the chosen
 * processes. Loading `stage` fills the building list and the saved processes, then picks the
 * starting building. From there a change of tab or building goes through `setData`, which loads
 * the chart only when its tab is open and there are a building and processes to show. With no
 * process chosen it asks for some, and the page closes if there are still none. The chart's loader
 * reads `currentArea`, `geometry` and `selGx`, so these must be set before it runs.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { forkJoin, map, tap } from 'rxjs';
import { Api } from '@app/api/api';
import { buildingOf, parentOf } from '@app/api/region-ids';
import { BatchType } from '@app/api/v2/checks/batch.model';
import { IN_USE, type LibraryCategory } from '@app/api/v2/checks/library.model';
import { RegionType, type Region } from '@app/api/v2/organisation/region.model';
import { LocalHome } from '@app/core/local/local-home';
import { listOf } from '@app/core/local/transfer/download-table';
import { Navigator } from '@app/core/navigator';
import { AuthService } from '@app/core/user/auth-service';
import { Velmor } from '@app/core/velmor';
import { outlineFaces } from '@app/map/site/outline-faces';
import { BuildingHeader } from '@app/widgets/building/building-header.component';
import { ChartLegend } from '@app/widgets/chart/chart-legend.component';
import { MosaicChart } from '@app/widgets/chart/mosaic-chart.component';
import { IdLength, type MosaicCell } from '@app/widgets/chart/mosaic-grid';
import type { RoomCell } from '@app/widgets/dialog/room-chooser.page';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { openPicker } from '@app/widgets/picker/open-picker';
import { offeredProcesses, ProcessChoice, type Process } from '../mosaic/process-choice';
import { faceLegend, faceMosaic, mockFloors } from './face-mosaic';
import { volumeOf, type Footprint } from './footprint';
import { JxdeBuildingImagesComponent } from './jxde-building-images.component';

/**
 * Just a tab id, while `PROCESSES` is both a tab id and the batch type sent with the requests.
 */
const PHOTOS = 0;
const PROCESSES = BatchType.ProcedureAcceptance;

/** One building face by face: the photos of each, and who has accepted the chosen processes on which floor. */
@Component({
  selector: 'building-progress',
  imports: [
    BuildingHeader,
    ChartLegend,
    IonButton,
    IonContent,
    IonIcon,
    JxdeBuildingImagesComponent,
    LoadState,
    MosaicChart,
  ],
  template: `
    <building-header
      title="形象进度"
      [buildings]="areaList"
      [building]="currentArea"
      (buildingChange)="changeBan($event)"
    >
      @if (showsChart) {
        <ion-button aria-label="筛选" [disabled]="!currentArea" (click)="presentFilter()">
          <ion-icon slot="icon-only" name="qv-filter" />
        </ion-button>
      } @else if (currentArea && geometry) {
        <ion-button (click)="showVolume()">三维</ion-button>
      }
    </building-header>
    @if (showsChart) {
      <chart-legend [entries]="legend" />
    }
    <ion-content [class.plain]="showsChart" [scrollY]="!showsChart">
      @if (!currentArea) {
        <load-state [of]="stage" [isEmpty]="true" [empty]="areaList.length ? '请选择楼栋' : '暂无楼栋'" />
      } @else if (!showsChart) {
        <jxde-building-images-component [regionId]="currentArea.id" />
      } @else if (mosaic.value?.grid?.cells?.length) {
        <mosaic-chart [grid]="mosaic.value!.grid" [colors]="legend" (tapped)="choose($event)" />
      } @else {
        <load-state [of]="mosaic" [isEmpty]="true" empty="该楼栋尚未设置轮廓或层数" />
      }
    </ion-content>
    <div class="nav-tabs" role="tablist">
      @for (type of types; track type.id) {
        <button role="tab" [attr.aria-selected]="type.id === currentTab" (click)="changeTab(type.id)">
          {{ type.name }}
        </button>
      }
    </div>
  `,
  styleUrl: '../mosaic/floor-mosaic-page.css',
})
export default class BuildingProgressPage implements OnInit {
  /** The building to begin with and its footprint, and the footprints of all. */
  data!: { bid: string; geometry?: Footprint; enterpriseId: string; buildings?: Footprint[] };

  readonly types = [
    { name: '形象照片', id: PHOTOS },
    { name: '工序进度', id: PROCESSES },
  ];
  readonly legend = faceLegend;
  currentTab: number = PHOTOS;
  areaList: Region[] = [];
  currentArea?: Region;
  /**
   * Undefined for a building without a known footprint, which also hides the 三维 button.
   */
  geometry?: Footprint;
  selGx: Process[] = [];

  private readonly api = inject(Api);
  private readonly nav = inject(Navigator);
  private readonly choice = new ProcessChoice(new LocalHome(this.api, inject(AuthService)), this.nav);
  private gxCats: LibraryCategory[] = [];

  /**
   * `forkJoin` answers once all three sources have completed and fails if one of them fails, so
   * the page never starts with half of its data. The buildings are those under the same parent as
   * `bid`.
   */
  readonly stage = loader(() =>
    forkJoin([
      listOf(this.api.libraries.categories(Velmor.enterpriseId, PROCESSES, null, 'libraries', IN_USE)),
      listOf(this.api.regions.query(Velmor.enterpriseId, parentOf(this.data.bid), RegionType.Building)),
      this.choice.read(),
    ]).pipe(
      tap(([categories, buildings, saved]) => {
        // These fields come before `changeBan`, because with the process tab open it goes straight
        // on to `setData`. An empty `selGx` there would open the picker in spite of a saved
        // choice.
        this.gxCats = offeredProcesses(categories, 'biz:region:epc:categories:filter');
        this.areaList = buildings;
        this.selGx = saved ?? [];
        // If `bid` is not among the buildings, `currentArea` stays unset and the page asks the
        // user to pick one.
        const first = buildings.find(({ id }) => id === this.data.bid);
        if (first) this.changeBan(first);
      }),
    ),
  );

  readonly mosaic = loader(() => {
    // Read once at the start, so that the answer is laid out with the processes it was asked for
    // even if the fields change meanwhile.
    const { selGx, currentArea } = this;
    // The rows come from the building's tags and outline, not from the records: tags '6' with four
    // faces give six floors of four faces even when nothing has been accepted yet.
    const floors = mockFloors(currentArea!, outlineFaces(this.geometry));
    const ids = selGx.map(({ id }) => id).join(',');
    return listOf(
      this.api.progres.progressOfImageDetailEpc(this.data.enterpriseId, PROCESSES, currentArea!.id, ids),
    ).pipe(map((records) => faceMosaic(floors, selGx, records)));
  });

  get showsChart(): boolean {
    return this.currentTab === PROCESSES;
  }

  ngOnInit(): void {
    this.stage.load();
  }

  changeTab(id: number): void {
    this.currentTab = id;
    this.setData();
  }

  /** Another building. */
  changeBan(building: Region): void {
    const { bid, geometry, buildings } = this.data;
    this.currentArea = building;
    this.geometry = buildings?.find(({ properties }) => properties.id === building.id);
    // The single footprint in `data` belongs to `bid` alone. It fills in only when the list has
    // none for that building; any other building would get a wrong outline from it.
    if (building.id === bid) this.geometry ??= geometry;
    // The chart held so far is the previous building's. On the photo tab `setData` loads nothing,
    // so without this it would still be there when the process tab opens.
    this.mosaic.clear();
    this.setData();
  }

  /**
   * `volumeOf` counts 3 metres a floor: tags '6' and a `progres` of 4 give a volume 18 high that
   * is built up to 12. The button appears only with a building and a footprint, which both `!`
   * rely on.
   */
  showVolume(): void {
    const building = this.currentArea!;
    this.nav.modal(() => import('./building-map-modal.component'), {
      title: building.name,
      geoJSON: volumeOf(this.geometry!, building),
    });
  }

  presentFilter(): void {
    this.choice.ask(this.gxCats, this.selGx).subscribe({
      next: (chosen) => {
        this.selGx = chosen;
        if (chosen.length) this.mosaic.load();
      },
      complete: () => {
        // Runs after any `next`, so it sees the new choice. Completing without an answer keeps an
        // earlier choice; with none at all there is no chart to draw, and the page closes.
        if (!this.selGx.length) this.nav.close();
      },
    });
  }

  choose(cell: MosaicCell<Process>): void {
    const rooms = this.mosaic.value!.around(cell);
    openPicker(this.nav, 'RoomChooserComponent', { rooms, legend: faceLegend }).subscribe(({ id, z }: RoomCell) => {
      // `z` is the state of the cell, and 0 means that neither side has accepted anything there,
      // so there are no records to open.
      if (!id || !z) return;
      // A face's id is its floor's id followed by '-' and the face's bit. Cutting it to the
      // floor's length drops that ending, so the table opens for the floor.
      const place = { regionId: buildingOf(id), sub: id.slice(0, IdLength.Floor) };
      const item = { id: '', batchType: PROCESSES, ...place, libraryId: cell.block.id };
      this.nav.push(() => import('@app/acceptance/records/acceptance-record-table.page'), { item });
    });
  }

  private setData(): void {
    // Switching buildings on the photo tab therefore sends no chart request; `changeTab` comes
    // back here once the chart is wanted.
    if (!this.showsChart || !this.currentArea) return;
    if (this.selGx.length) this.mosaic.reload();
    else this.presentFilter();
  }
}
