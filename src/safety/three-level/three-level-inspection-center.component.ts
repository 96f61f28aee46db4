/*
 * Offers the periodic inspections open to the user's role as tiles, and marks those whose records
 * still wait for upload. `TILES` drives both parts: its role masks decide what is shown, and its
 * `property` names the flag that `offline` keeps for a type. Entering the page and the refresh
 * event both feed one debounced stream, which rereads the flags and starts `LocalAsync`.
 */
import { Component, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { Subject, debounceTime } from 'rxjs';
import { Api } from '@app/api/api';
import { BatchType } from '@app/api/v2/checks/batch.model';
import { LocalAsync } from '@app/core/local/local-async';
import { LocalGroup } from '@app/core/local/packages/local-group';
import { Navigator } from '@app/core/navigator';
import { AuthService } from '@app/core/user/auth-service';
import { Velmor } from '@app/core/velmor';
import { listen } from '@app/widgets/listen';
import { EmptyState } from '@app/widgets/loading/empty-state.component';
import { PageHeader } from '@app/widgets/page-header.component';
import { LocalBizTypePackages } from './local-biz-type-packages';

/** Sets of role types, as the sums of their codes. */
const DEVELOPERS = 8 | 16 | 32 | 64 | 128;
/**
 * The masks come to 248 for `DEVELOPERS` and 250 for `BUILDERS`; the weekly check adds 1 and so
 * accepts 251.
 */
const BUILDERS = DEVELOPERS | 2;

const TILES = [
  { label: '安全日检', icon: 'qv-check-c', type: BatchType.DailySafetyCheck, roles: BUILDERS },
  { label: '安全周检', icon: 'qv-assess-c', type: BatchType.WeeklySafetyCheck, roles: BUILDERS | 1 },
  { label: '施工企业月检', icon: 'qv-month', type: BatchType.ContractorMonthlyCheck, roles: BUILDERS },
  { label: '建设单位月检', icon: 'qv-handlens-c', type: BatchType.DeveloperMonthlyCheck, roles: DEVELOPERS | 32768 },
].map((tile) => ({ ...tile, property: `threeLevel${tile.type}` }));

/** The page that has just closed has written its tables by then. */
const REFRESH_DELAY = 300;

/** The periodic inspections that the user's role makes, each marked while its records wait. */
@Component({
  selector: 'three-level-inspection-center',
  imports: [EmptyState, IonContent, IonIcon, PageHeader],
  template: `
    <page-header title="隐患排查" />
    <ion-content>
      <div class="tiles">
        @for (tile of tiles; track tile.type) {
          <button (click)="goweek(tile.type)">
            <ion-icon [name]="tile.icon" />
            <span>{{ tile.label }}</span>
            @if (offline.flags[tile.property]) {
              <ion-icon class="mark" name="qv-info" aria-label="有待上传的记录" />
            }
          </button>
        }
      </div>
      @if (!tiles.length) {
        <empty-state text="您所在的单位没有需要进行的检查" />
      }
    </ion-content>
  `,
})
export default class ThreeLevelInspectionCenterComponent {
  private readonly api = inject(Api);
  private readonly auth = inject(AuthService);
  private readonly nav = inject(Navigator);
  private readonly refreshes = new Subject<void>();

  /**
   * Covers all the types in `TILES`, also those hidden from this role. It uses `api` while the
   * fields are initialised, so `api` must be declared above it.
   */
  readonly offline = new LocalGroup(
    TILES.map(({ type, property }) => ({
      property,
      local: new LocalBizTypePackages(this.api, Velmor.enterpriseId, type),
    })),
  );

  /**
   * Refreshes asked for at 0, 100 and 200 ms lead to a single run at 500 ms. `takeUntilDestroyed`
   * without an argument needs the injection context, so the subscription belongs in the
   * constructor.
   */
  constructor() {
    listen('three-level-inspection-offline:refresh', () => this.refreshOffline());
    this.refreshes.pipe(debounceTime(REFRESH_DELAY), takeUntilDestroyed()).subscribe(() => {
      void this.offline.refresh();
      void LocalAsync.run(this.api);
    });
  }

  ionViewDidEnter(): void {
    this.refreshOffline();
  }

  get tiles(): typeof TILES {
    return TILES.filter(({ roles }) => this.hasAnyRole(roles));
  }

  /**
   * True when the role type has no bit outside `mask`. Role 2 against 250 gives 250 and passes;
   * role 1 gives 251 and fails, but passes the weekly mask of 251.
   */
  hasAnyRole(mask: number): boolean {
    return (this.auth.getRoleType() | mask) === mask;
  }

  /** Opens the projects of any of the four types. */
  goweek(type: number): void {
    this.nav.root.push(() => import('./biz296-list.component'), { type });
  }

  refreshOffline(): void {
    this.refreshes.next();
  }
}
