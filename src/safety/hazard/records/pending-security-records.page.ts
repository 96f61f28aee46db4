/*
 * Shows the chip bindings and checks of one package in a single list and deletes them one at a
 * time. The loader joins both tables; delete() tells the kinds apart by their shape, since each is
 * removed in its own way, and reads the list again afterwards. Nothing is deleted while a transfer
 * holds the package.
 */
import { Component, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { firstValueFrom, forkJoin, map } from 'rxjs';
import type { SafetyDevice } from '@app/api/v2/safety/safety-patrol.model';
import { listen } from '@app/widgets/listen';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { PackageTransfers } from '@app/widgets/offline/package-transfers';
import { PageHeader } from '@app/widgets/page-header.component';
import { failureText, sender } from '@app/widgets/sender';
import type { HazardRecord } from '../store/hazard.model';
import type { LocalDanger } from '../store/local-danger';
import { HazardRows } from './hazard-rows.component';

/** The bindings and checks of a region that wait for their upload. */
@Component({
  selector: 'pending-security-records',
  imports: [HazardRows, IonContent, LoadState, PageHeader],
  template: `
    <page-header title="待上传" />
    <ion-content>
      <hazard-rows [rows]="data.value" (deleted)="delete($event)" />
      <load-state [of]="data" empty="当前无待上传记录" />
    </ion-content>
  `,
})
export default class PendingSecurityRecordsPage {
  local!: LocalDanger;

  private readonly transfers = inject(PackageTransfers);
  private readonly deleting = sender();

  /**
   * forkJoin waits for both tables, so the list does not show one of them alone. Two bindings and
   * one check give three rows, the bindings first.
   */
  readonly data = loader(
    () =>
      forkJoin([this.local.localSafeDevice.findAll(), this.local.localSecurityRecord.findAll()]).pipe(
        map((tables): (SafetyDevice | HazardRecord)[] => tables.flat()),
      ),
    [],
  );

  constructor() {
    // What an upload has sent no longer waits.
    listen('offline:refresh', () => this.data.reload());
  }

  ionViewWillEnter(): void {
    this.data.reload();
  }

  delete(row: SafetyDevice | HazardRecord): void {
    const { local } = this;
    if (this.transfers.holds(local)) return;
    const remove = async () => {
      // HazardCheck stores a bid with each check. A binding that was given such a key would be
      // taken for a check here.
      if ('bid' in row) return local.deleteCheck(row);
      // Comes before the deletion: if it rejects, the binding stays and the failure is shown.
      await local.checkDeletion([row.id]);
      await firstValueFrom(local.localSafeDevice.delete(row.id));
    };
    this.deleting
      .run(remove, { failed: (failure) => failureText(failure, '删除失败') })
      .subscribe(() => this.data.reload());
  }
}
