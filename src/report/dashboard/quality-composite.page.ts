/*
 * Loads the figures of the quality dashboard and leads on to the pages behind it. One load fetches
 * the projects under construction, the scores and the safe days together; the rows become the
 * value of `listitem`, while the totals are set on the page along the way. Pages opened from here
 * get the enterprise or these results as parameters.
 */
import { SlicePipe } from '@angular/common';
import { Component, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { forkJoin, map, type Observable } from 'rxjs';
import { Api } from '@app/api/api';
import { ProjectStatus, RegionType } from '@app/api/v2/organisation/region.model';
import { PhaseProgress } from '@app/api/v2/reports/quality-score.model';
import { listOf } from '@app/core/local/transfer/download-table';
import { Navigator } from '@app/core/navigator';
import { hasAnyRole } from '@app/core/user/audience';
import { AuthService } from '@app/core/user/auth-service';
import { Velmor } from '@app/core/velmor';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { MoreRows } from '@app/widgets/loading/more-rows.component';
import { PageHeader } from '@app/widgets/page-header.component';
import { openPicker } from '@app/widgets/picker/open-picker';
import { openFound, openProject, type DashboardEnterprise } from './drill-down';
import { QualityFigures } from './quality-figures.service';
import { QualityIndexBar } from './quality-index-bar.component';
import { scoreSet, withSafeDays, type ProjectRow, type QualityScoreSet } from './quality-scores';

/** The role types of a developer's group and of its regions. */
const GROUP_OR_REGION = 128 | 64;

/** The quality dashboard of a group, a region or a company. */
@Component({
  selector: 'quality-composite',
  imports: [IonButton, IonContent, IonIcon, LoadState, MoreRows, PageHeader, QualityIndexBar, SlicePipe],
  templateUrl: './quality-composite.page.html',
})
export default class QualityCompositePage implements OnInit {
  /** The user's own enterprise when left out. */
  item?: DashboardEnterprise;

  /**
   * Settled in `ngOnInit`, before the first load; loads and several of the pages opened from here
   * take the enterprise from it.
   */
  data!: DashboardEnterprise;
  /** These two stay when a later load fails. */
  current: QualityScoreSet | null = null;
  _saftDays?: number;

  /**
   * A template reaches only members of its class, so the enum is held as one.
   */
  protected readonly progress = PhaseProgress;
  private readonly nav = inject(Navigator);
  private readonly api = inject(Api);
  /**
   * Has to stand above `isJt`, whose initialiser already uses it.
   */
  private readonly auth = inject(AuthService);
  private readonly figures = inject(QualityFigures);

  /** The user belongs to a group (集团) or a region. */
  readonly isJt = hasAnyRole(GROUP_OR_REGION)({ roleType: this.auth.getRoleType() });
  /**
   * `request` needs `data`, so the first load waits for `ngOnInit`.
   */
  readonly listitem = loader(() => this.request(), []);

  ngOnInit(): void {
    // Needs a signed-in user even when `item` is given, as the user's enterprise is read first.
    const { id, name, aliasName } = this.auth.current()!.enterprise;
    this.data = this.item ?? { id, aliasName: aliasName || name };
    this.refresh();
  }

  refresh(): void {
    this.listitem.load();
  }

  search(): void {
    // An enterprise with an id of up to 10 characters opens this same page once more, with an
    // `item` of its own.
    openPicker(this.nav, 'SearchCompanyComponent', {}).subscribe((found) => openFound(this.nav, found));
  }

  goMap(): void {
    this.nav.push(() => import('@app/progress/home/app-home.component'));
  }

  goBuilding(row: ProjectRow): void {
    openProject(this.nav, row);
  }

  goChart(): void {
    const { id: enterprise, aliasName: enterpriseName } = this.data;
    this.nav.root.push(() => import('@app/progress/plans/enterprise-chart.page'), { enterprise, enterpriseName });
  }

  /** Lists the phases that keep to their schedule, or those that don't. */
  normalProject(type: string): void {
    // `StatisticsType` is the same for a group, a region and a company; only the id tells them
    // apart.
    const item = { type, StatisticsType: 'Company', id: this.data.id };
    this.nav.push(() => import('./project-phase-list.page'), { item });
  }

  goSummary(): void {
    // Passes on the results of the last load, so the summary needn't ask for them again. Until the
    // first load is through, `current` is null and `_saftDays` undefined.
    const { data, current, _saftDays } = this;
    this.nav.push(() => import('./group-summary.component'), {
      data,
      current,
      _saftDays,
      listitem: this.listitem.value,
    });
  }

  goCards(): void {
    this.nav.push(() => import('./cards/project-cards.page'), { item: this.data });
  }

  private request(): Observable<ProjectRow[]> {
    const { id } = this.data;
    const status = ProjectStatus.UnderConstruction;
    // Answers once all three queries are complete. If one fails, the `map` below doesn't run,
    // which is why the earlier totals stay.
    return forkJoin([
      listOf(this.api.regions.query(Velmor.enterpriseId, id, RegionType.Project, null, status, 'members,extends')),
      this.figures.scores(id),
      this.figures.safeDays(id),
    ]).pipe(
      map(([projects, scores, safeDays]) => {
        // The totals belong to the enterprise and not to a row, so they are set here beside the
        // list that is returned.
        this.current = scoreSet(scores);
        this._saftDays = safeDays?.timeDay;
        return withSafeDays(projects, safeDays);
      }),
    );
  }
}
