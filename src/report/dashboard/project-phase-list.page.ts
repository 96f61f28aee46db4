/*
 * Lists the phases of an enterprise that fall into one class of schedule progress. The `type` in
 * `item` picks both the title and the class that is queried, and a tap leads to the node schedule
 * of the phase.
 */
import { SlicePipe } from '@angular/common';
import { Component, inject, type OnInit } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { map } from 'rxjs';
import { Api } from '@app/api/api';
import { PhaseProgress, type PhaseEntry } from '@app/api/v2/reports/quality-score.model';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { MoreRows } from '@app/widgets/loading/more-rows.component';
import { PageHeader } from '@app/widgets/page-header.component';

/** The phases of an enterprise's projects that keep to their node schedule, or those that have lost a node. */
@Component({
  selector: 'project-phase-list',
  imports: [IonContent, LoadState, MoreRows, PageHeader, SlicePipe],
  template: `
    <page-header [title]="title + '项目分期'" />
    <ion-content>
      <div class="list">
        @for (phase of projectList.value | slice: 0 : more.shown; track $index) {
          <button class="row arrow" (click)="itemSelected(phase)">
            <span class="text">{{ phase.name }}</span>
          </button>
        }
      </div>
      <more-rows #more [of]="projectList.value.length" />
      <load-state [of]="projectList" empty="暂无数据" />
    </ion-content>
  `,
})
export default class ProjectPhaseListPage implements OnInit {
  /**
   * `type` should hold a value of `PhaseProgress`; for the title, anything other than `Normal`
   * counts as lost.
   */
  item!: { type: string; StatisticsType: string; id: string };
  title = '';

  private readonly nav = inject(Navigator);
  private readonly api = inject(Api);

  /**
   * Reads `item` inside the function, because it isn't set yet while the fields are initialised. A
   * null answer becomes an empty list, which the template can slice and count.
   */
  readonly projectList = loader(() => {
    const { StatisticsType, id, type } = this.item;
    return this.api.reports
      .panelUnifySummaryDetail(Velmor.enterpriseId, null, null, null, StatisticsType, id, null, type)
      .pipe(map((phases) => phases || []));
  }, []);

  ngOnInit(): void {
    this.title = this.item.type === PhaseProgress.Normal ? '正常进度' : '节点失守';
    this.projectList.load();
  }

  /**
   * The schedule gets the name of the period, while the row shows the entry's own `name`.
   */
  itemSelected({ periodId: id, periodName: name }: PhaseEntry): void {
    this.nav.root.push(() => import('@app/progress/plans/node-schedule.page'), { navData: { id, name } });
  }
}
