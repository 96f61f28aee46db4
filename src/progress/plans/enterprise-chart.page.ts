/*
 * Shows one level of the enterprise tree and leads down by pushing the same page again for the
 * tapped enterprise. Chart arcs and list rows both go through open, which decides between a
 * further level and the calendar. Each pushed page has its own enterprise, summaries and loading
 * state.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { Api } from '@app/api/api';
import type { PlanSummary } from '@app/api/v2/progress/plan.model';
import { listOf } from '@app/core/local/transfer/download-table';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { ChartLegend } from '@app/widgets/chart/chart-legend.component';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { ClosingHeader } from '../project/closing-header.component';
import { PlanProgressChartComponent } from './plan-progress-chart.component';
import { ringLegend } from './plan-ring';

/** How the projects below an enterprise keep to their plans. */
@Component({
  selector: 'enterprise-chart',
  imports: [ChartLegend, ClosingHeader, IonButton, IonContent, LoadState, PlanProgressChartComponent],
  template: `
    <closing-header [title]="enterpriseName || '计划进度'">
      <ion-button (click)="goCalendar()">日历</ion-button>
    </closing-header>
    <ion-content>
      @if (!summaries.isEmpty) {
        <chart-legend [entries]="legend" />
        <plan-progress-chart [list]="summaries.value" (chosen)="open($event)" />
      }
      <div class="list">
        @for (one of summaries.value; track one.enterpriseId) {
          <button class="row arrow" (click)="open(one)">
            <span class="text">
              {{ one.enterpriseName }}
              <small>项目{{ one.projects }}个，正常{{ one.normalNumber }}个，异常{{ one.notNormalNumber }}个</small>
            </span>
          </button>
        }
      </div>
      <load-state [of]="summaries" />
    </ion-content>
  `,
})
export default class EnterpriseChartPage implements OnInit {
  /**
   * The first page starts from the current enterprise; pages pushed by open get theirs as a
   * parameter.
   */
  enterprise = Velmor.enterpriseId;
  enterpriseName?: string;

  readonly legend = ringLegend;

  private readonly api = inject(Api);
  private readonly nav = inject(Navigator);

  /**
   * Reads enterprise when it runs, so a value set after construction still counts.
   */
  readonly summaries = loader(() => listOf(this.api.reports.panelProjectPlanSummary(this.enterprise)), []);

  ngOnInit(): void {
    // Loading waits for init because field initialisers and the constructor run before a pushed
    // page has its parameters.
    this.summaries.load();
  }

  /** An enterprise with none below it has its own arc alone, which leads on to its plans. */
  open({ enterpriseId: enterprise, enterpriseName }: PlanSummary): void {
    // On the page of A, tapping B opens a page for B. If B's summary then holds only B itself,
    // tapping it opens the calendar; without this test the page would push itself again and again.
    if (enterprise === this.enterprise) this.goCalendar();
    else this.nav.push(EnterpriseChartPage, { enterprise, enterpriseName });
  }

  goCalendar(): void {
    // Passes on the enterprise of this level, not the one the user started from.
    this.nav.push(() => import('./plan-calendar.page'), { enterprise: this.enterprise });
  }
}
