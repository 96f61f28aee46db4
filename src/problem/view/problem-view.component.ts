/*
 * Loads a region's problems and keeps the drawing, the tabs and the list in step. Each load goes
 * through read, which gathers problems, ground, role and upload state, and then show, which
 * derives what is displayed. Changing the tab only repeats the last part, filterMarkers, on the
 * problems already held. Choices made in the list or on the drawing meet in markCurrent, which
 * sets row and marker together. Answers given on other pages come back as a reload.
 */
import { Component, DestroyRef, NgZone, ViewChild, inject, type OnInit } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { defaultIfEmpty, forkJoin, map, of, tap } from 'rxjs';
import { Api } from '@app/api/api';
import { ProblemStatus, type ProblemResult } from '@app/api/v2/checks/problem.model';
import { Dialogs } from '@app/core/dialogs';
import { RoleTypeService } from '@app/core/local/role-type-service';
import { Navigator } from '@app/core/navigator';
import { LocalProblemOffline } from '@app/core/problems/local-problem-offline';
import { TAB_ORDER } from '@app/core/problems/problem-looks';
import { toast } from '@app/core/toast';
import { AuthService } from '@app/core/user/auth-service';
import { Velmor } from '@app/core/velmor';
import { MapMarkerDirective } from '@app/map/markers/map-marker.directive';
import type { MapOperateEvent } from '@app/map/markers/map-marker.model';
import { MapMarkersDirective, type OutlineFeature } from '@app/map/markers/map-markers.directive';
import { placeOf } from '@app/map/raster/drawing-plane';
import { listen } from '@app/widgets/listen';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { PackageProgress } from '@app/widgets/offline/package-progress.component';
import { PageHeader } from '@app/widgets/page-header.component';
import { StateTabs, type StateTab } from '@app/widgets/tabs/state-tabs.component';
import { PROBLEM_MISSING, StageActions, type ProblemMessage } from '../stage/stage-actions';
import { StageUpload } from '../stage/stage-upload';
import { isUnder, stateTab } from '../stage/state-tab';
import { isRectifier, type Actor } from './acting-party';
import { pageToAnswer } from './page-to-answer';
import { ProblemCksComponent } from './problem-cks.component';
import {
  answeredWith,
  choicesOf,
  inMarkerOrder,
  isSamePlace,
  markerId,
  markersOf,
  problemsAt,
  rowKey,
  rowsOf,
  type ProblemMarker,
} from './problem-markers';
import { ProblemPin } from './problem-pin.component';
import { readGround, type Ground } from './view-ground';
import { viewOutlines } from './view-outlines';

/** More choices than these don't fit on a small screen. */
const VISIBLE_CHOICES = 4;

/** The problems of one region, on its drawing and as a list. */
@Component({
  selector: 'problem-view',
  imports: [
    IonButton,
    IonContent,
    IonIcon,
    LoadState,
    MapMarkerDirective,
    MapMarkersDirective,
    PackageProgress,
    PageHeader,
    ProblemCksComponent,
    ProblemPin,
    StateTabs,
  ],
  providers: [StageActions],
  templateUrl: './problem-view.component.html',
  styles: `
    [map-markers] {
      height: 45%;
      isolation: isolate;
    }
    problem-cks {
      position: absolute;
      inset: 45% 0 0;
    }
    .full {
      top: 0;
    }
  `,
})
export default class ProblemViewComponent implements OnInit {
  /**
   * Has to be set before ngOnInit, which builds the local store from its id.
   */
  stage!: { id: string; name: string };
  /** From the building down to the region. */
  regions: { id: string; name: string }[] = [];
  /** The region's problems, of every state. */
  points: ProblemResult[] = [];
  preTitle = '';
  list: { status: number }[] = TAB_ORDER.map((status) => ({ status }));
  status: number = ProblemStatus.All;
  /** The message from which the page was reached. */
  init?: ProblemMessage;
  /** The stage has outlines on the earth. */
  isMap?: boolean;

  local!: LocalProblemOffline;
  title = '';
  tabs: StateTab[] = [];
  ground?: Ground;
  /**
   * Once true it stays true, so the drawing is not taken away when a reload brings no placed
   * problem.
   */
  hasMap = false;
  isMapReady = false;
  geometry: OutlineFeature[] = [];
  markers: ProblemMarker[] = [];
  filterList: ProblemResult[] = [];
  /**
   * Those of every tab for which the user is not the rectifier.
   */
  verifiable: ProblemResult[] = [];
  /**
   * The row in filterList, or -1 when none is chosen. It changes only together with currentMarker.
   */
  currentIndex = -1;
  currentMarker?: ProblemMarker;
  fullScreen = true;
  /** The stage has something to upload. */
  isUp = false;

  readonly actions = inject(StageActions);
  readonly uploads = inject(StageUpload);
  @ViewChild(MapMarkersDirective) private readonly drawing?: MapMarkersDirective;
  @ViewChild(ProblemCksComponent) private readonly rows!: ProblemCksComponent;
  private readonly api = inject(Api);
  private readonly auth = inject(AuthService);
  private readonly dialogs = inject(Dialogs);
  private readonly nav = inject(Navigator);
  private readonly zone = inject(NgZone);
  private readonly life = inject(DestroyRef);
  /** Nothing is open above it. */
  private isInFront = false;
  /**
   * Set by read before show runs, which needs it to tell rectifiers from verifiers.
   */
  private actor!: Actor;
  /**
   * In marker order and of every state. Tabs, rows and markers are all filtered from it.
   */
  private all: ProblemResult[] = [];

  /**
   * show runs inside the pipe, before the loader itself receives the problems, so there hasAnswer
   * still speaks of earlier loads.
   */
  readonly problems = loader(() => this.read().pipe(tap((problems) => this.show(problems))), []);

  constructor() {
    listen('offline:refresh', () => this.complatedBack());
  }

  /**
   * The inputs are not there yet in the constructor, so the store is made here, ahead of the first
   * load in ionViewWillEnter.
   */
  ngOnInit(): void {
    this.title = this.preTitle + this.regions.map(({ name }) => name).join('');
    this.local = new LocalProblemOffline(this.api, Velmor.enterpriseId, this.stage.id);
  }

  ionViewWillEnter(): void {
    this.isInFront = true;
    this.complatedBack();
  }

  ionViewDidLeave(): void {
    this.isInFront = false;
  }

  /** Reads the problems again. */
  complatedBack(): void {
    this.problems.reload();
  }

  /**
   * The status goes first because filterMarkers reads it. A tab without markers gives the whole
   * page to the list.
   */
  setStatus(status: number): void {
    this.status = status;
    this.filterMarkers();
    this.fullScreen = !this.markers.length;
  }

  inited(isLoaded: boolean): void {
    this.isMapReady = isLoaded;
    if (!isLoaded) toast('加载图纸失败');
  }

  /** A tap on a marker chooses its row. */
  operate({ cmd, marker }: MapOperateEvent): void {
    // The marker is looked up by id, as the event's own does not carry the problem's data. Other
    // commands end here.
    const tapped = cmd === 'click' && this.markers.find(({ id }) => id === marker.id);
    if (!tapped) return;
    const there = problemsAt(tapped, this.all);
    if (there.length < 2) return this.select(there[0]);
    // Five choices bring the hint 共5项, four bring none.
    const hint = there.length > VISIBLE_CHOICES ? `(共${there.length}项，可滑动列表选择)` : '';
    this.dialogs.choose(choicesOf(there), `请选择指标${hint}`).subscribe((problem) => this.select(problem));
  }

  /** Chooses the problem's row and flies to its marker. Without a marker nothing is chosen. */
  select(problem?: ProblemResult): void {
    // Comes first, since the place to fly to is read from the marker it finds.
    this.markCurrent(problem);
    const place = this.currentMarker?.latlng;
    // Flying outside the zone keeps the frames of the animation from setting off change detection.
    if (place && this.isMapReady) this.zone.runOutsideAngular(() => this.drawing?.map?.map.flyTo(place));
  }

  /**
   * Compares places and not ids: two camera problems at the same coordinates have a marker each,
   * and both show as current.
   */
  isCurrent({ tag }: ProblemMarker): boolean {
    return !!this.currentMarker && isSamePlace(this.currentMarker.tag.data, tag.data);
  }

  onNav(data: ProblemResult): void {
    const { local, stage } = this;
    // A row 7/8 hands over both problems, though `data` is only the first of them.
    const arrays = answeredWith(data, this.all, this.status);
    this.isInFront = false;
    // A page closed without an answer still yields undefined, so the problems are read again. The
    // end of this page's life comes after that default in the pipe and therefore yields nothing.
    this.nav
      .modal(pageToAnswer(isRectifier(data, this.actor)), { data, arrays, local, status: data.compareValue, stage })
      .pipe(defaultIfEmpty(undefined), takeUntilDestroyed(this.life))
      .subscribe((answer) => {
        this.isInFront = true;
        // Only under the submitted tab may the answer be extended to further problems. That can
        // take a while, so it brings its own reload.
        if (answer === 'fb' && this.status === ProblemStatus.Submitted)
          this.rows.rectifyAllStatus(data, () => this.complatedBack());
        this.complatedBack();
        if (answer === 'up') this.nav.popTo(0);
      });
  }

  /** The messages learn of its end also when the user has gone on; but then he is not sent anywhere. */
  upload(): void {
    // isInFront is read when the upload ends, not when it starts.
    this.uploads.run(this.local, this.init?.resultId).subscribe(() => this.isInFront && this.nav.popTo(0));
  }

  print(): void {
    const subject = { id: this.regions.at(-1)?.id ?? this.stage.id, title: this.title, namesPersons: true };
    this.actions.print(this.local, subject, this.all.filter(isUnder(this.status)));
  }

  private read() {
    const { local, regions, points, ground, isMap } = this;
    // Waits for all four, and an error in one fails the whole load. The ground is kept from the
    // first load, so later ones don't change the drawing.
    return forkJoin([
      local.renewed(points),
      ground ? of(ground) : readGround(local, regions, points, isMap),
      new RoleTypeService(this.auth, local).getRoleType(),
      local.hasOffline(),
    ]).pipe(
      map(([problems, ground, roleType, isUp]) => {
        this.actor = { roleType, enterpriseId: Velmor.user!.enterprise.id, identity: Velmor.identity };
        // Has to happen before show, which decides from the ground whether there is a map.
        Object.assign(this, { ground, isUp });
        return inMarkerOrder(problems);
      }),
    );
  }

  private show(problems: ProblemResult[]): void {
    // Taken before filterMarkers replaces the markers.
    const hadMarkers = this.markers.length > 0;
    const isFirst = !this.problems.hasAnswer;
    // Only the first load follows the message. Later ones would otherwise pull the user back from
    // the tab he has chosen.
    const ofMessage = isFirst ? problems.find(({ id }) => id === this.init?.resultId) : undefined;
    const isPlaced = problems.some((problem) => placeOf(problem));

    this.all = problems;
    this.verifiable = problems.filter((problem) => !isRectifier(problem, this.actor));
    this.tabs = this.list.map(({ status }) => stateTab(status, problems.filter(isUnder(status)).length));
    this.hasMap ||= isPlaced && !!(this.ground?.pic || this.ground?.areas);
    this.status = ofMessage?.compareValue ?? this.status;
    // Without a problem of the message this passes undefined, so the default parameter keeps the
    // current choice.
    this.filterMarkers(ofMessage);
    // If there were markers before and still are, the user's own setting of the list is left
    // alone.
    if (!hadMarkers || !this.markers.length) this.fullScreen = !this.markers.length;

    if (isFirst && !problems.length) toast(PROBLEM_MISSING);
    if (isFirst && isPlaced && !this.hasMap) toast('加载图纸失败');
  }

  /** The chosen problem stays chosen while it is listed, and the view stays while the markers do. */
  private filterMarkers(chosen = this.filterList[this.currentIndex]): void {
    // The default for `chosen` is already taken from the old list here, so replacing filterList
    // below does not lose it.
    const { all, status } = this;
    this.markers = this.hasMap ? markersOf(all, status) : [];
    this.filterList = rowsOf(all, status);
    this.markCurrent(chosen);
    const places = this.markers.map(({ latlng }) => latlng);
    const geometry = viewOutlines(places, this.ground?.areas);
    // An equal outline keeps its old object, so the drawing sees no change and is not fitted
    // again.
    if (JSON.stringify(geometry) !== JSON.stringify(this.geometry)) this.geometry = geometry;
  }

  private markCurrent(chosen?: ProblemResult): void {
    // Its answer may have parted it from others.
    const problem = this.all.find(({ id }) => id === chosen?.id);
    // Compared by row key because a row shows only its first problem: 8 is found in the row of
    // 7/8.
    const index = problem ? this.filterList.findIndex((row) => rowKey(row) === rowKey(problem)) : -1;
    this.currentMarker = index < 0 ? undefined : this.markers.find(({ id }) => id === markerId(problem!));
    this.currentIndex = this.currentMarker ? index : -1;
  }
}
