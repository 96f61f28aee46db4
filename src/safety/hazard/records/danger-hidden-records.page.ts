/*
 * Lists the patrol's findings that wait on the phone and leads to the form that adds or edits
 * them. The rows come from localSecurityRecord through a loader, which runs again when the page is
 * entered, after a deletion and after an offline refresh. Adding and editing meet in open(), which
 * pushes the entry page with a hazard source; editing first turns the stored record back into one.
 * While a transfer holds the package, editing and deleting do nothing.
 */
import { Component, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { firstValueFrom } from 'rxjs';
import type { SafetyDevice } from '@app/api/v2/safety/safety-patrol.model';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { listen } from '@app/widgets/listen';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { PackageTransfers } from '@app/widgets/offline/package-transfers';
import { PageHeader } from '@app/widgets/page-header.component';
import { failureText, sender } from '@app/widgets/sender';
import { HAZARD_CATEGORY, HazardProblemTypes, RECORDED, type HazardRecord } from '../store/hazard.model';
import type { LocalDanger } from '../store/local-danger';
import { WorkbenchButton } from '../workbench-button.component';
import { HazardRows } from './hazard-rows.component';

/** The hidden dangers that a patrol has found without a chip and not yet uploaded. */
@Component({
  selector: 'danger-hidden-records',
  imports: [HazardRows, IonContent, IonIcon, LoadState, PageHeader, WorkbenchButton],
  template: `
    <page-header title="动态巡查"><workbench-button startButtons /></page-header>
    <ion-content>
      @if (data.value.length) {
        <div class="sub-title">待上传{{ data.value.length }}条，左滑可删除</div>
      }
      <hazard-rows [rows]="data.value" (chosen)="edit($event)" (deleted)="delete($event)" />
      <load-state [of]="data" empty="暂无巡查记录，请点击“+”添加" />
      <button slot="fixed" aria-label="新增隐患" (click)="goTo()"><ion-icon name="add" /></button>
    </ion-content>
  `,
  styles: `
    ion-content {
      --padding-bottom: 104px;
    }
    button {
      bottom: calc(24px + var(--ion-safe-area-bottom, 0px));
      left: calc(50% - 28px);
      display: grid;
      place-items: center;
      width: 56px;
      height: 56px;
      border-radius: 50%;
      background: var(--primary);
      box-shadow: 0 2px 6px rgb(0 0 0 / 35%);
      color: var(--surface);
      font-size: 32px;
    }
  `,
})
export default class DangerHiddenRecordsPage {
  local!: LocalDanger;
  /** The `PatrolKind`, as text. */
  type?: string;
  regionId!: string;

  private readonly nav = inject(Navigator);
  private readonly transfers = inject(PackageTransfers);
  private readonly deleting = sender();

  /**
   * The same table also holds the checks of sources with a chip; the name of the type tells them
   * apart. The empty list is there before the first load, so the template can read its length.
   */
  readonly data = loader(
    () => this.local.localSecurityRecord.findAll(({ libraryName }) => HazardProblemTypes.includes(libraryName)),
    [],
  );

  constructor() {
    // What an upload has sent no longer waits.
    listen('offline:refresh', () => this.data.reload());
  }

  /**
   * Ionic keeps this page alive under the entry page, so coming back builds nothing anew and the
   * list must be read again.
   */
  ionViewWillEnter(): void {
    this.data.reload();
  }

  /** A new hazard is a device of its own, with a chip and a code that exist nowhere. */
  goTo(): void {
    // Without a known batch id, HazardCheck.open() hashes one from the chipId, so a fresh chipId
    // keeps two new hazards of a region from sharing a check.
    const ids = { id: Velmor.uuid(), chipId: Velmor.uuid(), qrCode: Velmor.uuid(), regionId: this.regionId };
    this.open({ ...ids, libraryId: '', libraryName: '', name: '', partnerID: '', partnerName: '', regionName: '' });
  }

  /**
   * A record's own id is that of its matter. The id of the hazard source is in bid, and goes back
   * into id here.
   */
  edit({ bid, batchType, ...source }: HazardRecord): void {
    if (!this.transfers.holds(this.local)) this.open({ ...source, id: bid });
  }

  /** Another chip that was bound to the same source stays. */
  delete(row: HazardRecord): void {
    const { local } = this;
    if (this.transfers.holds(local)) return;
    const remove = async () => {
      // If this fails, the binding is not touched.
      await local.deleteCheck(row);
      await firstValueFrom(
        local.localSafeDevice.removeAll(({ id, chipId }) => id === row.bid && chipId === row.chipId),
      );
    };
    this.deleting
      .run(remove, { failed: (failure) => failureText(failure, '删除失败') })
      .subscribe(() => this.data.reload());
  }

  private open(source: SafetyDevice): void {
    const { local, type, regionId } = this;
    // HazardCheck leaves checkStatus and state out of the stored record, so both are set here.
    // Coming last, they also win over those of the source.
    const item = { ...source, ...HAZARD_CATEGORY, checkStatus: 0, state: RECORDED };
    this.nav.push(() => import('../entry/danger-problem-entry.page'), { local, type, regionId, item });
  }
}
