/*
 * Lets the user pick a sub-item and then shows the floors of one region coloured by their
 * acceptance status. Entering the page loads the sub-items, and choosing one stores it, hides the
 * list and loads the chart. The chart's request reads the chosen sub-item, so it must not run
 * before there is one. The list lies over the chart and can be opened again from the title.
 */
import { Component, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { forkJoin, map, type Observable } from 'rxjs';
import { Api } from '@app/api/api';
import { BatchType } from '@app/api/v2/checks/batch.model';
import { IN_USE, type LibraryCategory } from '@app/api/v2/checks/library.model';
import type { Region } from '@app/api/v2/organisation/region.model';
import { Velmor } from '@app/core/velmor';
import { ChartLegend } from '@app/widgets/chart/chart-legend.component';
import { ChartView } from '@app/widgets/chart/chart-view.component';
import { EmptyState } from '@app/widgets/loading/empty-state.component';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { PageHeader } from '@app/widgets/page-header.component';
import { TitleChoice } from '@app/widgets/title-choice.component';
import { heatMap, heatMapOption } from './acceptance-heat-map';

/** Buildings, basements and outdoor works, with their floors and parts. */
const CHARTED_REGIONS = 9804;

/** How far each floor of a stage has passed the safety acceptance of one sub-item. */
@Component({
  selector: 'safety-acceptance-chart',
  imports: [ChartLegend, ChartView, EmptyState, IonContent, LoadState, PageHeader, TitleChoice],
  template: `
    <page-header>
      <button titleContent titleChoice [attr.aria-expanded]="!isDrop" (click)="drop()">
        {{ target?.name ?? '请选择分项' }}
      </button>
    </page-header>
    <ion-content class="plain" [scrollY]="false">
      <div class="column">
        <div class="sub-title">{{ region.fullName || region.name }}</div>
        @if (chart.value; as shown) {
          <chart-legend [entries]="shown.legend" />
          <chart-view [option]="shown.option" />
        } @else if (!target && isDrop) {
          <empty-state text="请先选择分项" />
        }
        <load-state [of]="chart" />
        @if (!isDrop) {
          <div class="list items">
            @for (item of secItem.value; track item.id) {
              <button class="row" [class.selected]="item.id === target?.id" (click)="activeTarget(item)">
                <span class="text">{{ item.name }}</span>
              </button>
            }
            <load-state [of]="secItem" empty="暂无分项" />
          </div>
        }
      </div>
    </ion-content>
  `,
  styleUrl: '../drawing/drawing-column.css',
  styles: `
    chart-view {
      flex: 1 1 0;
      min-height: 0;
    }
    .items {
      position: absolute;
      inset: 0 0 auto;
      max-height: 100%;
      margin: 0;
      overflow-y: auto;
      box-shadow: 0 2px 8px rgb(0 0 0 / 25%);
    }
  `,
})
export default class SafetyAcceptanceChartPage {
  /**
   * Passed in by the page that opens this one. Its id limits both requests of the chart, and its
   * name is the subtitle.
   */
  region!: Pick<Region, 'id' | 'name' | 'fullName'>;

  /**
   * Unset until the first choice. Until then the title asks for one, and closing the list shows a
   * hint in place of the chart.
   */
  target?: LibraryCategory;
  /** The list of sub-items is hidden. */
  isDrop = false;

  private readonly api = inject(Api);

  readonly secItem = loader(() => this.subItems(), []);

  /**
   * Floors and records are needed together, so nothing is laid out until both requests have
   * completed, and if either fails there is no chart. A null answer counts as an empty list.
   */
  readonly chart = loader(() => {
    const { enterpriseId } = Velmor;
    return forkJoin([
      this.api.regions.query(enterpriseId, this.region.id, CHARTED_REGIONS),
      this.api.reports.safetyAcceptance(enterpriseId, BatchType.SafetyAcceptance, this.region.id, this.target!.id),
    ]).pipe(
      map(([buildings, records]) => heatMap(buildings ?? [], records ?? [])),
      map((laidOut) => ({ legend: laidOut.legend, option: heatMapOption(laidOut) })),
    );
  });

  /**
   * Ionic calls this on each entry, also on coming back to a page kept in the stack, so the list
   * is asked for again while the chosen sub-item stays.
   */
  ionViewWillEnter(): void {
    this.secItem.reload();
  }

  drop(): void {
    this.isDrop = !this.isDrop;
  }

  /**
   * The target has to be set before the load, because the request takes its id from the field.
   */
  activeTarget(item: LibraryCategory): void {
    this.target = item;
    this.isDrop = true;
    this.chart.load();
  }

  /**
   * Only the children of the first category are offered. If the answer has none, the list keeps
   * what it already holds, which is empty at the start.
   */
  private subItems(): Observable<LibraryCategory[]> {
    return this.api.libraries
      .categories(Velmor.enterpriseId, BatchType.SafetyAcceptance, '', '', IN_USE)
      .pipe(map((categories) => categories?.[0]?.children ?? this.secItem.value));
  }
}
