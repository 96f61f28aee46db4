/*
 * Shows the problems of one downloaded stage as state tabs and as region groups of the chosen
 * building. read fetches the local tables, settles building and regions and returns the problems;
 * show keeps them, refreshes the filter's choices and calls filterData, which derives the tab
 * counts and the region entries. Choosing a tab or changing the involvement repeats only that last
 * step, while another building, an offline:refresh event or a return to the page loads again.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { concatMap, forkJoin, tap, type Observable } from 'rxjs';
import { Api } from '@app/api/api';
import type { ProblemResult } from '@app/api/v2/checks/problem.model';
import type { Region } from '@app/api/v2/organisation/region.model';
import { Dialogs } from '@app/core/dialogs';
import { Navigator } from '@app/core/navigator';
import { LocalProblemOffline } from '@app/core/problems/local-problem-offline';
import { toast } from '@app/core/toast';
import { Velmor } from '@app/core/velmor';
import { listen } from '@app/widgets/listen';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { PageHeader } from '@app/widgets/page-header.component';
import { ChoicePopoverPage } from '@app/widgets/popover/choice-popover.page';
import { StateTabs } from '@app/widgets/tabs/state-tabs.component';
import { TitleChoice } from '@app/widgets/title-choice.component';
import {
  countTabs,
  matches,
  matchesBase,
  newProblemFilter,
  offerChoices,
  type ProblemFilter,
} from '../filter/problem-filter';
import { hasAreas } from '../view/view-outlines';
import { RegionButtons } from './region-buttons.component';
import { pathTo, regionEntries, stageAlone, topRegions, type RegionEntry } from './region-entries';
import { PROBLEM_MISSING, StageActions, type ProblemMessage } from './stage-actions';
import { isUnder, stateTab } from './state-tab';

interface Named {
  id: string;
  name: string;
}

/** The problems of a downloaded stage, counted by their state and by the regions of one building. */
@Component({
  selector: 'problemproject-component',
  imports: [IonButton, IonContent, IonIcon, LoadState, PageHeader, RegionButtons, StateTabs, TitleChoice],
  providers: [StageActions],
  templateUrl: './problemproject.component.html',
  styles: `
    .chips {
      padding-bottom: 4px;
    }
    .chip {
      flex: 1;
    }
  `,
})
export default class ProblemprojectComponent implements OnInit {
  /** The stage. */
  region!: Named & { parent?: { name: string } };
  /** Its problem opens as soon as the list is there. */
  init?: ProblemMessage;

  local!: LocalProblemOffline;
  title = '';
  buildings: Named[] = [];
  currentBuild?: Named;
  readonly filter = newProblemFilter();
  /** What the filter page goes back to: the start, with what the building offers. */
  filterCache?: ProblemFilter;
  /**
   * Field initialisers run from top to bottom, so this has to stay below filter, which countedTabs
   * reads.
   */
  tabs = this.countedTabs();
  data: RegionEntry[] = [];
  protected whyEmpty = '';
  /** How many problems were answered or reassigned here and wait for the upload, in all buildings. */
  protected answered = 0;

  readonly involvements = [
    { value: 'all', name: '全部问题' },
    { value: 'me', name: '与我相关' },
    { value: 'none', name: '待分工' },
  ] as const;
  readonly actions = inject(StageActions);
  private readonly api = inject(Api);
  private readonly dialogs = inject(Dialogs);
  private readonly nav = inject(Navigator);
  private regions: Region[] = [];
  private problems: ProblemResult[] = [];
  private isMap = false;

  /**
   * show runs as part of each load, so a reload also refreshes the tabs, the regions and the
   * choices.
   */
  readonly results = loader(() => this.read().pipe(tap((problems) => this.show(problems))), []);

  constructor() {
    listen('offline:refresh', () => this.results.reload());
  }

  ngOnInit(): void {
    this.title = (this.region.parent?.name ?? '') + this.region.name;
    // Needs the region, which the opener sets after construction, and has to exist before the
    // load, since read takes its tables from it.
    this.local = new LocalProblemOffline(this.api, Velmor.enterpriseId, this.region.id);
    this.results.load();
  }

  /** The filter may have changed meanwhile, and problems may have been answered or uploaded. */
  ionViewWillEnter(): void {
    // Skipped while there is no answer yet, as on the first entry, when ngOnInit has just started
    // the load.
    if (this.results.hasAnswer) this.results.reload();
  }

  chooseBuilding(event: Event): void {
    const { buildings: items, currentBuild: item } = this;
    this.dialogs.popover<ChoicePopoverPage, Named>(event, ChoicePopoverPage, { items, item }).subscribe(({ id }) => {
      // The building is set before the load because read takes its id from currentBuild. The
      // cached filter and the chosen batch types belong to the old building's problems, so they
      // are cleared, and show builds a new cache from the next answer. The lists are emptied so
      // that the old regions do not stay visible meanwhile.
      this.setBuilding(id);
      this.filterCache = undefined;
      this.filter.batchTypes = [];
      this.problems = this.data = [];
      this.results.load();
    });
  }

  meChanged(me: ProblemFilter['me']): void {
    this.filter.me = me;
    this.filterData();
  }

  selectproblem(status: number): void {
    this.filter.status = status;
    this.filterData();
  }

  recordFilter(): void {
    // Before the first answer there is no filterCache, so a fresh filter stands in for it. The
    // filter itself is passed, not a copy, so changes made to it on the filter page count here.
    const { filter, filterCache = newProblemFilter() } = this;
    this.nav.push(() => import('../filter/problem-record-filter.page'), { filter, filterCache });
  }

  print(): void {
    const { local, region, title, filter } = this;
    const shown = this.matching().filter(isUnder(filter.status));
    // Regroups the shown problems in tab order. With tabs of status 0, 1 and 2, those under 1 come
    // first, then those under 2; the tab with status 0 adds nothing.
    const byTab = filter.statuses.flatMap(({ status }) => (status ? shown.filter(isUnder(status)) : []));
    this.actions.print(local, { id: region.id, title }, byTab);
  }

  /** Opens the problems of exactly that region, of every state. */
  godetails(regionId: string, init?: ProblemMessage): void {
    // The tab's status only serves to check that at least one problem would show. A message skips
    // that check, so its region opens whichever tab is selected.
    const { region: stage, filter, isMap } = this;
    const points = this.matching().filter((problem) => problem.regionId === regionId);
    // The regions count also what the rest of the filter hides.
    if (!init && !points.some(isUnder(filter.status))) return toast('该部位的问题不符合筛选条件，请调整筛选');
    // The title already ends with the stage's own name, so the stage itself gets only its
    // parent's. With parent "A" and stage "B", the stage gets "A" and a region below it "AB".
    const preTitle = regionId === stage.id ? (stage.parent?.name ?? '') : this.title;
    const params = { stage, regions: pathTo(this.regions, regionId), points, preTitle };
    if (Velmor.config.get('problemOff:list')) this.nav.push(() => import('../view/point-status-list.page'), params);
    else {
      const { statuses: list, status } = filter;
      this.nav.push(() => import('../view/problem-view.component'), { ...params, list, status, init, isMap });
    }
  }

  private read(): Observable<ProblemResult[]> {
    const { local, region: stage } = this;
    const { regions, lastRegion, reigonArealLocal, localRecord, localResutUser } = local;
    // forkJoin answers once, after all the reads have completed. The last two, the local answers
    // and reassignments, arrive together as waiting.
    return forkJoin([
      regions.findAll(),
      lastRegion.find(),
      reigonArealLocal.findAll(),
      localRecord.findAll(),
      localResutUser.findAll(),
    ]).pipe(
      concatMap(([regions, last, areas, ...waiting]) => {
        // One problem can stand in both tables, so ids are counted and not rows: a and b in one
        // and b in the other give 2.
        this.answered = new Set(waiting.flat().map(({ id }) => id)).size;
        // The stage is taken out of the top regions and put back at the end, so it appears once
        // and last.
        const shown = [...topRegions(regions).filter(({ id }) => id !== stage.id), stageAlone(stage)];
        // Runs only while no building is chosen, so a reload keeps the user's choice. With
        // problemOff:buildings set, none is chosen here, and the filter below then keeps all
        // regions.
        if (!this.currentBuild && !Velmor.config.get('problemOff:buildings')) this.initBuilds(shown, last);
        const building = this.currentBuild?.id;
        this.regions = shown.filter(({ id }) => !building || id === building);
        this.isMap = hasAreas(areas, this.region.id);
        return local.shownProblems(building);
      }),
    );
  }

  private initBuilds(regions: Region[], last?: Named): void {
    const { region: stage } = this;
    this.buildings = regions.map(({ id, name }) => ({ id, name: id === stage.id ? name : `${stage.name}-${name}` }));
    // Relies on region ids that begin with the id of their building. The stage is last in the
    // list, so a matching building is found before it. The message's building goes before the one
    // used last.
    const ofMessage = this.buildings.find(({ id }) => this.init?.regionId?.startsWith(id));
    this.setBuilding((ofMessage ?? last)?.id);
  }

  /** The stage opens on it the next time. */
  private setBuilding(id?: string): void {
    // An unknown or missing id falls back to the first building. With an empty list currentBuild
    // stays undefined and nothing is stored.
    this.currentBuild = this.buildings.find((building) => building.id === id) ?? this.buildings[0];
    if (this.currentBuild) this.local.lastRegion.replaceInvoke([this.currentBuild]);
  }

  private show(problems: ProblemResult[]): void {
    this.problems = problems;
    offerChoices(this.filter, problems);
    // Created on the first answer and after a change of building, otherwise reused. It has to
    // exist before filterData, which returns early without it.
    offerChoices((this.filterCache ??= newProblemFilter()), problems);
    this.filterData();
    if (this.init) this.openMessage(this.init);
  }

  private filterData(): void {
    const { filter, problems } = this;
    if (!this.filterCache) return;
    // The counts land in filter.statuses, so the tabs have to be rebuilt after this call.
    countTabs(filter, this.matching());
    this.tabs = this.countedTabs();
    // The badges use matchesBase and not matches, so a region with a badge of 3 may have no
    // problem left under the full filter; godetails then answers with a toast.
    const badged = problems.filter((problem) => matchesBase(filter, problem)).filter(isUnder(filter.status));
    this.data = regionEntries(this.regions, badged);
    // Tells apart a state that has problems which the filter hides from one that has none in this
    // building.
    this.whyEmpty = problems.some(isUnder(filter.status)) ? '没有符合筛选条件的问题' : '暂无数据';
  }

  private openMessage(message: ProblemMessage): void {
    // Cleared first, so that a later reload does not open the same message again.
    this.init = undefined;
    const problem = this.problems.find(({ id }) => id === message.resultId);
    // A problem whose region is not among the loaded ones has an empty path and is reported like a
    // missing problem.
    if (problem && pathTo(this.regions, problem.regionId).length) this.godetails(problem.regionId, message);
    else toast(PROBLEM_MISSING);
  }

  private matching(): ProblemResult[] {
    return this.problems.filter((problem) => matches(this.filter, problem, Velmor.user?.id));
  }

  private countedTabs() {
    return this.filter.statuses.map(({ status, num }) => stateTab(status, num));
  }
}
