/*
 * Shows the uploaded talks in a paged table, narrowed by a date bar and by a filter page. Both
 * meet in `request`, which reads the current dates and the last filter result for each page, so a
 * change to either has to be followed by a load. The two compete for the dates: a period from the
 * filter overrides the bar, and an edit in the bar drops that period again.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { Api } from '@app/api/api';
import type { MorningMeetingRecord } from '@app/api/v2/safety/safety-patrol.model';
import { Navigator } from '@app/core/navigator';
import { toast } from '@app/core/toast';
import { Velmor } from '@app/core/velmor';
import { DateBar } from '@app/widgets/dates/date-bar.component';
import { dayOf, lastDays, type DateRange } from '@app/widgets/dates/date-range';
import { ReportDates } from '@app/widgets/dates/report-dates';
import { textTail } from '@app/widgets/display/text-tail';
import type { TimeFilterResult } from '@app/widgets/filter-pages/report-time-filter.page';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { PageHeader } from '@app/widgets/page-header.component';
import { pagedReport } from '@app/widgets/report/paged-report';
import type { ReportColumns } from '@app/widgets/report/report-columns';
import { ReportPager } from '@app/widgets/report/report-pager.component';
import { ReportTable } from '@app/widgets/report/report-table.component';

const PAGE_SIZE = 30;
const NAME_WIDTH = 22;
/** What the filter offers as 时间. With 全部 the dates of the bar count. */
const DAYS: Record<string, number | undefined> = { '002': 3, '003': 7, '004': 30 };

/**
 * The dots come on top of the width and only where something is cut: a name of 23 characters gets
 * them, one of 22 does not.
 */
const nameEnd = (name: string) => (name.length > NAME_WIDTH ? '...' : '') + textTail(name, NAME_WIDTH);
/**
 * Joins the ids with commas, such as `a,b`. No choice gives undefined, while an empty choice gives
 * an empty string.
 */
const idsOf = (chosen?: TimeFilterResult['xm']) => chosen?.map(({ id }) => id).join();

/** The talks before a shift that were uploaded. */
@Component({
  selector: 'safe-morning-record',
  imports: [DateBar, IonButton, IonContent, IonIcon, LoadState, PageHeader, ReportPager, ReportTable],
  template: `
    <page-header title="班前教育记录表">
      <ion-button aria-label="筛选" (click)="filter()"><ion-icon slot="icon-only" name="qv-filter" /></ion-button>
    </page-header>
    <date-bar [dates]="dates" [endsToday]="true" [accepts]="hasStart" (changed)="datesChanged()" />
    <ion-content [scrollY]="false">
      <report-table [columns]="columns" [rows]="report.value" [frozen]="1"><load-state [of]="report" /></report-table>
    </ion-content>
    <report-pager [of]="report" />
  `,
})
export default class SafeMorningRecordPage implements OnInit {
  readonly dates = new ReportDates([lastDays(1, 7), lastDays(2, 30), lastDays(3, 90)]);
  /**
   * The arrow puts the call off until a load, so `request` may use fields that are initialized
   * further down.
   */
  readonly report = pagedReport((skip, limit) => this.request(skip, limit), PAGE_SIZE);
  readonly columns: ReportColumns<MorningMeetingRecord> = [
    {
      title: '项目/工程',
      text: (row) => nameEnd(row.regionName ?? ''),
      fullText: (row) => row.regionName,
      width: 116,
      tap: (row) => this.goto(row),
    },
    { title: '教育主题', text: (row) => row.name, width: 160, isLeftAligned: true },
    { title: '日期', text: (row) => dayOf(row.morningMeetingDate), width: 108 },
    { title: '主讲人', text: (row) => row.speaker },
    { title: '上传时间', text: (row) => dayOf(row.creationTime), width: 108 },
  ];

  private readonly api = inject(Api);
  private readonly nav = inject(Navigator);
  /**
   * The last answer of the filter page, handed back to it when it opens again. Undefined until
   * there is one.
   */
  private selecteds?: Partial<TimeFilterResult>;
  /**
   * The range last set in the bar, kept while a period of the filter overrides it. The initializer
   * reads `dates` through the getter, so this field must stay below that one.
   */
  private ownRange: DateRange = this.range;

  ngOnInit(): void {
    this.report.load();
  }

  readonly hasStart = ({ startDate }: DateRange): boolean => {
    if (!startDate) toast('请输入开始时间');
    return !!startDate;
  };

  filter(): void {
    this.nav
      .push(() => import('@app/widgets/filter-pages/report-time-filter.page'), { selecteds: this.selecteds })
      .subscribe((result: TimeFilterResult) => {
        this.selecteds = result;
        // The id '003' gives 7 and so the last seven days. An id that is not in the table gives
        // undefined, and the next line then brings back the range of the bar.
        const days = DAYS[result.jcsj.id];
        this.dates.set(days ? lastDays(0, days).range() : this.ownRange);
        this.report.load();
      });
  }

  /** They replace those of the filter, which offers 全部 the next time. */
  datesChanged(): void {
    this.ownRange = this.range;
    // Clears only the period; the rest of the filter stays in force. Before the first filter this
    // spreads undefined, which adds nothing.
    this.selecteds = { ...this.selecteds, jcsj: undefined };
    this.report.load();
  }

  goto({ id }: MorningMeetingRecord): void {
    this.nav.push(() => import('./meeting-detail.page'), { resultId: id });
  }

  /**
   * Builds a new object from the two current values, so that a kept range does not change when
   * `dates` is set anew.
   */
  private get range(): DateRange {
    const { startDate, endDate } = this.dates;
    return { startDate, endDate };
  }

  private request(skip: number, limit: number) {
    // Before the first filter nothing is selected, and both id lists go out as undefined.
    const { xm, dw } = this.selecteds ?? {};
    const { startDate, endDate } = this.dates;
    return this.api.safe.meetingQuery(Velmor.enterpriseId, idsOf(xm), idsOf(dw), null, startDate, endDate, skip, limit);
  }
}
