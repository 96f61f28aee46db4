/*
 * Shows one project and leads from it to its buildings, photos, plans, pass rates and stages. On
 * init it derives the name and the map's photo group from the `project` its opener hands over,
 * then starts two independent loads, one for the drawing and one for the reports. Taps take one of
 * two paths: some push a lazily imported page at once, while those that need rows first go through
 * `fetch`, which shows the loading state, passes the rows on and reports a failure.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { map, type Observable } from 'rxjs';
import { Api } from '@app/api/api';
import { enterpriseOf } from '@app/api/region-ids';
import type { SceneRecord } from '@app/api/v2/organisation/region.model';
import type { PlanPeriod } from '@app/api/v2/progress/plan.model';
import { Dialogs } from '@app/core/dialogs';
import { listOf } from '@app/core/local/transfer/download-table';
import { Navigator } from '@app/core/navigator';
import { toast } from '@app/core/toast';
import { Velmor } from '@app/core/velmor';
import { projectGroup } from '@app/map/home/project-shapes';
import { MapGroupV2Component, type GeometryMarker } from '@app/map/record/map-group-v2.component';
import { PhotoService } from '@app/media/capture/photo.service';
import { notLoaded } from '@app/widgets/loading/not-loaded';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { footprintsOf } from '../faces/footprint';
import { withCameraIcon } from '../photos/camera-icon';
import { DRAWN_REGIONS, photoGroup } from '../scene/local-scene';
import { SceneRow } from '../scene/scene-row.component';
import { ClosingHeader } from './closing-header.component';
import { nameOf, type NamedProject } from './named-project.model';

/** One project: its drawing with the photos of each point, its reports, and the ways to its buildings and plans. */
@Component({
  selector: 'qv-progress-project',
  imports: [ClosingHeader, IonContent, IonIcon, LoadState, MapGroupV2Component, SceneRow],
  template: `
    <closing-header [title]="name" />
    <ion-content>
      @if (uniqueId.value) {
        <map-group-v2
          [uniqueId]="uniqueId.value"
          [group]="group"
          [online]="true"
          (onFilter)="onFilter($event)"
          (onSelected)="onSelected($event)"
        />
      } @else {
        <load-state [of]="uniqueId" empty="暂无图纸" icon="qv-map" />
      }
      <div class="tiles">
        @for (way of ways; track way.name) {
          <button (click)="way.open()">
            <ion-icon [name]="way.icon" />
            <span>{{ way.name }}</span>
          </button>
        }
      </div>
      <div class="sub-title">形象进度记录</div>
      <div class="list">
        @for (record of list.value; track record.id) {
          <scene-row [record]="record" (chosen)="goTo(record)" />
        }
      </div>
      <load-state [of]="list" empty="暂无上报记录" />
    </ion-content>
  `,
  styles: `
    map-group-v2 {
      height: 40vh;
    }
    .tiles {
      grid-template-columns: repeat(5, 1fr);
    }
  `,
})
export default class ProgressProjectPage implements OnInit {
  /**
   * Must be set before `ngOnInit`, which reads it at once; the loaders and the navigation methods
   * read its id later, when they run.
   */
  project!: NamedProject;
  /** Where an opener may tell of the project's company; the maps spell it in two ways. */
  company?: NamedProject;
  compnay?: NamedProject;
  extra?: { item: NamedProject; type: string };
  type?: string;

  name = '';
  group = '';

  private readonly api = inject(Api);
  private readonly nav = inject(Navigator);
  private readonly dialogs = inject(Dialogs);
  private readonly photos = inject(PhotoService);

  /**
   * Takes the first drawing only. A project without drawings yields `undefined`, and the template
   * then shows the empty state in place of the map.
   */
  readonly uniqueId = loader(() =>
    listOf(this.api.regions.darwings(Velmor.enterpriseId, this.project.id, DRAWN_REGIONS)).pipe(
      map((drawings): string | undefined => drawings[0]?.drawingId),
    ),
  );
  readonly list = loader(() => listOf(this.api.regions.realSceneGet(Velmor.enterpriseId, this.project.id)), []);

  /**
   * Each `open` is an arrow function, so `this` is still the page when the template calls
   * `way.open()`. The names double as track keys and must stay distinct.
   */
  readonly ways = [
    { name: '楼栋进度', icon: 'qv-building', open: () => this.goBuildings() },
    { name: '形象照片', icon: 'qv-picture', open: () => this.goFaces() },
    { name: '节点计划', icon: 'qv-month', open: () => this.choosePlan() },
    { name: '合格率', icon: 'qv-check-c', open: () => this.goPassRates() },
    { name: '分期', icon: 'qv-list', open: () => this.goStages() },
  ];

  ngOnInit(): void {
    this.name = nameOf(this.project);
    this.group = projectGroup(this.project.id);
    this.uniqueId.load();
    this.list.load();
  }

  /**
   * Changes the marker it is given, in place, so the map sees the icon without a return value. A
   * marker without `geoData` stays as it came.
   */
  onFilter(point: GeometryMarker): void {
    if (point.geoData) point.geoData = withCameraIcon(point.geoData);
  }

  /**
   * Looks up the photos by the key that `photoGroup` builds, the project part of the id, a hyphen
   * and the point's id, so point `gate` is found under a group ending in `-gate`. Uploads must use
   * the same helper or their photos won't turn up here. A selection of null, with no point, does
   * nothing.
   */
  onSelected(point: GeometryMarker | null): void {
    if (!point) return;
    this.fetch(this.api.files.query(photoGroup(this.project.id, point.id)), (files) => {
      if (!files.length) return toast('暂无照片');
      const address = (id: string, size?: number) => this.photos.file.toUrl(id, size);
      // The viewer gets two addresses per photo: one asked for with size 100 as the thumb, one
      // without a size for the full view.
      this.photos.viewPhoto(
        files.map(({ uniqueId }) => ({ alt: point.name, thumb: address(uniqueId, 100), url: address(uniqueId) })),
      );
    });
  }

  goTo(info: SceneRecord): void {
    this.nav.push(() => import('../scene/scene-progress-upload.page'), { project: this.project, info });
  }

  /**
   * The plan page takes `id` and `name`, so the period's fields are renamed on the way.
   */
  goPlans({ periodId: id, periodName: name }: PlanPeriod): void {
    this.nav.push(() => import('../plans/node-schedule.page'), { navData: { id, name } });
  }

  private goBuildings(): void {
    const { id } = this.project;
    // The project stands in as its own region here, which is why its id is sent twice.
    this.nav.push(() => import('../buildings/building.component'), { region: { id, regionId: id, name: this.name } });
  }

  /**
   * Opens on the first footprint but hands over all of them. The check for none has to come before
   * `data` is built, since reading `properties` of a missing footprint would throw.
   */
  private goFaces(): void {
    this.fetch(footprintsOf(this.api, this.project.id), (buildings) => {
      const [geometry] = buildings;
      if (!geometry) return toast('暂无楼栋轮廓');
      const data = { bid: geometry.properties.id, geometry, enterpriseId: Velmor.enterpriseId, buildings };
      this.nav.push(() => import('../faces/building-progress.page'), { data });
    });
  }

  /**
   * The value of each choice is a function, and the subscriber simply runs the one picked. The
   * company's chart is added after the periods, so the list is never empty: two periods give three
   * choices, none gives one, and only the title then says that the project has no plan.
   */
  private choosePlan(): void {
    this.fetch(this.api.standardPlans.periodQuery(Velmor.enterpriseId, this.project.id), (periods) => {
      const choices = [
        ...periods.map((period) => ({ text: period.periodName, value: () => this.goPlans(period) })),
        { text: '公司计划进度', value: () => this.goCompanyChart() },
      ];
      this.dialogs.choose(choices, periods.length ? '请选择分期' : '本项目暂无计划').subscribe((open) => open());
    });
  }

  /**
   * The company's id comes from the project's id, its name from whichever opener field holds a
   * record with that same id. A record of another company is passed over, and without a match the
   * chart opens with `enterpriseName` undefined.
   */
  private goCompanyChart(): void {
    const enterprise = enterpriseOf(this.project.id);
    const company = [this.extra?.item, this.company, this.compnay].find((one) => one?.id === enterprise);
    const enterpriseName = company && nameOf(company);
    this.nav.push(() => import('../plans/enterprise-chart.page'), { enterprise, enterpriseName });
  }

  private goPassRates(): void {
    this.nav.push(() => import('./batch-pass-rate-list.page'), { project: this.project });
  }

  private goStages(): void {
    this.nav.push(() => import('./project-buildings.page'), { project: this.project, type: 'list' });
  }

  /**
   * The common path for taps that need rows before they can go on. `use` runs only on an answer,
   * so on a failure nothing is opened.
   */
  private fetch<Row>(request: Observable<Row[]>, use: (rows: Row[]) => void): void {
    listOf(request).pipe(this.dialogs.loading()).subscribe({ next: use, error: notLoaded() });
  }
}
