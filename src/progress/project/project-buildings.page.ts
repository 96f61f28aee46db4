/*
 * Lists the stages of one project, loaded on init, and gives each stage two ways onward: to the
 * progress of its buildings and to their scores. Both push a lazily imported page with the stage
 * as its region.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { Api } from '@app/api/api';
import { RegionType, type Region } from '@app/api/v2/organisation/region.model';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { ClosingHeader } from './closing-header.component';
import { nameOf, type NamedProject } from './named-project.model';

/** The stages of a project, each with the ways to its buildings' progress and scores. */
@Component({
  selector: 'project-buildings',
  imports: [ClosingHeader, IonContent, IonIcon, LoadState],
  template: `
    <closing-header [title]="name" />
    <ion-content>
      @for (stage of stages.value; track stage.id) {
        <div class="sub-title">{{ stage.aliasName || stage.name }}</div>
        <div class="list">
          <button class="row arrow" (click)="goBuildings(stage)">
            <ion-icon name="qv-building" />
            <span class="text">楼栋进度</span>
          </button>
          <button class="row arrow" (click)="goScores(stage)">
            <ion-icon name="qv-gauge" />
            <span class="text">楼栋评分</span>
          </button>
        </div>
      }
      <load-state [of]="stages" empty="暂无分期" />
    </ion-content>
  `,
})
export default class ProjectBuildingsPage implements OnInit {
  /**
   * Must be set by the opener before `ngOnInit`, which takes the title from it and loads the
   * stages by its id.
   */
  project!: NamedProject;
  type?: string;

  name = '';

  private readonly api = inject(Api);
  private readonly nav = inject(Navigator);

  readonly stages = loader(() => this.api.regions.query(Velmor.enterpriseId, this.project.id, RegionType.Stage), []);

  ngOnInit(): void {
    this.name = nameOf(this.project);
    this.stages.load();
  }

  /**
   * The building page gets project and stage joined in one name: 临江花园 and 一期 become 临江花园一期. It
   * uses the stage's `name`, though the heading in the list prefers `aliasName`.
   */
  goBuildings({ id, name }: Region): void {
    const region = { id, regionId: id, name: this.name + name };
    this.nav.push(() => import('../buildings/building.component'), { region });
  }

  /**
   * Passes the stage record whole and unrenamed, unlike `goBuildings`, which builds a small region
   * of its own.
   */
  goScores(region: Region): void {
    this.nav.push(() => import('@app/report/dashboard/buildings/building-floor-score.page'), { region });
  }
}
