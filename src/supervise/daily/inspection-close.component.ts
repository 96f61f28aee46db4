/*
 * Shows the daily plans found for an engineering, a page at a time, and opens one on a tap. Tab,
 * team and search text are kept in fields that the paged loader reads whenever it asks the server,
 * so each handler first sets its field and then loads again. The server searches by words only, so
 * plans that belong to sibling stages are filtered out afterwards.
 */
import { DatePipe } from '@angular/common';
import { Component, ViewChild, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { map } from 'rxjs';
import type { Region } from '@app/api/v2/organisation/region.model';
import { RectifyState, type ListedPlan } from '@app/api/v2/progress/daily-plan.model';
import { Navigator } from '@app/core/navigator';
import { settings } from '@app/settings';
import { loader } from '@app/widgets/loading/loader';
import { pagedLoader } from '@app/widgets/loading/paged-loader';
import { StationLoadState } from '@app/widgets/loading/station-load-state.component';
import { PageHeader } from '@app/widgets/page-header.component';
import { openPicker } from '@app/widgets/picker/open-picker';
import { VelmorSearchbarComponent } from '@app/widgets/search/velmor-searchbar.component';
import { StateTabs, type StateTab } from '@app/widgets/tabs/state-tabs.component';
import { RemainingDays } from '../station/remaining-days.component';
import { DailySupervisionApi } from './daily-supervision-api';
import { teamEntries } from './team-entries';

/**
 * The empty key equals the initial `teamId`, which asks for no particular team and hides the line
 * with the team's name.
 */
const ALL_TEAMS = { key: '', value: '全部监督组' };

/** The daily-supervision plans of an engineering, by the state of their rectification. */
@Component({
  selector: 'inspection-close',
  imports: [
    DatePipe,
    IonButton,
    IonContent,
    PageHeader,
    RemainingDays,
    StateTabs,
    StationLoadState,
    VelmorSearchbarComponent,
  ],
  template: `
    <page-header [title]="region.allName || region.name">
      @if (teams.value.length) {
        <ion-button (click)="chooseTeam()">监督组</ion-button>
      }
      <velmor-searchbar belowTitle (outPut)="outs($event)" />
    </page-header>
    <state-tabs [tabs]="statuses" [value]="status" (selected)="selectproblem($event)" />
    <ion-content>
      @if (teamId) {
        <div class="sub-title">{{ teamName }}</div>
      }
      <div class="list">
        @for (plan of data.value; track $index) {
          <button class="row" (click)="goProblem(plan)">
            <span class="text">
              {{ plan.machNumber }}
              <small>{{ plan.name }}</small>
              <small>检查时间：{{ plan.checkDate | date: 'yyyy-MM-dd' }}</small>
              <small>更新时间：{{ plan.lastModificationTime || plan.creationTime | date: 'yyyy-MM-dd' }}</small>
            </span>
            <remaining-days [days]="plan.remainDay" />
          </button>
        }
      </div>
      <station-load-state [server]="api.server" [of]="data" />
    </ion-content>
  `,
})
export default class InspectionCloseComponent {
  /** Its name is what is searched for while the user has typed nothing. */
  region!: { name: string; allName?: string; sourceId?: string };
  /** The projects among whose stages it was chosen. */
  tree: Region[] = [];

  /**
   * The first tab joins two states with a bitwise or, so a single number in the query asks for
   * both.
   */
  readonly statuses: StateTab[] = [
    { name: '待整改', value: RectifyState.ToRectify | RectifyState.Returned },
    { name: '待验证', value: RectifyState.ToVerify },
    { name: '已关闭', value: RectifyState.Closed },
  ];
  status = this.statuses[0].value;
  teamId = '';

  protected teamName = '';
  protected readonly api = inject(DailySupervisionApi);
  @ViewChild(VelmorSearchbarComponent) private readonly searchbar?: VelmorSearchbarComponent;
  private readonly nav = inject(Navigator);
  private typed = '';

  readonly teams = loader(() => this.api.teams().pipe(map(teamEntries)), []);
  readonly data = pagedLoader<ListedPlan>((Skip, Limit) => {
    // Typed text replaces the region's name; it doesn't narrow the search within it.
    const Key = this.typed || this.region.name || '';
    const plans = this.api.plans({ TeamId: this.teamId, Key, RectifyState: this.status, Skip, Limit });
    // Filtering comes after paging, so a page can hold fewer rows than `Limit`. An empty answer is
    // passed on as it is.
    return plans.pipe(map((part) => part && { ...part, items: part.items.filter((plan) => !this.isOfOther(plan)) }));
  }, 10);

  /**
   * Ionic calls this also on the way back from a plan, so its new state shows. The teams are asked
   * for again only while no answer has come.
   */
  ionViewWillEnter(): void {
    if (!this.teams.hasAnswer) this.teams.load();
    this.loadAfresh();
  }

  selectproblem({ value }: StateTab): void {
    this.status = value;
    this.loadAfresh();
  }

  /**
   * An empty text brings the search back to the region's name.
   */
  outs(text: string): void {
    this.typed = text;
    this.data.load();
  }

  /**
   * Keeps the tab and the typed text, unlike a change of tab, which clears the text.
   */
  chooseTeam(): void {
    const data = [ALL_TEAMS, ...this.teams.value.map(({ id, name }) => ({ key: id, value: name }))];
    openPicker(this.nav, 'OptionSelectPage', { title: '监督组', data, sel: this.teamId }).subscribe(
      ({ key, value }) => {
        this.teamId = String(key);
        // Drops the first character of the trimmed label. For the entry of all teams the rest is
        // never seen, as its empty key hides the line.
        this.teamName = value.trim().slice(1);
        this.data.load();
      },
    );
  }

  goProblem(item: ListedPlan): void {
    this.nav.push(() => import('./inspection-problem.component'), { item });
  }

  /** The station finds plans by words, which other engineerings have too. */
  private isOfOther({ projectId }: ListedPlan): boolean {
    // Looks one level down, at the direct children of the projects. With an empty `tree` there are
    // no stages and no plan is dropped.
    const stages = this.tree.flatMap(({ children }) => children ?? []);
    // A plan is dropped only if it surely belongs to another stage: with the enterprise "E" and
    // stages "1" and "2", the region "1" loses plans of "E2". It keeps "E1" and also "E9", which
    // matches no stage.
    return stages.some(
      ({ sourceId }) =>
        sourceId !== this.region.sourceId && projectId === settings.dailySupervisionEnterprise + sourceId,
    );
  }

  /**
   * Empties the box and the typed text together, so that what is shown and what is searched for
   * agree. The chosen team stays.
   */
  private loadAfresh(): void {
    // The search bar is a view child and is undefined until the view has been created.
    if (this.searchbar) this.searchbar.search = '';
    this.outs('');
  }
}
