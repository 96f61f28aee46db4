/*
 * Shows the user's projects as markers on a map and decides where a tap leads. A change of the
 * current user clears the markers and loads the projects again; the results pass through toMarker
 * into show, which keeps one marker per id. A tap goes through showMarker to goCompany, which
 * fetches the shapes and, depending on them, narrows the markers to a company's projects, opens
 * the site map or opens the progress page. The flags isShown and isOutdated carry changes that
 * arrive while the page is hidden over to its next entry.
 */
import { Component, HostListener, ViewChild, inject, type OnDestroy } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import type { Feature } from 'geojson';
import { tap } from 'rxjs';
import { Api } from '@app/api/api';
import type { Project } from '@app/api/v2/organisation/region.model';
import { Dialogs } from '@app/core/dialogs';
import { LocalHome } from '@app/core/local/local-home';
import { Navigator } from '@app/core/navigator';
import { readLatLng } from '@app/map/coordinates/position-text';
import { COMPANY_ID, showingProjectsOf } from '@app/map/home/company-markers';
import { projectShapes } from '@app/map/home/project-shapes';
import type { HomeMarker } from '@app/map/layout/home-marker.model';
import { MapLayout2Directive } from '@app/map/layout/map-layout.directive';
import { listen } from '@app/widgets/listen';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { notLoaded } from '@app/widgets/loading/not-loaded';
import { PageHeader } from '@app/widgets/page-header.component';

const NAME_LENGTH = 10;

/** The user's projects on a map. A tap on one leads to its site map or its progress, on a company to its projects. */
@Component({
  selector: 'app-home2',
  imports: [IonButton, IonContent, IonIcon, LoadState, MapLayout2Directive, PageHeader],
  template: `
    <page-header title="形象进度" [hasBack]="false">
      <ion-button aria-label="刷新" (click)="refresh()">
        <ion-icon slot="icon-only" name="qv-refresh" />
      </ion-button>
    </page-header>
    <ion-content [scrollY]="false">
      <div map-layout2 [markers]="markers" (onSelected)="showMarker($event)"></div>
      <load-state class="floating" [of]="projects" [isEmpty]="false" />
    </ion-content>
  `,
})
export default class AppHome2Component implements OnDestroy {
  markers: HomeMarker[] = [];
  marker: HomeMarker | null = null;
  company: HomeMarker | null = null;
  enterpriseId = '';

  @ViewChild(MapLayout2Directive) private readonly map?: MapLayout2Directive;

  private readonly nav = inject(Navigator);
  private readonly dialogs = inject(Dialogs);
  private readonly api = inject(Api);
  private readonly home = inject(LocalHome);
  /** A hidden map has no size to fit its markers into. */
  private isShown = true;
  /**
   * Set when the markers change while the page is hidden; ionViewDidEnter then draws them again
   * and clears it.
   */
  private isOutdated = false;

  readonly projects = loader(
    () => this.home.projects.query().pipe(tap((projects) => this.show(projects.flatMap(toMarker)))),
    [],
  );

  /** Published after a login and after every change of the site. */
  private readonly following = this.home.auth.currentUser.subscribe((user) => {
    // Emptied before the user is looked at, so that after a logout or a change of site no markers
    // of the former one remain while the new ones load.
    this.projects.clear();
    this.show([]);
    this.marker = this.company = null;
    if (!user) return;
    this.enterpriseId = this.home.enterpriseId = user.enterprise.id;
    this.projects.load();
  });

  constructor() {
    listen('back', () => this.backRefresh());
  }

  ngOnDestroy(): void {
    this.following.unsubscribe();
  }

  ionViewDidEnter(): void {
    this.isShown = true;
    // The size comes before the markers, since these are fitted into the size that the map has at
    // that moment.
    this.map?.invalidateSize();
    if (this.isOutdated) this.map?.randerMarkers();
    this.isOutdated = false;
  }

  ionViewDidLeave(): void {
    this.isShown = false;
  }

  @HostListener('window:orientationchange')
  windowOrientationchange(): void {
    // The event can come before the page has its new dimensions, hence the delay before the map
    // measures itself.
    setTimeout(() => this.map?.invalidateSize(), 400);
  }

  refresh(): void {
    this.marker = null;
    this.projects.reload();
    this.map?.refresh();
  }

  backRefresh(): void {
    this.map?.randerMarkers('false');
  }

  showMarker(marker: HomeMarker | null): void {
    // A null selection just clears the marker, while a real one goes on to goCompany.
    this.marker = marker;
    if (marker) this.goCompany(marker);
  }

  private goCompany(marker: HomeMarker): void {
    this.marker = null;
    projectShapes(this.api, marker.id)
      .pipe(this.dialogs.loading())
      .subscribe({
        next: (shapes) => {
          // Only polygons count as outlines. No polygon and an id of company length shows the
          // company's projects; a project with one camera point and no polygon opens the map with
          // an empty list; a project without shapes opens the progress page.
          const outlines = shapes.filter(({ geometry }) => geometry.type === 'Polygon');
          if (!outlines.length && marker.id.length === COMPANY_ID) this.showProjectsOf(marker);
          // Cameras are found on the map also where nobody has drawn an outline.
          else if (shapes.length) this.openMap(marker, outlines);
          else
            this.nav.root.push(() => import('@app/progress/project/progress-project.page'), {
              project: marker,
              company: marker,
            });
        },
        error: notLoaded(),
      });
  }

  private openMap(marker: HomeMarker, features: Feature[]): void {
    this.nav.root.push(() => import('./jx-app-home.component'), {
      navProjets: marker,
      title: marker.name,
      bound: { type: 'FeatureCollection', features },
    });
  }

  private showProjectsOf(company: HomeMarker): void {
    this.company = company;
    const markers = showingProjectsOf(company, this.markers);
    // Without a result the present markers stay, so the map isn't emptied.
    if (markers) this.show(markers);
  }

  /**
   * Replaces all markers at once. Of two with the same id, the later one's data takes the earlier
   * one's place: a, b, a becomes the second a, then b.
   */
  private show(markers: HomeMarker[]): void {
    // The server may list a project twice.
    this.markers = [...new Map(markers.map((marker) => [marker.id, marker])).values()];
    this.isOutdated = !this.isShown;
  }
}

/**
 * Returns a list of one marker, or an empty one where no position can be read, so that flatMap
 * drops the project. A name of 12 characters is cut to its first 10 plus three dots, but an alias
 * is shown uncut and fullName keeps the whole name.
 */
function toMarker({ id, name, aliasName, extend }: Project): HomeMarker[] {
  const latlng = readLatLng(extend?.latitudeAndLongitude);
  const short = name.length > NAME_LENGTH ? `${name.slice(0, NAME_LENGTH)}...` : name;
  return latlng ? [{ id, name: aliasName || short, fullName: name, show: true, status: 1, extends: 2, latlng }] : [];
}
