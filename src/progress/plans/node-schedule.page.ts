/*
 * Draws the tasks of one plan period as rows under a shared month header, with up to two bars in a
 * row. ngOnInit starts the loader, which fetches the period's plans, joins their tasks into one
 * list and hands it to chartOf. The scale and the rows come back as one value, so header and bars
 * are measured alike. A tap on a row gives its task to the popup, which takes its labels and
 * colours from this page. navData has to be set before ngOnInit, since the request reads its id.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { map } from 'rxjs';
import { Api } from '@app/api/api';
import type { PlanTask } from '@app/api/v2/progress/plan.model';
import { Navigator } from '@app/core/navigator';
import { darkened } from '@app/theme/contrast';
import { ChartLegend } from '@app/widgets/chart/chart-legend.component';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { PageHeader } from '@app/widgets/page-header.component';
import { MonthHeader } from './month-header.component';
import { MonthScale } from './month-scale';
import { plansOf, provenStanding, standingOf } from './plan-tasks';
import { TaskPopup } from './task-popup.component';

const PLANNED = '#ccc';
/**
 * The neither colour reaches the bar of actual dates and the popup's badge, but not the name,
 * which keeps its inherited colour in that case.
 */
const colors = { onSchedule: '#018bf2', lagging: '#ff9e00', neither: '#7b8794' };

function chartOf(tasks: PlanTask[]) {
  // The scale needs the whole list before the first bar is measured; only then do equal dates in
  // different rows get the same left edge.
  const scale = new MonthScale(tasks);
  const nodes = tasks.map((task) => {
    // The name takes the on-schedule colour only with an actual start or an audit, while the bar
    // goes by standingOf alone.
    const named = provenStanding(task, 'actualStartTime');
    // A bar that the scale does not yield is dropped by the flatMap, so the template never meets
    // an undefined one. The planned bar starts at 10 and is 12 high, so the actual bar at 22 rests
    // exactly on its upper edge; a change of height in the styles has to move the 22 as well.
    return {
      task,
      nameColor: named === 'neither' ? undefined : darkened(colors[named]),
      bars: [
        { bar: scale.planned(task), color: PLANNED, bottom: 10 },
        { bar: scale.actual(task), color: colors[standingOf(task)], bottom: 22 },
      ].flatMap(({ bar, ...look }) => (bar ? [{ ...bar, ...look }] : [])),
    };
  });
  return { scale, nodes };
}

/** The nodes of a plan period over the months: what was planned, and above it what happened. */
@Component({
  selector: 'node-schedule-component-page',
  imports: [ChartLegend, IonButton, IonContent, IonIcon, LoadState, MonthHeader, PageHeader, TaskPopup],
  template: `
    <page-header [title]="navData.name">
      <ion-button aria-label="楼栋进度" (click)="goProgress()">
        <ion-icon slot="icon-only" name="qv-building" />
      </ion-button>
    </page-header>
    <chart-legend [entries]="legend" />
    <ion-content [scrollY]="false">
      @if (chart.value?.nodes?.length) {
        @let scale = chart.value!.scale;
        <div class="schedule">
          <div class="line head">
            <b class="names">节点</b>
            <month-header [scale]="scale" />
          </div>
          @for (node of chart.value!.nodes; track $index) {
            <button class="line" [class.tinted]="$even" (click)="popup.popDate($event, node.task)">
              <span class="names">
                <span class="name" [style.color]="node.nameColor">{{ node.task.name }}</span>
              </span>
              <span class="bars" [style.width.px]="scale.width">
                @for (bar of node.bars; track $index) {
                  <i
                    [style.left.px]="bar.left"
                    [style.width.px]="bar.width"
                    [style.bottom.px]="bar.bottom"
                    [style.background]="bar.color"
                  ></i>
                }
              </span>
            </button>
          }
        </div>
      } @else {
        <load-state [of]="chart" [isEmpty]="true" />
      }
    </ion-content>
    <task-popup #popup [labels]="labels" [colors]="colors" />
  `,
  styleUrl: './schedule.css',
  styles: `
    .line {
      align-items: stretch;
      min-height: 44px;
      text-align: start;
    }
    .line.tinted {
      background: #f2f6fa;
    }
    .names {
      width: 150px;
      padding-inline: 12px 4px;
    }
    .name {
      -webkit-line-clamp: 2;
    }
    i {
      position: absolute;
      height: 12px;
      border-radius: 6px;
    }
  `,
})
export default class NodeScheduleComponentPage implements OnInit {
  /** The period, which is a stage of a project. */
  navData!: { id: string; name: string };

  readonly colors = colors;
  readonly labels = ['计划开始时间：', '计划完成时间：', '实际开始时间：', '实际完成时间：'];
  readonly legend = [
    { label: '计划', color: PLANNED },
    { label: '正常', color: colors.onSchedule },
    { label: '滞后', color: colors.lagging },
  ];

  private readonly api = inject(Api);
  private readonly nav = inject(Navigator);

  /**
   * The id is read inside the callback because navData has no value yet while the fields are
   * initialised.
   */
  readonly chart = loader(() =>
    plansOf(this.api, { periodId: this.navData.id }).pipe(map((plans) => chartOf(plans.flatMap(({ tasks }) => tasks)))),
  );

  ngOnInit(): void {
    this.chart.load();
  }

  goProgress(): void {
    const { id, name } = this.navData;
    // The building page receives the period as its region, with the same id under both keys.
    this.nav.push(() => import('../buildings/building.component'), { region: { id, regionId: id, name } });
  }
}
