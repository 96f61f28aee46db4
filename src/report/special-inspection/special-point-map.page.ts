/*
 * Draws the points of one check item on the drawing of a region and opens a point that is tapped.
 * At the start the region tree is loaded, cut down to the branches that hold values, and its first
 * path decides the region to begin with. Each later change of region also goes through show(),
 * which sets the region, its markers and its drawing together. A tap leads to one of two detail
 * pages, depending on whether the page was opened with regionData.
 */
import { Component, DestroyRef, ViewChild, inject, type OnInit } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { concatMap, forkJoin, map, of, tap } from 'rxjs';
import { Api } from '@app/api/api';
import { BatchType } from '@app/api/v2/checks/batch.model';
import { IN_USE } from '@app/api/v2/checks/library.model';
import { ProjectStatus, type Region } from '@app/api/v2/organisation/region.model';
import type { SpecialExaminationPoint } from '@app/api/v2/safety/special-check.model';
import { Dialogs } from '@app/core/dialogs';
import { Navigator } from '@app/core/navigator';
import { toast } from '@app/core/toast';
import { Velmor } from '@app/core/velmor';
import { chooseRegion, joinedRegion } from '@app/widgets/form/choose-region';
import { notLoaded } from '@app/widgets/loading/not-loaded';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { PageHeader } from '@app/widgets/page-header.component';
import { SpecialSelectTreeComponent } from '@app/widgets/tree/special-select-tree.component';
import { PointDrawing } from '../drawing/point-drawing.component';
import { loadRegionDrawing } from './load-region-drawing';
import type { RowNames } from './special-point-detail';
import { firstPath, pruned, specialPoints, targetQuestion, type SpecialPoint } from './special-points';

/** The works of a stage with their floors and rooms. */
const INSPECTED_REGIONS = 2098140;

/** The points of a special inspection on the drawing of one region at a time. */
@Component({
  selector: 'special-point-map',
  imports: [IonButton, IonContent, IonIcon, LoadState, PageHeader, PointDrawing, SpecialSelectTreeComponent],
  template: `
    <page-header [title]="libraryName">
      <ion-button startButtons aria-label="应用中心" (click)="appCenter()">
        <ion-icon slot="icon-only" name="qv-close" />
      </ion-button>
    </page-header>
    <ion-content [scrollY]="false">
      <div class="column">
        @if (region) {
          <div class="list">
            <button class="row fold" (click)="openRegionSelect()">
              <span class="text">{{ region.name }}</span>
            </button>
          </div>
          @if (sheet.value; as shown) {
            @if (!shown.pic) {
              <p class="form-hint">所选区域暂未配置图纸</p>
            }
            <point-drawing
              [points]="markers"
              [pic]="shown.pic"
              [geometry]="shown.geometry"
              (tapped)="operate($event)"
              (failed)="sayDrawingFailed()"
            />
          }
        }
        <load-state [of]="region ? sheet : regions" />
      </div>
    </ion-content>
    <special-select-tree />
  `,
  styleUrl: '../drawing/drawing-column.css',
})
export default class SpecialPointMapPage implements OnInit {
  /** The task. */
  bid!: string;
  batchType?: number;
  /** The check item. */
  categoryId?: string;
  libraryName = '';
  /** The task's project. */
  regionId!: string;
  /** The regions that hold the values. */
  selectedRegionIds: string[] = [];
  targetValues: SpecialExaminationPoint[] = [];
  /** Only from a rectification row. */
  regionData?: RowNames;

  region?: Region;
  markers: SpecialPoint[] = [];

  /**
   * Angular fills this in after the view is created, so it can't be used in ngOnInit. It is first
   * needed when the user taps the region row.
   */
  @ViewChild(SpecialSelectTreeComponent) private readonly tree!: SpecialSelectTreeComponent;

  private readonly api = inject(Api);
  private readonly dialogs = inject(Dialogs);
  private readonly nav = inject(Navigator);
  private readonly destroyed = inject(DestroyRef);

  /**
   * The region is surely set here, because show() assigns it before it calls load(), and the
   * template offers this loader's state only once there is a region.
   */
  readonly sheet = loader(() => loadRegionDrawing(this.api, this.region!.id));
  /**
   * A null answer counts as no regions. Pruning compares id prefixes: for the selected id P00001
   * the region P stays and Q goes. The tap then shows the first remaining path, so a drawing
   * appears without the user having to choose.
   */
  readonly regions = loader(
    () =>
      this.api.regions
        .query(Velmor.enterpriseId, this.regionId, INSPECTED_REGIONS, null, ProjectStatus.UnderConstruction)
        .pipe(
          map((all) => pruned(all ?? [], this.selectedRegionIds)),
          tap((regions) => this.show(joinedRegion(firstPath(regions)))),
        ),
    [],
  );

  ngOnInit(): void {
    this.regions.load();
  }

  openRegionSelect(): void {
    // Offers the tree that is already loaded and pruned, so the user can't pick an upper region
    // without values and no second request is made.
    chooseRegion(this.tree, of(this.regions.value)).subscribe((region) => this.show(region));
  }

  operate(point?: SpecialPoint): void {
    // A tap can arrive without a point, and then nothing opens.
    if (!point) return;
    const { regionData, targetValues } = this;
    if (!regionData) return this.pointDetailEdit(point);
    // The first value exists here, because the tapped marker was itself built from targetValues.
    const { batchType } = targetValues[0];
    // Only the first value of the point is passed on. From a rectification row there is no
    // question about the target.
    this.nav.push(() => import('./special-geo-detail.page'), { batchType, regionData, geoData: point.val[0] });
  }

  appCenter(): void {
    this.dialogs.confirm('是否回到应用中心', { ok: '是', cancel: '否' }).subscribe(() => this.nav.openDesktop(0));
  }

  protected sayDrawingFailed(): void {
    toast('加载图纸失败');
  }

  private show(region?: Region): void {
    // Choosing the region that is already shown keeps its drawing instead of loading it again.
    if (!region || region.id === this.region?.id) return;
    // Must be set before sheet.load(), which reads the id from this field.
    this.region = region;
    // Markers need an exact match of the region id. A value on P00001 isn't drawn while its parent
    // P is shown.
    this.markers = specialPoints(this.targetValues, region.id);
    this.sheet.load();
  }

  /** Opens the point, and asks first for which target where it has several. */
  private pointDetailEdit({ val }: SpecialPoint): void {
    // Gives the first value for a target, or undefined when the point has none.
    const valueOf = (id: string) => val.find(({ targetId }) => targetId === id);
    // Several values can share a library, so each library is asked once: the ids 7, 7 and 9 make
    // two requests.
    const requests = [...new Set(val.map(({ libraryId }) => libraryId))].map((libraryId) =>
      this.api.libraries.targets(Velmor.enterpriseId, libraryId, BatchType.SafetyInspection, IN_USE),
    );
    // forkJoin emits once, after the last library has answered. If one request fails the whole
    // step fails, and the error handler below runs instead of a page with half the targets.
    forkJoin(requests)
      .pipe(
        this.dialogs.loading(),
        takeUntilDestroyed(this.destroyed),
        concatMap((answers) => {
          // A library lists all its targets in use, but only those for which this point has a
          // value can be opened. Empty entries are dropped before their id is read.
          const checkTargets = answers.flat().filter((target) => target && valueOf(target.id));
          // The value can't be undefined, as the filter above kept only targets that have one.
          const choices = checkTargets.map(({ id, name }) => ({ text: name, value: valueOf(id)! }));
          // Two or more matches lead to a question. With one match or none, as when a problem has
          // no library target, the point's first value opens at once.
          const chosen = choices.length > 1 ? this.dialogs.choose(choices, targetQuestion(choices.length)) : of(val[0]);
          return chosen.pipe(map((tagValue) => ({ bid: this.bid, tagValue, checkTargets })));
        }),
      )
      .subscribe({
        next: (params) => this.nav.push(() => import('./special-point-detail.page'), params),
        error: notLoaded(),
      });
  }
}
