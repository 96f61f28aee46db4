/*
 * Shows companies on a map and, after a tap on one, its projects. Each user that signs in starts
 * `places`, whose answer becomes one list of company and project markers; shortly afterwards the
 * map is rebuilt from it. Which markers show depends on `company`: null means all companies,
 * otherwise the projects of that one. Two stacks of map views, one for each of these levels, let
 * the back button retrace the way. Signing out empties all of this.
 */
import { Component, ViewChild, inject, type OnDestroy } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { forkJoin, tap, type Subscription } from 'rxjs';
import { Api } from '@app/api/api';
import type { Enterprise } from '@app/api/v2/organisation/enterprise.model';
import { ProjectStatus, type Project } from '@app/api/v2/organisation/region.model';
import { listOf } from '@app/core/local/transfer/download-table';
import { AuthService } from '@app/core/user/auth-service';
import { Velmor } from '@app/core/velmor';
import { readLatLng } from '@app/map/coordinates/position-text';
import { COMPANY_ID, showingCompanies, showingProjectsOf } from '@app/map/home/company-markers';
import { restoreView } from '@app/map/home/restore-view';
import type { HomeMarker } from '@app/map/layout/home-marker.model';
import { MapLayoutDirective, type MapView } from '@app/map/layout/map-layout.directive';
import { MapRefDirective } from '@app/map/layout/map-ref.directive';
import { Timers } from '@app/map/timers';
import { textOn } from '@app/theme/contrast';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { PageHeader } from '@app/widgets/page-header.component';

interface MarkerTag {
  color: string;
  status?: number;
  extends?: string;
}

type Marker = HomeMarker<MarkerTag>;

const COMPANY_COLOR = '#00B0FF';
/**
 * Projects under construction have no entry here and get the fallback colour in `projectMarker`.
 */
const projectColors: Record<number, string> = {
  [ProjectStatus.NotStarted]: '#A5A5A5',
  [ProjectStatus.Delivered]: '#FE9E19',
};
const projectStates: Record<number, string> = {
  [ProjectStatus.NotStarted]: '未动工',
  [ProjectStatus.UnderConstruction]: '在建',
  [ProjectStatus.Delivered]: '已交付',
};

/** The enterprise and its companies on a map. A tap on a company shows its projects under construction. */
@Component({
  selector: 'app-home',
  imports: [IonButton, IonContent, IonIcon, LoadState, MapLayoutDirective, MapRefDirective, PageHeader],
  template: `
    <page-header [title]="company?.name ?? homeTitle">
      <ion-button aria-label="刷新" (click)="refresh()">
        <ion-icon slot="icon-only" name="qv-refresh"></ion-icon>
      </ion-button>
    </page-header>
    <ion-content [scrollY]="false">
      <div hidden>
        @for (marker of markers; track marker.id) {
          <div
            class="progress-box"
            [mapRef]="marker.id"
            [style.--marker]="marker.tag?.color"
            [style.color]="textColour(marker)"
          >
            <div class="name">{{ marker.name }}</div>
          </div>
        }
      </div>
      <div
        map-layout
        [markers]="markers"
        (onSelected)="showMarker($any($event))"
        (clusterclick)="clusterclick($event)"
      ></div>
      <load-state class="floating" [of]="places" [isEmpty]="false" />
      <div class="map-bar">
        @if (company || prevs.length) {
          <ion-button (click)="prev()">返回上一级</ion-button>
        }
        @for (state of shownStates(); track state.name) {
          <span class="state" [style.--marker]="state.color">{{ state.name }}</span>
        }
      </div>
    </ion-content>
  `,
  styles: `
    .map-bar {
      position: absolute;
      bottom: calc(12px + var(--ion-safe-area-bottom, 0px));
      left: 12px;
      display: flex;
      align-items: center;
      gap: 12px;
    }
    .state {
      padding: 6px 12px;
      border-radius: var(--radius);
      background: var(--surface);
      box-shadow: 0 1px 4px rgb(0 0 0 / 40%);
      font-size: 15px;
    }
    .state::before {
      display: inline-block;
      width: 12px;
      height: 12px;
      margin-right: 6px;
      border-radius: 50%;
      background: var(--marker);
      content: '';
    }
  `,
})
export default class AppHomeComponent implements OnDestroy {
  /** A company to open at once. */
  param?: Marker;

  /**
   * What the map gets at the moment; `show` on each marker says whether it is visible.
   */
  markers: Marker[] = [];
  /**
   * In spite of the name this holds the project markers too, so that `goCompays` can start again
   * from the full list.
   */
  companys: Marker[] = [];
  company: Marker | null = null;
  marker: Marker | null = null;
  /** The views to go back to, over all companies and inside the open one. */
  prevs: MapView[] = [];
  prevsItems: MapView[] = [];
  /**
   * Project statuses as text, which is why `goCompany` converts a marker's status before
   * comparing.
   */
  readonly selectedLayers = ['1', '2', '4'];
  readonly homeTitle = Velmor.homeTitle;
  enterpriseId = '';

  @ViewChild(MapLayoutDirective) private readonly map?: MapLayoutDirective;

  private readonly api = inject(Api);
  private readonly auth = inject(AuthService);
  private readonly timers = new Timers();
  private user?: Subscription;

  /**
   * Only the first enterprise of the answer is used, and its children are walked from there. With
   * an empty list `enterprise` is undefined and just the projects remain.
   */
  readonly places = loader(() =>
    forkJoin([
      listOf(this.api.enterprises.query(Velmor.enterpriseId, null, null, true)),
      listOf(this.api.regions.projects(Velmor.enterpriseId, null, 'extends', ProjectStatus.UnderConstruction)),
    ]).pipe(tap(([[enterprise], projects]) => this.show(enterprise, projects))),
  );

  ionViewWillEnter(): void {
    // Ionic calls this each time the page is entered, also when it was kept in the background.
    // Without this line every visit would add another subscription and another load.
    this.user?.unsubscribe();
    this.user = this.auth.currentUser.subscribe((user) => {
      // Comes first for every change of user, so that the places of the previous one are dropped
      // before new ones are asked for.
      this.places.clear();
      if (!user) {
        this.markers = this.companys = [];
        this.prevs = [];
        this.prevsItems = [];
        this.company = this.marker = null;
        return;
      }
      this.enterpriseId = user.enterprise.id;
      this.places.load();
    });
  }

  ngOnDestroy(): void {
    // Ends the subscription and the delayed refresh, which would otherwise still run on a
    // destroyed page.
    this.user?.unsubscribe();
    this.timers.clear();
  }

  /** Builds the map anew and shows all companies. */
  refresh(): void {
    this.marker = null;
    this.map?.refresh();
    this.goCompays();
  }

  showMarker(marker: Marker | null): void {
    this.marker = marker;
    if (marker) this.goCompany(marker);
  }

  goCompays(): void {
    // Leaving a company also drops the views kept inside it, while `prevs` stays for going further
    // back.
    this.company = null;
    this.prevsItems = [];
    this.markers = this.companys = showingCompanies(this.companys);
  }

  goCompany(marker: Marker): void {
    this.marker = null;
    // `COMPANY_ID` is a length, not an id. Taps on projects or on enterprises of another level end
    // here and leave the markers as they are.
    if (marker.id.length !== COMPANY_ID) return;
    // A second tap on the open company keeps its views. For another company they would lead back
    // to a place that has nothing to do with it.
    if (marker.id !== this.company?.id) this.prevsItems = [];
    this.company = marker;
    const isWanted = ({ status }: Marker) => this.selectedLayers.includes(String(status));
    // If `showingProjectsOf` returns nothing, the present markers stay.
    this.markers = showingProjectsOf(marker, this.markers, isWanted) ?? this.markers;
  }

  /** The map leaves a view, which is kept, or has been drawn anew, and then goes back to the last one kept. */
  clusterclick(view: MapView | null): void {
    // Chosen by level: with a company open, views go to and come from its own stack, so the two
    // ways back never mix.
    const views = this.company ? this.prevsItems : this.prevs;
    if (view) views.push(view);
    else restoreView(this.map?.map, views, true);
  }

  prev(): void {
    this.marker = null;
    // Inside a company its own views come first. Once there are none, the next step leaves the
    // company, and only then is it the turn of `prevs`.
    if (this.company && !this.prevsItems.length) this.goCompays();
    else restoreView(this.map?.map, this.company ? this.prevsItems : this.prevs);
  }

  textColour({ tag }: Marker): string | undefined {
    // Without a tag this is undefined, and the marker keeps the inherited text colour.
    return tag && textOn(tag.color);
  }

  setName(status?: number): string {
    // An unknown or missing status gives an empty name instead of 'undefined' on screen.
    return projectStates[status!] ?? '';
  }

  /** What the colours of the shown projects mean. */
  shownStates(): { name: string; color: string }[] {
    // Company tags have a colour but no status, so they add nothing to the legend.
    const tags = this.markers.flatMap(({ show, tag }) => (show && tag?.status ? [tag] : []));
    // Keyed by status, so five projects with the same status give one entry.
    return [...new Map(tags.map((tag) => [tag.status, { name: this.setName(tag.status), color: tag.color }])).values()];
  }

  private show(enterprise: Enterprise | undefined, projects: Project[]): void {
    this.markers = this.companys = [
      ...(enterprise ? companyMarkers(enterprise) : []),
      ...projects.filter(({ status }) => status === ProjectStatus.UnderConstruction).flatMap(projectMarker),
    ];
    // The delay gives Angular time to render the elements that the template makes for the new
    // markers before the map is rebuilt.
    this.timers.later(100, () => {
      this.refresh();
      // Must follow `refresh`, which ends by closing any open company and would undo this.
      if (this.param) this.goCompany(this.param);
    });
  }
}

/** The enterprise and all below it that have a position; sites and regions are no companies. */
function companyMarkers(top: Enterprise): Marker[] {
  // Depth first, with each enterprise before its children. One that gets no marker itself is still
  // walked: a 7-character id such as 'STUVK02' is left out, while 'STUVK02001' below it can
  // appear.
  const walk = (one: Enterprise): Marker[] => {
    const latlng = readLatLng(one.latitudeAndLongitude);
    const { id, name, aliasName } = one;
    // Only the topmost enterprise keeps its status; all others get null.
    const status = one === top ? one.status : null;
    const marker = { id, name: aliasName || name, status, show: true, tag: { color: COMPANY_COLOR } };
    return [...(latlng && id.length > 7 ? [{ ...marker, latlng }] : []), ...(one.children ?? []).flatMap(walk)];
  };
  return walk(top);
}

/**
 * Returns a list so that `flatMap` drops projects without a position. `extends` is a reserved word
 * and cannot name a variable, hence `kind`. Projects start hidden until their company is opened.
 */
function projectMarker({ id, name, aliasName, status, extend, extends: kind }: Project): Marker[] {
  const latlng = readLatLng(extend?.latitudeAndLongitude);
  if (!latlng) return [];
  const tag = { color: projectColors[status] ?? '#1FB658', status, extends: kind === 1 ? '第三方' : '' };
  return [{ id, name: aliasName || name, status, extends: 0, show: false, latlng, tag }];
}
