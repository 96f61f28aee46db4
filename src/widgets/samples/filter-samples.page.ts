/*
 * Lists report filters of two kinds and shows under each the answer it gave. Pages are opened
 * through the navigator, while panels are part of this template and `openPanel` tells which
 * overlay is open. Both kinds end in `show`, which keeps the raw answer and a shortened text under
 * the filter's name. The raw answer is handed to the page's `open` the next time. Since pages and
 * panels share these records, a name must not occur twice across the two lists.
 */
import { Component, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import type { Observable } from 'rxjs';
import { BatchType } from '@app/api/v2/checks/batch.model';
import { Navigator } from '@app/core/navigator';
import { PageHeader } from '../page-header.component';
import { FilterOverlay } from '../report-filter/filter-overlay.component';
import { TargetRegionSelectComponent } from '../report-filter/target-region-select.component';

const batchType = BatchType.ProcedureAcceptance;
/**
 * Ids count from 1, so none of them is 0.
 */
const libraries = ['垂直度', '平整度', '阴阳角方正'].map((name, index) => ({ id: index + 1, name }));
/**
 * Used as the list of keys for `JSON.stringify`, which applies it at every depth: `{ val: 1, id: 2
 * }` becomes `{"val":1}`. Properties not named here aren't visited, so a reference back to a
 * parent under another name can't make it throw. The split takes any run of whitespace because the
 * text spans two lines.
 */
const SHOWN_FIELDS =
  `region targets member types filterDate startDate endDate oneself batchType roleType xm dw jcsj ysjg
  status structure lower upper fd td dateType type val name`.split(/\s+/);

/** The filters of the reports, each opened with what it answered the last time. */
@Component({
  selector: 'filter-samples',
  imports: [IonContent, FilterOverlay, PageHeader, TargetRegionSelectComponent],
  template: `
    <page-header title="报表筛选" />
    <ion-content>
      <div class="list">
        @for (page of pages; track page.name) {
          <button class="row arrow" (click)="open(page)">
            <span class="text">
              {{ page.name }}
              <small>{{ texts[page.name] }}</small>
            </span>
          </button>
        }
        @for (panel of panels; track panel.name) {
          <button class="row" (click)="openPanel = panel.name">
            <span class="text">
              {{ panel.name }}
              <small>{{ texts[panel.name] }}</small>
            </span>
          </button>
        }
      </div>
      @for (panel of panels; track panel.name) {
        <filter-overlay [open]="openPanel === panel.name" (dismiss)="filter.selectCancel()">
          <sort-popover #filter [variant]="panel.variant" (selectComplelted)="show(panel.name, $event)" />
        </filter-overlay>
      }
    </ion-content>
  `,
})
export default class FilterSamplesPage {
  private readonly nav = inject(Navigator);

  /**
   * `last` is the raw answer kept under the same name, or undefined before the first one. It is
   * `any` because each page has its own shape of answer.
   */
  readonly pages: { name: string; open: (last: any) => Observable<unknown> }[] = [
    {
      name: '日期',
      // The import sits inside the function, so the page's code is requested on a tap and not with
      // this page.
      open: (filterData) => this.nav.modal(() => import('../filter-pages/date-range-filter.page'), { filterData }),
    },
    {
      name: '质量报表',
      open: () => this.nav.modal(() => import('../filter-pages/report-time-range.page'), { batchType }),
    },
    {
      name: '工序验收',
      open: (filterData) =>
        this.nav.modal(() => import('../filter-pages/report-days-filter.page'), { batchType, filterData }),
    },
    {
      name: '问题统计',
      open: () => this.nav.modal(() => import('../filter-pages/problem-filter.page'), { batchType }),
    },
    {
      name: '日常巡检',
      open: () => this.nav.modal(() => import('../filter-pages/target-role-filter.page'), { batchType }),
    },
    {
      name: '图纸上的结果',
      open: (filterData) => this.nav.modal(() => import('../filter-pages/filter.page'), { filterData, libraries }),
    },
    {
      name: '安全评价',
      // Pages opened by `push` get their last answer as `selecteds`, whereas the modal ones that
      // take it call it `filterData`.
      open: (selecteds) => this.nav.push(() => import('../filter-pages/report-status-filter.page'), { selecteds }),
    },
    {
      name: '班前教育',
      open: (selecteds) => this.nav.push(() => import('../filter-pages/report-time-filter.page'), { selecteds }),
    },
    {
      name: '月度评分',
      open: (selecteds) => this.nav.push(() => import('../filter-pages/project-month-filter.page'), { selecteds }),
    },
    {
      name: '六个百分百',
      open: (selecteds) => this.nav.push(() => import('../filter-pages/closed-state-filter.page'), { selecteds }),
    },
  ];
  /**
   * `as const` keeps each `variant` as a literal type, so the template can check it against the
   * input of the popover.
   */
  readonly panels = [
    { name: '验收记录', variant: 'AcceptanceRecordFilterComponent' },
    { name: '优秀做法', variant: 'MeasureReportFilterPage' },
    { name: '问题分类', variant: 'ProblemStatisticsFilterPage' },
    { name: '问题销项', variant: 'ProblemOffReportFilterComponent' },
  ] as const;
  /**
   * Holds one name, so at most one panel is open; undefined closes them all.
   */
  openPanel?: string;
  readonly texts: Record<string, string> = {};

  /**
   * Kept beside `texts` because the text has lost the fields outside `SHOWN_FIELDS` and couldn't
   * be handed back to a filter.
   */
  private readonly answers: Record<string, unknown> = {};

  /**
   * `open` is called apart from its entry. That works because the entries are arrow functions,
   * whose `this` is the page.
   */
  open({ name, open }: (typeof this.pages)[number]): void {
    open(this.answers[name]).subscribe((answer) => this.show(name, answer));
  }

  /**
   * The panel closes first, whatever the answer. An empty answer then leaves the earlier one and
   * its text as they were.
   */
  show(name: string, answer: unknown): void {
    this.openPanel = undefined;
    if (!answer) return;
    this.answers[name] = answer;
    this.texts[name] = JSON.stringify(answer, SHOWN_FIELDS);
  }
}
