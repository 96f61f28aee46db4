/*
 * Shows the tests of one engineering in a paged table, split by tab and narrowed by state and
 * dates. Tab, state and dates are plain fields that the loader reads at the moment of each load,
 * so whatever changes one of them has to bring about `tests.load()` afterwards. The callbacks
 * given to the columns open the detail page that fits the kind of the row.
 */
import { Component, ViewChild, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { DocumentServers } from '@app/api/station/document-servers';
import type { ConcreteTest, MaterialTest } from '@app/api/v2/materials/witness.model';
import { Navigator } from '@app/core/navigator';
import { DateBar } from '@app/widgets/dates/date-bar.component';
import { allDates, lastDays } from '@app/widgets/dates/date-range';
import { ReportDates } from '@app/widgets/dates/report-dates';
import { StationLoadState } from '@app/widgets/loading/station-load-state.component';
import { PageHeader } from '@app/widgets/page-header.component';
import type { ChosenStage } from '@app/widgets/project/project-tree.page';
import { pagedReport } from '@app/widgets/report/paged-report';
import type { ReportColumns } from '@app/widgets/report/report-columns';
import { ReportPager } from '@app/widgets/report/report-pager.component';
import { ReportTable } from '@app/widgets/report/report-table.component';
import { StateTabs, type StateTab } from '@app/widgets/tabs/state-tabs.component';
import { concreteColumns, materialColumns } from './witness-columns';
import type { StateChoice } from './witness-inspection-filter.component';
import { WITNESS_PAGE_SIZE, type witnessLists } from './witness-lists';
import { WitnessStation } from './witness-station';

type Kind = keyof typeof witnessLists;
/**
 * Typed as both kinds at once, so that one table and one pager serve both tabs; which fields a row
 * really carries depends on the tab it was loaded for.
 */
type Test = MaterialTest & ConcreteTest;

/**
 * The same number goes to the date ranges, to `isNarrowed` and to `clear()`. If they differed, the
 * button 清除 would show at the wrong time.
 */
const ALL_DATES = 3;

/** The tests of one engineering's materials and concrete, as its supervision station has recorded them. */
@Component({
  selector: 'witness-inspection',
  imports: [IonButton, IonContent, IonIcon, DateBar, PageHeader, ReportPager, ReportTable, StateTabs, StationLoadState],
  template: `
    <page-header title="材料检测">
      @if (isNarrowed) {
        <ion-button (click)="clear()">清除</ion-button>
      }
      <ion-button aria-label="筛选" (click)="openFilter()"><ion-icon slot="icon-only" name="qv-filter" /></ion-button>
    </page-header>
    <state-tabs [tabs]="tabs" [value]="filter" (selected)="onstate($event.value)" />
    <date-bar [dates]="dates" (changed)="tests.load()" />
    <div class="sub-title">{{ region.allName ?? region.name }}{{ state ? ' · ' + state.name : '' }}</div>
    <ion-content [scrollY]="false">
      <report-table [columns]="columns[filter]" [rows]="tests.value">
        <station-load-state [server]="station.server" [of]="tests" empty="当前无记录" />
      </report-table>
    </ion-content>
    <report-pager [of]="tests" />
  `,
})
export default class WitnessInspectionComponent implements OnInit {
  /** The engineering, as the page 工程选择 hands it on. */
  region!: ChosenStage;

  /** The active tab. */
  filter: Kind = 'material';
  /** None for all states. */
  state?: StateChoice;
  /**
   * Made in `ngOnInit`, since it needs `region`, which has no value yet while the fields are
   * initialised.
   */
  station!: WitnessStation;

  @ViewChild(DateBar) private readonly dateBar!: DateBar;
  private readonly nav = inject(Navigator);
  private readonly servers = inject(DocumentServers);

  readonly tabs: StateTab<Kind>[] = [
    { name: '材料抽检', value: 'material' },
    { name: '混凝土试块', value: 'concrete' },
  ];
  readonly dates = new ReportDates([lastDays(1, 7), lastDays(2, 30), allDates(ALL_DATES)], ALL_DATES);
  /**
   * Runs anew for each load and therefore picks up the current tab, state and dates. Without a
   * state, `Status` is undefined.
   */
  readonly tests = pagedReport((Skip, Limit) => {
    const { startDate: FromDate, endDate: ToDate } = this.dates;
    return this.station.tests<Test>(this.filter, { Status: this.state?.id, FromDate, ToDate, Skip, Limit });
  }, WITNESS_PAGE_SIZE);
  readonly columns: Record<Kind, ReportColumns<Test>> = {
    material: materialColumns((item) =>
      this.nav.push(() => import('./supervise-witness-inspection-detail.component'), {
        item,
        engineeringItem: this.region,
      }),
    ),
    concrete: concreteColumns((item) =>
      this.nav.push(() => import('./witness-inspection-detail.component'), { item, engineeringItem: this.region }),
    ),
  };

  get isNarrowed(): boolean {
    return !!this.state || this.dates.dateType !== ALL_DATES;
  }

  ngOnInit(): void {
    this.station = new WitnessStation(this.servers, this.region);
    this.tests.load();
  }

  /** Shows the tests of the other kind. */
  onstate(kind: Kind): void {
    // Has to be set before the load, which picks the list by it. State and dates carry over to the
    // other tab.
    this.filter = kind;
    this.tests.load();
  }

  openFilter(): void {
    this.nav
      .push(() => import('./witness-inspection-filter.component'))
      .subscribe((state: StateChoice) => {
        // 全部 has the id null and is stored as no state at all. Otherwise the subtitle would name
        // it and 清除 would appear although nothing is narrowed.
        this.state = state.id ? state : undefined;
        this.tests.load();
      });
  }

  clear(): void {
    this.state = undefined;
    // Loading is left to the date bar, whose `changed` event is bound to `tests.load()`. The state
    // is dropped first, so that such a load no longer sends it.
    this.dateBar.selectTime(ALL_DATES);
  }
}
