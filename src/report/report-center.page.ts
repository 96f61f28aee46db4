/*
 * Lists reports and building charts as buttons. Both kinds come from tables that pair a name and
 * an icon with a function importing the page. A report button pushes its page straight onto the
 * root navigator. A chart button goes through openChart, which hands the page to openBuildingChart
 * along with the navigator, the api and the dialogs.
 */
import { Component, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { Api } from '@app/api/api';
import { Dialogs } from '@app/core/dialogs';
import { Navigator, type PageSource } from '@app/core/navigator';
import { PageHeader } from '@app/widgets/page-header.component';
import { openBuildingChart } from './open-building-chart';

interface Report {
  name: string;
  icon: string;
  /**
   * A function and not the page itself, so the page's code is imported on demand and stays out of
   * the code of this list. `any` lets pages with different fields share one table.
   */
  page: PageSource<any>;
  /**
   * The template passes these on for reports only. openChart takes just `page` from its entry, so
   * params on a chart would have no effect.
   */
  params?: object;
}

/**
 * The order of the entries is the order of the buttons, and the charts follow below all reports. A
 * further report needs no more than an entry here.
 */
const reports: Report[] = [
  {
    name: '工序验收报表',
    icon: 'qv-check-c',
    page: () => import('@app/acceptance/batch-lists/acceptance-batch-report.page'),
  },
  {
    name: '验收批列表',
    icon: 'qv-list',
    page: () => import('@app/acceptance/batch-lists/acceptance-batch-list.page'),
  },
  {
    name: '检查评分汇总表',
    icon: 'qv-evaluation-c',
    page: () => import('@app/safety/scoring/reports/security-monthly-inspection-report.page'),
  },
  {
    name: '标准化评价记录表',
    icon: 'qv-aqpj',
    page: () => import('@app/safety/evaluation/reports/safety-evaluation-report.page'),
  },
  {
    name: '标准化评价统计表',
    icon: 'qv-contrast',
    page: () => import('@app/safety/evaluation/reports/safety-evaluation-statistical.page'),
  },
  {
    name: '材料验收记录',
    icon: 'qv-material-c',
    page: () => import('@app/material/report/material-acceptance-record-report.page'),
  },
];

/** Charts of one building. */
const charts: Report[] = [
  { name: '楼栋进度图', icon: 'qv-building', page: () => import('@app/progress/mosaic/progress-mosaic-report.page') },
  { name: '工序进度图', icon: 'qv-building', page: () => import('@app/progress/mosaic/jx-mosaic-report.page') },
  { name: '验收进度图', icon: 'qv-contrast', page: () => import('@app/acceptance/charts/measure-progress-chart.page') },
  {
    name: '马赛克进度图',
    icon: 'qv-contrast',
    page: () => import('@app/acceptance/charts/mosaic-progress-chart.page'),
  },
];

/** The tab 报表. A report opens over the tabs. */
@Component({
  selector: 'report-center',
  imports: [IonContent, IonIcon, PageHeader],
  template: `
    <page-header title="报表" [hasBack]="false" />
    <ion-content>
      <div class="list">
        @for (report of reports; track report) {
          <button class="row arrow" (click)="nav.root.push(report.page, report.params)">
            <ion-icon [name]="report.icon" />
            <span class="text">{{ report.name }}</span>
          </button>
        }
        @for (chart of charts; track chart) {
          <button class="row arrow" (click)="openChart(chart)">
            <ion-icon [name]="chart.icon" />
            <span class="text">{{ chart.name }}</span>
          </button>
        }
      </div>
    </ion-content>
  `,
})
export default class ReportCenterPage {
  protected readonly nav = inject(Navigator);
  /**
   * A template reaches only members of its class, so the module's two tables are exposed as
   * fields.
   */
  protected readonly reports = reports;
  protected readonly charts = charts;
  private readonly api = inject(Api);
  private readonly dialogs = inject(Dialogs);

  protected openChart({ page }: Report): void {
    openBuildingChart(this.nav, this.api, this.dialogs, page);
  }
}
