/*
 * Shows problem counts and closing rates as a folding tree for a chosen period. The fields type,
 * regionId, ligraryId and dates hold the filter in force, and the request behind list is built
 * from them. That is why filter and clear first change these fields and only then load. goDetail
 * opens the points of one unit under the same filter.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { map } from 'rxjs';
import { Api } from '@app/api/api';
import { BatchType } from '@app/api/v2/checks/batch.model';
import type { ProblemStatisticsRow } from '@app/api/v2/reports/problem-report.model';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { percentText } from '@app/measure/checks/party-fields';
import { DateBar } from '@app/widgets/dates/date-bar.component';
import { lastDays } from '@app/widgets/dates/date-range';
import { ReportDates } from '@app/widgets/dates/report-dates';
import type { ProblemFilterResult } from '@app/widgets/filter-pages/problem-filter.page';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { PageHeader } from '@app/widgets/page-header.component';
import { deepestIds } from '@app/widgets/report-filter/selection-path';
import type { ReportColumns } from '@app/widgets/report/report-columns';
import { FoldingTable } from '../folding/folding-table.component';
import { businessName } from '../lists/list-columns';
import { countColumns } from './count-columns';
import { problemTree, type ProblemStatisticsNode } from './problem-tree';

function allProblemSources(): number {
  const sources: { value: number }[] = Velmor.config.get('All_PROBLEMS_TYPE_MAPPING') ?? [];
  // Adds the configured values into one number: 1 and 4 give 5. Number keeps a value that arrives
  // as text from being joined to the sum as a string. A missing or empty list gives 0 and a value
  // that is no number gives NaN; `||` replaces both by the measurement business.
  return sources.reduce((sum, { value }) => sum + Number(value), 0) || BatchType.Measurement;
}

/** How far the problems are closed, by company, project and unit. */
@Component({
  selector: 'problem-report',
  imports: [IonButton, IonContent, IonIcon, DateBar, FoldingTable, LoadState, PageHeader],
  template: `
    <page-header title="问题关闭统计表">
      @if (filterData) {
        <ion-button aria-label="清除筛选" (click)="clear()">清除</ion-button>
      }
      <ion-button aria-label="筛选" (click)="presentPopover()">
        <ion-icon slot="icon-only" name="qv-filter" />
      </ion-button>
    </page-header>
    <date-bar [dates]="dates" [endsToday]="true" (changed)="list.load()" />
    <ion-content [scrollY]="false">
      <folding-table [columns]="columns" [rows]="list.value" [cascades]="true" [nameWidth]="156">
        <load-state [of]="list" />
      </folding-table>
    </ion-content>
  `,
})
export default class ProblemReportPage implements OnInit {
  private readonly api = inject(Api);
  private readonly nav = inject(Navigator);

  type = allProblemSources();
  regionId?: string;
  ligraryId?: string;
  /** What the modal has asked for, while that is in force. */
  filterData?: ProblemFilterResult;

  readonly dates = new ReportDates([lastDays(1, 7), lastDays(2, 30), lastDays(3, 90)]);
  readonly list = loader(() => {
    // Read inside the callback and not once at construction, so a request carries the period in
    // force when it is made.
    const { startDate, endDate } = this.dates;
    return this.api.reports
      .problemOffStatistics(Velmor.enterpriseId, this.type, this.regionId, this.ligraryId, startDate, endDate)
      .pipe(map((answer) => problemTree(answer?.items ?? [])));
  }, []);
  /**
   * Only the lines of units carry `unit`. The third function given to countColumns tells them from
   * companies and projects, and the `!` before goDetail relies on that: a sum over several units
   * has no single row to open.
   */
  readonly columns: ReportColumns<ProblemStatisticsNode> = [
    ...countColumns<ProblemStatisticsNode>(
      (line) => line.counts,
      (line, kind) => this.goDetail(line.unit!, kind),
      (line) => !!line.unit,
    ),
    { title: '关闭率', text: (line) => percentText(line.closeRate) || '-', width: 72 },
    { title: '问题来源', text: ({ unit }) => unit && businessName(unit.batchType), width: 96 },
  ];

  ngOnInit(): void {
    this.list.load();
  }

  /** The modal opens with all that is in force, so its answer is the whole filter. */
  presentPopover(): void {
    // The spread comes first so that the dates in force win over the filterDate of the last
    // answer, which the date bar may have outdated.
    const filterData: ProblemFilterResult = { ...this.filterData, filterDate: this.dates };
    this.nav
      .modal(() => import('@app/widgets/filter-pages/problem-filter.page'), { batchType: this.type, filterData })
      .subscribe((result) => this.filter(result));
  }

  filter(result: ProblemFilterResult): void {
    const { region, targets, filterDate, batchType } = result;
    this.filterData = result;
    // Region and target are overwritten with every answer, so a limit taken back in the modal does
    // not linger from the time before.
    this.regionId = deepestIds(region);
    this.ligraryId = deepestIds(targets);
    // `||` treats 0 like no choice: both stand for all problem sources.
    this.type = batchType || allProblemSources();
    // Without dates in the answer the period in force stays, unlike the other fields, which are
    // replaced in any case.
    if (filterDate) this.dates.set(filterDate);
    this.list.load();
  }

  clear(): void {
    // An undefined filterData also takes the clear button out of the header.
    this.filterData = this.regionId = this.ligraryId = undefined;
    this.type = allProblemSources();
    this.dates.reset();
    this.list.load();
  }

  goDetail(unit: ProblemStatisticsRow, kind: number): void {
    // `id` stands after the spread so that the unit's id replaces any id of the row itself.
    // Businesses, region, target and period go along, so that the points match the count they were
    // opened from.
    this.nav.push(() => import('../point-records/point-records.page'), {
      item: { ...unit, id: unit.accountabilityUnitId },
      batchType: this.type,
      type: kind,
      region: this.regionId,
      target: this.ligraryId,
      projectId: unit.projectId,
      fromDate: this.dates.startDate,
      toDate: this.dates.endDate,
    });
  }
}
