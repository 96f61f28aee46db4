/*
 * Shows the visits to one point as cards, each with its values. On opening, `checks` fetches the
 * results and the library's targets together, keeps those of this point and has `pointChecks`
 * group them. The loaded visits stay whole in `checks.value`, while `shown` holds the part that
 * the party filter lets through. A card opens a modal, and the filter page answers with the
 * switches from which `shown` is worked out again.
 */
import { DatePipe } from '@angular/common';
import { Component, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { forkJoin, map, of, tap } from 'rxjs';
import { Api } from '@app/api/api';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { PageHeader } from '@app/widgets/page-header.component';
import { pointChecks, type PointCheck } from './point-checks';
import type { RoleFilter } from './point-role-filter.page';
import { PointTargets } from './point-targets.component';

/** What each party has found at one point of a procedure acceptance. */
@Component({
  selector: 'point-popups',
  imports: [DatePipe, IonButton, IonContent, IonIcon, LoadState, PageHeader, PointTargets],
  template: `
    <page-header title="测点详情">
      <ion-button aria-label="筛选" [disabled]="checks.isEmpty" (click)="openFilter()">
        <ion-icon slot="icon-only" name="qv-filter" />
      </ion-button>
    </page-header>
    <ion-content>
      @for (check of shown; track check) {
        <div class="card">
          <button class="row arrow" (click)="open(check)">
            <span class="text">
              <b>{{ check.party }}</b>
              <small>{{ check.man }} {{ check.createtime | date: 'yyyy-MM-dd' }}</small>
            </span>
            <span class="tag" [class]="check.isPassed ? 'pass' : 'fail'">{{ check.isPassed ? '合格' : '不合格' }}</span>
          </button>
          <point-targets [targets]="check.targets" [geomeryPointId]="geomeryPointId" />
        </div>
      }
      <load-state [of]="checks" [isEmpty]="!shown.length" empty="暂无数据" />
    </ion-content>
  `,
})
export default class PointPopupsPage implements OnInit {
  geomeryPointId?: string;
  /**
   * The opener must set this and `batchId` before `ngOnInit`, which loads with them at once.
   */
  regionId!: string;
  /**
   * May be missing. No targets are fetched then, and the names come from the results themselves.
   */
  libarayId?: string;
  batchId!: string;
  /** Always true: the page is about one point. */
  proDet?: boolean;

  shown: PointCheck[] = [];
  /**
   * Has no parties until a load has finished; the filter button is disabled while `checks` is
   * empty.
   */
  filter: RoleFilter = { roleTypes: [] };

  private readonly api = inject(Api);
  private readonly nav = inject(Navigator);

  readonly checks = loader(() => {
    const { enterpriseId } = Velmor;
    const { batchId, regionId, libarayId } = this;
    // `forkJoin` emits once both sources have completed. `of([])` completes at once, so a missing
    // library doesn't hold up the results.
    return forkJoin([
      this.api.reports.safetyReportTargetValus(enterpriseId, batchId, undefined, regionId, libarayId),
      libarayId ? this.api.libraries.targets(enterpriseId, libarayId) : of([]),
    ]).pipe(
      map(([results, targets]) => {
        // The request isn't given the point's id, so the results of other points have to be
        // dropped here, before they are grouped into visits.
        const here = (results ?? []).filter(({ geomeryPointId }) => geomeryPointId === this.geomeryPointId);
        return pointChecks(here, targets ?? []);
      }),
      tap((checks) => {
        // Keyed by role, so that a party with several visits gets one switch: visits with roles 2,
        // 2 and 1 give two entries.
        const parties = new Map(checks.map(({ roleType, party }) => [roleType, party]));
        // Each load builds the switches anew with all of them on, which agrees with `shown` being
        // the full list on the next line.
        this.filter = { roleTypes: [...parties].map(([roleType, name]) => ({ roleType, name, isFilter: true })) };
        this.shown = checks;
      }),
    );
  }, []);

  ngOnInit(): void {
    this.checks.load();
  }

  /**
   * Hands the visit's own data to the modal, which therefore needs no request.
   */
  open({ targets, createtime, man }: PointCheck): void {
    const { geomeryPointId } = this;
    this.nav.modal(() => import('./point-target-values-popup.page'), { targets, createtime, man, geomeryPointId });
  }

  openFilter(): void {
    // The answer arrives when the filter page closes, whether by its back button or by its confirm
    // button.
    this.nav
      .push(() => import('./point-role-filter.page'), { filter: this.filter })
      .subscribe(({ roleTypes }: RoleFilter) => {
        const isOn = (check: PointCheck) => roleTypes.some((one) => one.isFilter && one.roleType === check.roleType);
        // Filters the loaded visits and not `shown`; otherwise a party that was switched off could
        // not come back. With role 2 on and role 1 off, only the visits of role 2 remain, and with
        // both off the list is empty.
        this.shown = this.checks.value.filter(isOn);
      });
  }
}
