/*
 * Shows companies and projects as markers on one map and keeps track of which company is open.
 * Entering the page starts a short wait and then follows the current user: the state is reset and,
 * if there is a user, `places` is loaded, whose two answers merge into the same `markers` in
 * either order. While `marker` holds an open company, views are kept in `prevsItems`, otherwise in
 * `prevs`. Projects that arrive after their company was opened are shown by `takeProjects`.
 */
import { Component, inject, ViewChild, type OnDestroy } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { merge, switchMap, tap, timer, type Subscription } from 'rxjs';
import { Api } from '@app/api/api';
import type { Project } from '@app/api/v2/organisation/region.model';
import { LocalHome } from '@app/core/local/local-home';
import { Navigator } from '@app/core/navigator';
import { AuthService } from '@app/core/user/auth-service';
import { Velmor } from '@app/core/velmor';
import { COMPANY_ID, showingCompanies, showingProjectsOf } from '@app/map/home/company-markers';
import { restoreView } from '@app/map/home/restore-view';
import type { HomeMarker } from '@app/map/layout/home-marker.model';
import { MapLayout2Directive, type MapView } from '@app/map/layout/map-layout.directive';
import { MapRefDirective } from '@app/map/layout/map-ref.directive';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { PageHeader } from '@app/widgets/page-header.component';
import { withCompanies, withProjects } from './home-markers';

/** The page has its size by then, into which the map fits the markers. */
const SETTLED = 300;

/** The companies on a map. A tap on one shows its projects, a tap on a project its progress. */
@Component({
  selector: 'qv-progress-home',
  imports: [IonButton, IonContent, IonIcon, LoadState, MapLayout2Directive, MapRefDirective, PageHeader],
  template: `
    <page-header [title]="homeTitle" [hasBack]="false">
      <ion-button aria-label="刷新" (click)="refresh()"><ion-icon slot="icon-only" name="qv-refresh" /></ion-button>
      @if (hasList()) {
        <ion-button aria-label="公司列表" (click)="golist()"><ion-icon slot="icon-only" name="qv-list" /></ion-button>
      }
    </page-header>
    <ion-content [scrollY]="false">
      <div hidden>
        @for (one of markers; track one.id) {
          <div class="progress-box" [mapRef]="one.id">{{ one.name }}</div>
        }
      </div>
      <div
        map-layout2
        [markers]="markers"
        (onSelected)="showMarker($event)"
        (clusterclick)="clusterclick($event)"
      ></div>
      <load-state class="floating" [of]="places" [isEmpty]="places.isRunning" />
    </ion-content>
  `,
  styles: `
    .progress-box {
      display: grid;
      place-content: center;
      width: 50px;
      height: 50px;
      padding: 0 9px;
      border-radius: 50%;
      line-height: 16px;
      text-align: center;
      word-break: break-all;
    }
    .progress-box::after {
      bottom: -5px;
    }
    /* Not over the search: the companies may be there before the projects. */
    load-state.floating {
      inset: auto var(--gap) var(--gap);
    }
  `,
})
export default class ProgressHomeComponent implements OnDestroy {
  markers: HomeMarker[] = [];
  /** The company whose projects are shown. */
  marker: HomeMarker | null = null;
  /** The views to go back to, over all companies and inside the open one. */
  prevs: MapView[] = [];
  prevsItems: MapView[] = [];
  readonly homeTitle = Velmor.homeTitle;

  @ViewChild(MapLayout2Directive) private readonly mapLayout?: MapLayout2Directive;

  private readonly api = inject(Api);
  private readonly auth = inject(AuthService);
  private readonly nav = inject(Navigator);
  private user?: Subscription;
  /**
   * True once the current load has brought a list of projects; until then an opened company has to
   * wait.
   */
  private hasProjects = false;
  /** The company that was opened last. */
  private companyId = '';

  readonly places = loader<unknown>(() => {
    // The app's own `LocalHome` asks for the site at which it was made.
    const { enterprises, projects } = new LocalHome(this.api, this.auth);
    this.hasProjects = false;
    // Merged and not joined, so that companies appear without waiting for the projects. Either
    // query may answer more than once, first with the phone's copy and then from the server, and
    // each answer is merged into the markers there are.
    return merge(
      enterprises.query().pipe(tap((tree) => (this.markers = withCompanies(this.markers, tree)))),
      projects.query().pipe(tap((list) => this.takeProjects(list))),
    );
  });

  ionViewWillEnter(): void {
    // Entering again would otherwise leave the earlier subscription running beside the new one,
    // both of them resetting and loading.
    this.user?.unsubscribe();
    this.user = timer(SETTLED)
      .pipe(switchMap(() => this.auth.currentUser))
      .subscribe((user) => {
        this.places.clear();
        // Answers are merged by id into what is there, so the markers of the former user would
        // stay if the list weren't emptied before the load.
        this.markers = [];
        this.marker = null;
        this.mapLayout?.invalidateSize();
        if (user) return this.places.load();
        this.prevs = [];
        this.prevsItems = [];
      });
  }

  ngOnDestroy(): void {
    this.user?.unsubscribe();
  }

  /** Builds the map anew, at the level that suits the site. */
  refresh(): void {
    this.marker = null;
    this.mapLayout?.refresh();
    // Lengths of ids are compared: a site with an id shorter than a company's gets the view of the
    // companies. Otherwise its own marker is opened, or the first one when it has none; with no
    // markers nothing opens.
    if (Velmor.enterpriseId.length < COMPANY_ID) return this.goCompays();
    const own = this.markers.find(({ id }) => id === Velmor.enterpriseId) ?? this.markers[0];
    if (own) this.goCompany(own);
  }

  hasList(): boolean {
    return !!Velmor.config.get('home:list:display');
  }

  golist(): void {
    this.nav.push(() => import('./progress-company-list.page'));
  }

  showMarker(marker: HomeMarker | null): void {
    this.marker = marker;
    if (marker) this.goCompany(marker);
  }

  /** The map leaves a view, which is kept, or has been drawn anew, and then goes back to the last one kept. */
  clusterclick(view: MapView | null): void {
    // `marker` is null over the companies and set inside one, so the two levels don't mix their
    // views.
    const views = this.marker ? this.prevsItems : this.prevs;
    if (view) views.push(view);
    else restoreView(this.mapLayout?.map, views, true);
  }

  private goCompays(): void {
    this.prevsItems = [];
    this.markers = showingCompanies(this.markers);
  }

  private goCompany(marker: HomeMarker): void {
    const isCompany = marker.id.length === COMPANY_ID;
    // Set before the projects are shown: if they aren't there yet, `takeProjects` finds the
    // waiting company here. A project leaves it null.
    this.marker = isCompany ? marker : null;
    if (isCompany) this.showProjectsOf(marker);
    else this.nav.root.push(() => import('../project/progress-project.page'), { project: marker, compnay: marker });
  }

  /** They may still be on their way. */
  private showProjectsOf(company: HomeMarker): void {
    // Opening the same company again keeps the views inside it; another company starts with none.
    if (company.id !== this.companyId) this.prevsItems = [];
    this.companyId = company.id;
    if (this.hasProjects) this.markers = showingProjectsOf(company, this.markers) ?? this.markers;
  }

  private takeProjects(projects: Project[]): void {
    // Read before `hasProjects` turns true, or no company would ever count as waiting. Suppose one
    // is open and two lists arrive: the first finds `hasProjects` false and shows the company's
    // projects, the second finds it true and just updates the markers.
    const isAwaited = !this.hasProjects && this.marker;
    this.markers = withProjects(this.markers, projects);
    this.hasProjects = true;
    if (isAwaited) this.showProjectsOf(isAwaited);
  }
}
