/*
 * Shows projects on a vector map and draws their areas, buildings and cameras once the view is
 * close enough. load fills the markers from the user's projects or from the one project handed in;
 * inited or showOnly sets the first view, and zoomEnd decides by the zoom whether loadSites runs.
 * That method fetches drawings, progress and shapes together, and drawSites adds them to the
 * shared lists and passes these to the map's sources. The sets drawn and loading, the cameras and
 * the shapes must stay in step, so forgetSites empties them together on refresh and on destroy.
 */
import { Component, ViewChild, inject, type OnDestroy, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import type { Feature, FeatureCollection } from 'geojson';
import type { GeoJSONSource, LngLatBounds, Map as VectorMap, MapLayerMouseEvent } from 'maplibre-gl';
import { debounceTime, forkJoin, tap, type Subscription } from 'rxjs';
import { Api } from '@app/api/api';
import { buildingOf } from '@app/api/region-ids';
import { BatchType } from '@app/api/v2/checks/batch.model';
import { Drawing, type DrawingGeometry } from '@app/api/v2/files/drawing.model';
import { RegionType, type Project } from '@app/api/v2/organisation/region.model';
import type { MainProgressRecord } from '@app/api/v2/progress/progress.model';
import { Dialogs } from '@app/core/dialogs';
import { LocalHome } from '@app/core/local/local-home';
import { Navigator } from '@app/core/navigator';
import { toast } from '@app/core/toast';
import { AuthService } from '@app/core/user/auth-service';
import { Velmor } from '@app/core/velmor';
import { CoordUtils } from '@app/map/coordinates/coord-utils';
import { readLatLng } from '@app/map/coordinates/position-text';
import { showingProjectsOf } from '@app/map/home/company-markers';
import { projectShapes, readFeature } from '@app/map/home/project-shapes';
import type { HomeMarker } from '@app/map/layout/home-marker.model';
import { MapLayoutGlDirective, type ProjectMarker } from '@app/map/layout/map-layout-gl.directive';
import { PhotoService } from '@app/media/capture/photo.service';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { notLoaded } from '@app/widgets/loading/not-loaded';
import { PageHeader } from '@app/widgets/page-header.component';
import { findRegion } from './find-region';

/** From this zoom on the map shows what stands on a project's site. */
const PROJECT_ZOOM = 16;
const TILT = 60;
const LANDSCAPE = 65536;
/**
 * Flags joined into one mask, so that a single progress request per project covers all three
 * kinds.
 */
const WORKS = LANDSCAPE | RegionType.Floor | RegionType.Room;

const projectPage = () => import('@app/progress/project/progress-project.page');

const collection = (features: Feature[]): FeatureCollection => ({ type: 'FeatureCollection', features });
const isArea = ({ geometry }: Feature) => geometry.type === 'Polygon';

/** Projects on a vector map, which shows their areas, buildings and cameras from close by. */
@Component({
  selector: 'jx-app-home',
  imports: [IonButton, IonContent, IonIcon, LoadState, MapLayoutGlDirective, PageHeader],
  template: `
    <page-header [title]="homeTitle">
      @if (hasList()) {
        <ion-button aria-label="项目列表" (click)="golist()">
          <ion-icon slot="icon-only" name="qv-list"></ion-icon>
        </ion-button>
      }
      <ion-button aria-label="刷新" (click)="refresh()">
        <ion-icon slot="icon-only" name="qv-refresh"></ion-icon>
      </ion-button>
    </page-header>
    <ion-content [scrollY]="false">
      <div
        map-layout-gl
        [markers]="markers"
        (inited)="inited($event)"
        (zoomEnd)="zoomEnd($event)"
        (onSelected)="showMarker($event)"
      ></div>
      <load-state class="floating" [of]="projects" [isEmpty]="false" />
    </ion-content>
  `,
})
export default class JxAppHomeComponent implements OnInit, OnDestroy {
  /** Opens the page for one project. */
  navProjets?: HomeMarker;
  title?: string;
  /** The project's outlines, which the view is fitted to. Without any, the map begins with the project's name. */
  bound?: FeatureCollection;

  homeTitle = '';
  markers: HomeMarker[] = [];
  /** The project that the page was opened for, where it has outlines. */
  markers1: HomeMarker[] = [];
  company: HomeMarker | null = null;
  marker: HomeMarker | null = null;
  cameras: ProjectMarker[] = [];
  readonly projectZoom = PROJECT_ZOOM;
  /**
   * The zoom at the last zoomEnd. While it is undefined, zoomEnd only records the zoom, so inited
   * and showOnly set it before they move the map.
   */
  prevZoom?: number;
  enterpriseId = '';

  @ViewChild(MapLayoutGlDirective) private readonly layout!: MapLayoutGlDirective;

  private readonly api = inject(Api);
  private readonly home = inject(LocalHome);
  private readonly nav = inject(Navigator);
  private readonly dialogs = inject(Dialogs);
  private readonly photos = inject(PhotoService);
  private readonly coordinates = new CoordUtils();
  readonly roleType = inject(AuthService).getRoleType();

  private user?: Subscription;
  /**
   * Requests stay in here after they finish, because unsubscribing from a finished one does
   * nothing.
   */
  private readonly loading = new Set<Subscription>();
  /** Whose site is drawn or on its way. */
  private readonly drawn = new Set<string>();
  /**
   * The keys are the ids of the map's sources. The lists grow with every site drawn, since a
   * source is always given its whole content.
   */
  private readonly shapes: Record<'project-area' | 'project-building' | 'project-map', Feature[]> = {
    'project-area': [],
    'project-building': [],
    'project-map': [],
  };

  /** The table may answer right before the server does. */
  readonly projects = loader(
    () =>
      this.home.projects.query().pipe(
        debounceTime(300),
        tap((projects) => this.showProjects(projects)),
      ),
    [],
  );

  ngOnInit(): void {
    this.homeTitle = this.title || Velmor.homeTitle;
    this.load();
  }

  ngOnDestroy(): void {
    this.user?.unsubscribe();
    this.forgetSites();
  }

  refresh(): void {
    this.marker = null;
    // Has to come before the new load: ids left in drawn would make loadSites skip their projects.
    this.forgetSites();
    this.layout.refresh();
    this.load();
  }

  inited(map: VectorMap): void {
    // Without outlines the view moves only if there is exactly one marker. If the projects haven't
    // arrived yet, showProjects makes up for it later.
    if (!this.bound?.features.length) return this.showOnly(map);
    const outlines = this.onMap(this.bound);
    // A large site fits the view only from farther away than its buildings are shown.
    map.getSource<GeoJSONSource>('project-map')?.setData(outlines);
    // Lets the zoomEnd after the fit act at once instead of merely recording. A fit that ends at
    // zoom 17 loads the site; one that ends at 14 stays below PROJECT_ZOOM and sets the pitch to
    // 0.
    this.prevZoom = 12;
    // Across the country it would be a long flight.
    this.layout.fitBounds(outlines, { pitch: TILT, linear: true, animate: false });
  }

  zoomEnd(map: VectorMap): void {
    const zoom = map.getZoom();
    const isNear = zoom >= PROJECT_ZOOM;
    // With 15 stored, a zoom of 16.2 loads the sites and tilts the map, and a following 15.9 lays
    // it flat again. Further moves at 16 or more call loadSites again, which skips what is already
    // drawn.
    if (this.prevZoom !== undefined && isNear) {
      this.loadSites(map);
      map.setPitch(TILT);
    } else if (this.prevZoom && !isNear) {
      // The cameras leave the map but stay in the list, from which loadSites puts them back. On a
      // page with outlines they remain visible from far away too.
      if (!this.bound) for (const camera of this.cameras) camera.remove();
      map.setPitch(0);
    }
    this.prevZoom = zoom;
  }

  /**
   * Takes both a tapped marker and a click on a map layer; only the click event has features. A
   * clicked shape without an id is ignored.
   */
  showMarker(selection: HomeMarker | MapLayerMouseEvent | null): void {
    if (selection && 'features' in selection) {
      const properties = selection.features?.[0]?.properties;
      if (properties?.['id'])
        this.nav.root.push(() => import('@app/progress/mosaic/progress-mosaic-report.page'), {
          data: { bid: buildingOf(properties['id']), name: properties['name'] },
        });
      return;
    }
    this.marker = selection as HomeMarker | null;
    if (this.marker) this.goCompany(this.marker);
  }

  goCompany(marker: HomeMarker): void {
    this.marker = null;
    // An id of 10 characters is a company's, which has projects to show instead of a site, so no
    // shapes are fetched.
    if (marker.id.length === 10) return this.openCompany(marker);
    projectShapes(this.api, marker.id)
      .pipe(this.dialogs.loading())
      .subscribe({
        next: (shapes) => {
          // Fitting needs a polygon. A project with nothing but camera points therefore goes to
          // the progress page, like one without shapes.
          if (shapes.some(isArea))
            this.layout.fitBounds(this.onMap(collection(shapes.filter(isArea))), { pitch: TILT });
          else this.nav.root.push(projectPage, { project: marker, company: marker });
        },
        error: notLoaded(),
      });
  }

  hasList(): boolean {
    return !!Velmor.config.get('home:list:display');
  }

  golist(): void {
    this.nav.push(() => import('@app/widgets/project/company-project-list.page'), {
      projectPage,
      mapPage: JxAppHomeComponent,
    });
  }

  /**
   * A marker stores latitude first, while the map expects longitude first. The position is also
   * converted to the map's coordinates, as the bounds are given in those.
   */
  containsBounds(bounds: LngLatBounds, [latitude, longitude]: HomeMarker['latlng']): boolean {
    return bounds.contains(this.coordinates.transLngLat([longitude, latitude]) as [number, number]);
  }

  private load(): void {
    // refresh calls this again, and with the old subscription left in place every change of user
    // would be handled twice.
    this.user?.unsubscribe();
    this.user = this.home.auth.currentUser.subscribe((user) => {
      this.projects.clear();
      this.markers = [];
      this.company = this.marker = null;
      if (!user) return;
      this.enterpriseId = user.enterprise.id;
      // Without a project handed in, the whole list is loaded. One with outlines goes into
      // markers1, which the map gets no marker for but loadSites still reads; one without outlines
      // becomes an ordinary marker.
      if (!this.navProjets) this.projects.load();
      else if (this.bound?.features.length) this.markers1 = [this.navProjets];
      else this.markers = [this.navProjets];
    });
  }

  private showProjects(projects: Project[]): void {
    // Projects without a readable position are left out, so there can be fewer markers than
    // projects.
    this.markers = projects.flatMap(({ id, name, aliasName, extend }) => {
      const latlng = readLatLng(extend?.latitudeAndLongitude);
      const shown = aliasName || name;
      return latlng ? [{ id, name: shown, fullName: shown, status: 1, extends: 2, show: true, latlng }] : [];
    });
    // Map and projects may be ready in either order. Whichever comes second gets to showOnly with
    // both at hand.
    if (this.layout.mapInited) this.showOnly(this.layout.map!);
  }

  private showOnly(map: VectorMap): void {
    if (this.markers.length !== 1) return;
    // So that its site shows at once.
    this.prevZoom = map.getZoom();
    const [latitude, longitude] = this.markers[0].latlng;
    // Jumps exactly to the zoom that zoomEnd counts as near, so that the site is loaded without a
    // further gesture.
    map.jumpTo({ center: this.coordinates.transLngLat([longitude, latitude]) as [number, number], zoom: PROJECT_ZOOM });
  }

  private openCompany(company: HomeMarker): void {
    this.company = company;
    // Searches both lists, because the page's own project may be in markers1. Without a result the
    // markers stay as they are.
    this.markers =
      showingProjectsOf(company, [...this.markers, ...this.markers1], ({ status }) => status) ?? this.markers;
  }

  /** Draws the sites of the projects in view that aren't drawn yet. */
  private loadSites(map: VectorMap): void {
    const bounds = map.getBounds();
    // The one project of the page may be registered at an address beside its site.
    const inView = [...this.markers.filter(({ latlng }) => this.containsBounds(bounds, latlng)), ...this.markers1];
    // Leaves out projects already drawn and those whose requests are still under way.
    const projects = inView.filter(({ id }) => !this.drawn.has(id));
    // Must stand before the early return: after zooming out and in again there may be nothing to
    // load, yet the cameras were taken off the map.
    for (const camera of this.cameras) camera.addTo(map);
    if (!projects.length) return;

    const ids = projects.map(({ id }) => id);
    // Marked before the answers arrive, so that another zoomEnd in the meantime doesn't request
    // the same sites twice.
    for (const id of ids) this.drawn.add(id);
    // Emits once, when everything has answered; with two projects that is six calls. A single
    // failure fails the whole batch and nothing of it is drawn. The list of ids can't be empty
    // here, where forkJoin would complete without a value.
    const loading = forkJoin([
      forkJoin(ids.map((id) => this.api.drawings.query(Drawing.World, `epc-world-${id}`, true))),
      forkJoin(
        ids.map((id) =>
          this.api.reports.mainProgressEx(this.enterpriseId, 1, id, false, false, WORKS, BatchType.ProcedureAcceptance),
        ),
      ),
      forkJoin(ids.map((id) => projectShapes(this.api, id))),
    ]).subscribe({
      // Drawings and shapes are flattened, but progress keeps one list per project, as findRegion
      // expects.
      next: ([records, progress, sites]) => this.drawSites(map, records.flat(), progress, sites.flat()),
      error: Velmor.error(() => {
        // Gives the ids free again, so that the next zoomEnd close by retries them.
        ids.forEach((id) => this.drawn.delete(id));
        toast('现场加载失败，缩放地图可重试');
      }),
    });
    this.loading.add(loading);
  }

  private drawSites(
    map: VectorMap,
    records: DrawingGeometry[],
    progress: MainProgressRecord[][],
    site: Feature[],
  ): void {
    for (const record of records) {
      const feature = readFeature(record);
      if (!feature) continue;
      const isBuilding = feature.properties?.['regionType'] === RegionType.Building;
      // Buildings are never looked up. An area that findRegion doesn't find counts as not
      // completed.
      const isCompleted = !isBuilding && !!findRegion(progress, record.id!)?.isCompleted;
      const look = isBuilding
        ? { base_height: 0 }
        : isCompleted
          ? { color: 'rgba(123,127,129,0.80)', lineColor: '#37474F' }
          : { color: 'rgba(109,113,118,0.30)', lineColor: '#858E98' };
      // The look is spread last and so wins over properties of the same name in the drawing.
      feature.properties = { ...feature.properties, ...look };
      this.shapes[isBuilding ? 'project-building' : 'project-area'].push(this.coordinates.trans(feature));
    }
    this.shapes['project-map'].push(...this.onMap(collection(site.filter(isArea))).features);
    // setData replaces what a source holds. Passing just the new features would wipe the sites
    // drawn before.
    for (const [source, features] of Object.entries(this.shapes))
      map.getSource<GeoJSONSource>(source)?.setData(collection(features));

    // Points are the cameras of a site. They become HTML markers and not part of a source, so they
    // have to be removed one by one.
    for (const feature of site) if (feature.geometry.type === 'Point') this.addCamera(map, feature);
  }

  private addCamera(map: VectorMap, { id, geometry }: Feature): void {
    // GeoJSON puts longitude first, the marker's latlng latitude first.
    const [longitude, latitude] = (geometry as { coordinates: number[] }).coordinates;
    const record: HomeMarker = {
      id: String(id),
      name: '摄像头',
      latlng: [latitude, longitude],
      show: true,
      innerHTML: '<ion-icon name="qv-stk-monitor" aria-label="摄像头"></ion-icon>',
    };
    const camera = this.layout.buildEl(record, 'map-camera', () => this.showPhotos(record.id), [0, -20]);
    this.cameras.push(camera.addTo(map) as ProjectMarker);
  }

  /**
   * The camera's id serves as the group of its photos. An empty answer gives a message instead of
   * a viewer without pictures.
   */
  private showPhotos(group: string): void {
    this.api.files
      .query(group)
      .pipe(this.dialogs.loading())
      .subscribe({
        next: (files) => {
          const address = (id: string, size?: number) => this.photos.file.toUrl(id, size);
          if (files.length)
            this.photos.viewPhoto(
              files.map(({ uniqueId }) => ({ alt: ' ', thumb: address(uniqueId, 100), url: address(uniqueId) })),
            );
          else toast('此摄像头暂未上传照片');
        },
        error: notLoaded(),
      });
  }

  private forgetSites(): void {
    // Cancelled so that a late answer can't draw on a map that has been refreshed or left.
    for (const loading of this.loading) loading.unsubscribe();
    this.loading.clear();
    for (const camera of this.cameras) camera.remove();
    this.cameras = [];
    this.drawn.clear();
    // Shortened in place, as the lists belong to a fixed record that drawSites goes on filling.
    for (const features of Object.values(this.shapes)) features.length = 0;
    this.prevZoom = undefined;
  }

  /** The same shapes where the map has them. */
  private onMap(shapes: FeatureCollection): FeatureCollection {
    // Converts a copy, so that the outlines kept in bound stay as they were handed in.
    return this.coordinates.trans(Velmor.copy(shapes, true));
  }
}
