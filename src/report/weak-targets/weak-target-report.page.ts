/*
 * Shows the weakest targets as a paged table that can be sorted and filtered. `answer` asks the
 * server by business and place, and its rows land in `data`. `shown` then cuts a page out of
 * `data` by the present range and order, so sorting needs no request. Whatever changes `data`,
 * `range` or `order` must be followed by `shown.load()`, directly or through `show` or `initData`.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { of, tap } from 'rxjs';
import { Api } from '@app/api/api';
import type { WeakTarget } from '@app/api/v2/reports/quality-report.model';
import { Velmor } from '@app/core/velmor';
import { percentText } from '@app/measure/checks/party-fields';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { PageHeader } from '@app/widgets/page-header.component';
import { FilterOverlay } from '@app/widgets/report-filter/filter-overlay.component';
import type { RateRange } from '@app/widgets/report-filter/rate-range-fields.component';
import { deepestIds } from '@app/widgets/report-filter/selection-path';
import {
  TargetRegionSelectComponent,
  type PanelResult,
} from '@app/widgets/report-filter/target-region-select.component';
import { pagedReport } from '@app/widgets/report/paged-report';
import type { ReportColumns } from '@app/widgets/report/report-columns';
import { ReportPager } from '@app/widgets/report/report-pager.component';
import { ReportTable } from '@app/widgets/report/report-table.component';
import { businessName, rateColumn } from '../lists/list-columns';

/** How many of the weakest targets are asked for. */
const LIMIT = 100;

type Order = (one: WeakTarget, other: WeakTarget) => number;
const mostBurstFirst: Order = (one, other) => other.popPointRate - one.popPointRate;
/**
 * The lowest pass rate comes first: 0.6 before 0.8.
 */
const leastPassedFirst: Order = (one, other) => one.qualifiedRate - other.qualifiedRate;

/** The targets that are met worst. The server narrows them by place and business; range and order are the page's. */
@Component({
  selector: 'weak-target-report',
  imports: [
    IonButton,
    IonContent,
    IonIcon,
    FilterOverlay,
    LoadState,
    PageHeader,
    ReportPager,
    ReportTable,
    TargetRegionSelectComponent,
  ],
  template: `
    <page-header title="弱项指标报表">
      @if (isClear) {
        <ion-button aria-label="清除筛选" (click)="panel.clear(); clear()">清除</ion-button>
      }
      <ion-button aria-label="筛选" (click)="display = true"><ion-icon slot="icon-only" name="qv-filter" /></ion-button>
    </page-header>
    @if (!display) {
      <div class="nav-tabs">
        @for (choice of orders; track choice.name) {
          <button [class.active]="order === choice.order" (click)="sort(choice.order)">{{ choice.name }}</button>
        }
      </div>
    }
    <ion-content [scrollY]="false">
      <report-table [columns]="columns" [rows]="shown.value" [frozen]="0" [shade]="shade">
        <load-state [of]="answer" [isEmpty]="shown.isEmpty" />
      </report-table>
      <filter-overlay [open]="display" (dismiss)="panel.selectCancel()">
        <sort-popover #panel variant="WeakTargetFilterComponent" (selectComplelted)="filter($event)" />
      </filter-overlay>
    </ion-content>
    <report-pager [of]="shown" />
  `,
})
export default class WeakTargetReportComponent implements OnInit {
  private readonly api = inject(Api);

  batchType?: number;
  regionId?: string;
  range: RateRange = {};
  /**
   * Unset until a tab is tapped; until then the rows keep the order in which the server sent them.
   */
  order?: Order;
  display = false;
  private data: WeakTarget[] = [];

  /**
   * Business and place are read anew at each load, so they must be set before `answer.load()`. An
   * answer without items empties the table.
   */
  readonly answer = loader(() =>
    this.api.reports
      .batchWeakSpotTarget(Velmor.enterpriseId, this.batchType, this.regionId, null, null, 0, LIMIT)
      .pipe(tap((answer) => this.show(answer?.items ?? []))),
  );
  readonly shown = pagedReport((skip, limit) => {
    // `filter` makes a new array, so the sort in place below leaves `data` as it came.
    const rows = this.data.filter((row) => this.isInRange(row));
    if (this.order) rows.sort(this.order);
    // The total counts the rows within the range, not those loaded, so that the pager offers no
    // pages beyond the matches.
    return of({ items: rows.slice(skip, skip + limit), total: rows.length });
  });

  readonly orders = [
    { name: '爆点率从高到低', order: mostBurstFirst },
    { name: '合格率从低到高', order: leastPassedFirst },
  ];
  readonly columns: ReportColumns<WeakTarget> = [
    { title: '指标', text: (row) => row.targetName, width: 126 },
    { title: '爆点率', text: (row) => percentText(row.popPointRate), width: 68 },
    rateColumn((row) => row.qualifiedRate),
    { title: '问题来源', text: (row) => businessName(row.batchType), width: 96 },
  ];
  /**
   * The index is that within the page on show, so the stripes begin anew on every page: rows 0 and
   * 2 stay plain, 1 and 3 are light.
   */
  protected readonly shade = (row: WeakTarget) => (this.shown.value.indexOf(row) % 2 ? 'light' : undefined);

  /** A filter is in force, and can be cleared. */
  get isClear(): boolean {
    const { minPercent, maxPercent } = this.range;
    // A bound of 0 counts as none here, just as in `isInRange`.
    return !!(this.regionId || this.batchType || minPercent || maxPercent);
  }

  ngOnInit(): void {
    this.initData();
  }

  initData(): void {
    // Empties the table first, so that rows of the former filter do not stand there while the new
    // ones load.
    this.show([]);
    this.answer.load();
  }

  sort(order: Order): void {
    this.order = order;
    this.shown.load();
  }

  /**
   * Called without a result when the panel is left without a choice: the overlay closes and the
   * filter stays as it was.
   */
  filter(result?: PanelResult): void {
    this.display = false;
    if (!result) return;
    const { types, minPercent, maxPercent } = result;
    const regionId = deepestIds(result.region);
    // Must be read before `batchType` is overwritten. When the last business is unticked the new
    // `types` are empty, and only this tells that the loaded rows are still narrowed to the old
    // one.
    const hadTypes = !!this.batchType;
    // A result without a place keeps the one chosen before; `clear` is what drops it. Business and
    // range, in contrast, are replaced by each result, even by empty values.
    this.regionId = regionId || this.regionId;
    this.batchType = types ?? undefined;
    this.range = { minPercent, maxPercent };
    // Taking away only the range needs no request, since `data` still holds the rows outside it. A
    // result with a place, a business or a bound loads again.
    if (regionId || types || hadTypes || minPercent || maxPercent) this.initData();
    else this.shown.load();
  }

  /**
   * Resets the page's own fields only; the button in the template clears the panel first, so that
   * both agree. The order stays.
   */
  clear(): void {
    this.regionId = this.batchType = undefined;
    this.range = {};
    this.initData();
  }

  private show(rows: WeakTarget[]): void {
    // Has to come before the load, because `shown` reads `data` when it runs.
    this.data = rows;
    this.shown.load();
  }

  private isInRange({ qualifiedRate }: WeakTarget): boolean {
    const { minPercent, maxPercent } = this.range;
    // Rates are fractions and bounds are percentages, both ends included; a bound of 0 or null is
    // open. The bound is divided rather than the rate multiplied: 57 / 100 equals 0.57 exactly,
    // while 0.57 * 100 gives 56.99999999999999 and would fall below a minimum of 57.
    return (!minPercent || qualifiedRate >= minPercent / 100) && (!maxPercent || qualifiedRate <= maxPercent / 100);
  }
}
