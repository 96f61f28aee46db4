import { Component, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import dayjs from 'dayjs';
import { forkJoin, map } from 'rxjs';
import { Api } from '@app/api/api';
import { BatchType } from '@app/api/v2/checks/batch.model';
import type { EvaluationStatistics, EvaluationTaskRecord } from '@app/api/v2/safety/safety-evaluation.model';
import { PlanStatus } from '@app/api/v2/safety/special-check.model';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { DateField } from '@app/widgets/dates/date-field.component';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { PageHeader } from '@app/widgets/page-header.component';
import type { ReportColumn, ReportColumns } from '@app/widgets/report/report-columns';
import { ReportTable } from '@app/widgets/report/report-table.component';
import { StateTabs } from '@app/widgets/tabs/state-tabs.component';

const TYPE = BatchType.SafetyEvaluation;

/** Ranks the finished evaluations of a month: by supervision body, and all together. */
@Component({
  selector: 'safety-evaluation-statistical',
  imports: [DateField, IonButton, IonContent, LoadState, PageHeader, ReportTable, StateTabs],
  template: `
    <page-header title="标准化评价统计表" (back)="close()">
      @if (detail.isEmpty) {
        <ion-button aria-label="评价月份" (click)="month.open()">
          {{ year }}
        </ion-button>
      }
    </page-header>
    @if (detail.isEmpty) {
      <state-tabs [tabs]="tabs" [value]="do" (selected)="do = $event.value" />
    }
    <ion-content [scrollY]="false">
      @if (!detail.isEmpty) {
        <report-table [columns]="detailColumns" [rows]="detail.value" />
      } @else if (do) {
        <report-table [columns]="bodyColumns" [rows]="rankings.value?.bodies">
          <load-state [of]="rankings" [isEmpty]="!rankings.value?.bodies?.length" empty="该月暂无已结束的评价" />
          <load-state [of]="detail" [isEmpty]="false" />
        </report-table>
      } @else {
        <report-table [columns]="totalColumns" [rows]="rankings.value?.total">
          <load-state [of]="rankings" [isEmpty]="!rankings.value?.total?.length" empty="该月暂无已结束的评价" />
        </report-table>
      }
    </ion-content>
    <date-field
      #month
      label="评价月份"
      [value]="year"
      [isMonth]="true"
      [canClear]="false"
      [hasButton]="false"
      (valueChange)="sure($event!)"
    />
  `,
})
export default class SafetyEvaluationStatisticalPage implements OnInit {
  /** The month. */
  year = dayjs().format('YYYY-MM');
  /** The ranking of the bodies is shown. */
  do = true;

  private readonly api = inject(Api);
  private readonly nav = inject(Navigator);
  private body?: EvaluationStatistics;

  readonly rankings = loader(() =>
    forkJoin({
      bodies: this.api.safe.querySafetyEvaluationStatistics(Velmor.enterpriseId, TYPE, this.year),
      total: this.ranking(null, this.year),
    }),
  );
  /** One body's projects, of whatever month. */
  readonly detail = loader(() => this.ranking(this.body!.superviseQuarterId, null), []);

  readonly tabs = [
    { name: '分区排名', value: true },
    { name: '总排名', value: false },
  ];
  readonly bodyColumns: ReportColumns<EvaluationStatistics> = [
    { title: '排名', text: (row) => row.rowNo, width: 40 },
    { title: '监督机构', text: (row) => row.superviseQuarterName, width: 96, tap: (row) => this.showDetail(row) },
    { title: '工程数', text: (row) => row.num, width: 56 },
    { title: '最低分', text: (row) => row.minScore, width: 56 },
    { title: '最高分', text: (row) => row.maxScore, width: 56 },
    { title: '平均分', text: (row) => row.avgScore, width: 56 },
  ];
  readonly detailColumns = this.rankedColumns();
  readonly totalColumns = this.rankedColumns({
    title: '监督机构',
    text: (row) => row.superviseQuarterName,
    width: 120,
  });

  ngOnInit(): void {
    this.rankings.load();
  }

  sure(month: string): void {
    this.year = month;
    this.detail.clear();
    this.rankings.load();
  }

  showDetail(body: EvaluationStatistics): void {
    this.body = body;
    this.detail.load();
  }

  goRecord(data: EvaluationTaskRecord): void {
    this.nav.push(() => import('./safety-evaluation-record.page'), { data });
  }

  close(): void {
    if (this.detail.isEmpty) this.nav.close();
    else this.detail.clear();
  }

  private rankedColumns(...more: ReportColumn<EvaluationTaskRecord>[]): ReportColumns<EvaluationTaskRecord> {
    return [
      { title: '排名', text: (_, index) => index + 1, width: 44 },
      ...more,
      { title: '工程名称', text: (row) => row.engineeringName, width: 120, tap: (row) => this.goRecord(row) },
      { title: '总分', text: (row) => row.score, width: 60 },
    ];
  }

  private ranking(bodyId: string | number | null, month: string | null) {
    return this.api.safe
      .querySafetyEvaluation(
        Velmor.enterpriseId,
        TYPE,
        null,
        PlanStatus.Done,
        null,
        null,
        null,
        null,
        bodyId,
        month,
        true,
      )
      .pipe(map(({ items }) => items ?? []));
  }
}
