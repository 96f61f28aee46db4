/*
 * Shows the quality figures of an enterprise in the header and those of its projects as rows
 * below. The opener hands over what it has already loaded: the enterprise, its scores, its safe
 * days and the project rows. Only the projects' own scores are fetched here, with one query for
 * all of them, and joined to the rows by id.
 */
import { SlicePipe } from '@angular/common';
import { Component, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { map } from 'rxjs';
import { Navigator } from '@app/core/navigator';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { MoreRows } from '@app/widgets/loading/more-rows.component';
import { PageHeader } from '@app/widgets/page-header.component';
import { openPicker } from '@app/widgets/picker/open-picker';
import { openFound, openProject, type DashboardEnterprise } from './drill-down';
import { QualityFigures } from './quality-figures.service';
import { QualityIndexBar } from './quality-index-bar.component';
import { scoreSet, scoresOf, type ProjectRow, type QualityScoreSet } from './quality-scores';

/** What the dashboard has loaded, with the four scores of each project. */
@Component({
  selector: 'group-summary',
  imports: [IonButton, IonContent, IonIcon, LoadState, MoreRows, PageHeader, QualityIndexBar, SlicePipe],
  template: `
    <page-header [title]="data.aliasName">
      <ion-button aria-label="搜索" (click)="search()"><ion-icon slot="icon-only" name="qv-search" /></ion-button>
      <quality-index-bar
        belowTitle
        label="集团汇总"
        [scores]="current?.arr"
        [days]="_saftDays"
        [hasSingleDash]="true"
      />
    </page-header>
    <ion-content>
      <div class="sub-title">在建项目统计情况</div>
      <div class="list">
        @for (row of rows.value | slice: 0 : more.shown; track row.id) {
          <button class="row" (click)="gocompanydetail(row)">
            <quality-index-bar
              [label]="row.aliasName || row.name"
              [scores]="row.scores"
              [days]="row.timeDay"
              [hasNames]="false"
            />
          </button>
        }
      </div>
      <more-rows #more [of]="rows.value.length" />
      <load-state [of]="rows" empty="暂无在建项目" />
    </ion-content>
  `,
  styles: `
    .row {
      padding: 0;
    }
    .row quality-index-bar {
      flex: 1;
    }
  `,
})
export default class GroupSummaryComponent implements OnInit {
  /**
   * Must be set before `ngOnInit`, as the load reads its id.
   */
  data!: DashboardEnterprise;
  current: QualityScoreSet | null = null;
  /** Its safe days (安全天数). */
  _saftDays?: number;
  /**
   * The rows as handed over, still without scores. A load starts from them each time and leaves
   * them as they are.
   */
  listitem: ProjectRow[] = [];

  private readonly nav = inject(Navigator);
  private readonly figures = inject(QualityFigures);

  /**
   * The list fills only when the scores have arrived, although the projects are known from the
   * start. Rows are copied before the scores are added. A project for which `scoreSet` gives null
   * keeps its row, with `scores` undefined.
   */
  readonly rows = loader(
    () =>
      this.figures
        .scoresBelow(this.data.id)
        .pipe(map((list) => this.listitem.map((row) => ({ ...row, scores: scoreSet(scoresOf(row.id, list))?.arr })))),
    [],
  );

  ngOnInit(): void {
    this.rows.load();
  }

  /** Opens the project of a row. */
  gocompanydetail(row: ProjectRow): void {
    openProject(this.nav, row);
  }

  search(): void {
    // The length of the found id decides what opens: up to 10 characters a dashboard, up to 15 the
    // buildings of a project, and beyond that nothing.
    openPicker(this.nav, 'EnterpriseSearchComponent', {}).subscribe((found) => openFound(this.nav, found));
  }
}
