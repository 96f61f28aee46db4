/*
 * Shows the bindings that are kept on the phone and lets the user change, delete or add to them. A
 * chip that is read goes through the desk, which looks it up and then reports it as bound or asks
 * whether to bind it. Both a new binding and an edit end in the picker page, which writes the
 * store; this page reads the store again when it is entered. Replacing and deleting are refused
 * while a transfer holds the package.
 */
import { Component, inject, type OnDestroy } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { IonItemOption } from '@ionic/angular/ion-item-option';
import { IonItemOptions } from '@ionic/angular/ion-item-options';
import { IonItemSliding } from '@ionic/angular/ion-item-sliding';
import { concatMap, defer, EMPTY, type Observable } from 'rxjs';
import type { SafetyDevice } from '@app/api/v2/safety/safety-patrol.model';
import { Dialogs } from '@app/core/dialogs';
import { Navigator } from '@app/core/navigator';
import { toast } from '@app/core/toast';
import { Velmor } from '@app/core/velmor';
import { listen } from '@app/widgets/listen';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { PackageTransfers } from '@app/widgets/offline/package-transfers';
import { PageHeader } from '@app/widgets/page-header.component';
import { RefusedNote } from '@app/widgets/offline/refused-note.component';
import { failureText } from '@app/widgets/sender';
import type { LocalDanger } from '../store/local-danger';
import { WorkbenchButton } from '../workbench-button.component';
import { ChipDesk } from './chip-desk';

/** The chips that were bound on the phone and wait for their upload. Further ones are bound from here. */
@Component({
  selector: 'safe-device-list',
  imports: [
    IonButton,
    IonContent,
    IonIcon,
    IonItem,
    IonItemOption,
    IonItemOptions,
    IonItemSliding,
    LoadState,
    PageHeader,
    WorkbenchButton,
    RefusedNote,
  ],
  template: `
    <page-header title="绑定危险源" (back)="back()">
      <workbench-button startButtons (click)="refreshMarks()" />
      <ion-button aria-label="读取芯片" (click)="chips.ask()"><ion-icon slot="icon-only" name="add" /></ion-button>
    </page-header>
    <ion-content>
      <div class="list">
        @for (device of list.value; track device.id) {
          <ion-item-sliding #row>
            <ion-item>
              <button class="row" (click)="row.open('end')">
                <span class="text">
                  {{ device.name }}
                  <small>{{ device.regionName }}</small>
                  <small>{{ device.partnerName }}</small>
                  <refused-note [records]="[device.id]" />
                </span>
              </button>
            </ion-item>
            <ion-item-options>
              <ion-item-option (click)="row.close(); edit(device)">编辑</ion-item-option>
              <ion-item-option color="danger" (click)="row.close(); del(device)">删除</ion-item-option>
            </ion-item-options>
          </ion-item-sliding>
        }
      </div>
      <load-state [of]="list" empty="暂无待上传的绑定，请读取芯片" />
    </ion-content>
  `,
  styleUrl: '../records/sliding-rows.css',
})
export default class SafeDeviceListPage implements OnDestroy {
  local!: LocalDanger;
  /** The way back leads to the workbench. */
  fromDesk?: boolean;

  private readonly nav = inject(Navigator);
  private readonly dialogs = inject(Dialogs);
  private readonly transfers = inject(PackageTransfers);

  /**
   * The store is read through a function because local is not set yet when the fields are
   * initialised.
   */
  readonly list = loader(() => this.local.localSafeDevice.findAll(), []);
  /**
   * A chip that the server knows just brings a message here, whereas the scan page opens a check
   * for it.
   */
  readonly chips = new ChipDesk(this.dialogs, {
    find: (chipId) => this.local.findDevice(chipId),
    known: () => this.dialogs.alert('设备已绑定'),
    bind: (chipId, item) => this.bind(chipId, item),
  });

  constructor() {
    // What an upload has sent no longer waits.
    listen('offline:refresh', () => this.list.reload());
  }

  /**
   * Runs again when the picker closes, which is how a binding saved there gets into the list.
   */
  ionViewWillEnter(): void {
    this.list.reload();
  }

  ionViewDidEnter(): void {
    this.chips.open();
  }

  /**
   * A page pushed on top hides this one without destroying it, so the reader has to be let go
   * here, or chips read there would still reach this desk.
   */
  ionViewWillLeave(): void {
    this.chips.close();
  }

  ngOnDestroy(): void {
    this.chips.close();
  }

  /**
   * Keeps the chip and changes the source: the device goes along as the item to be replaced.
   */
  edit(device: SafetyDevice): void {
    this.bind(device.chipId!, device);
  }

  /**
   * The defer turns an error thrown while checkDeletion is being called into a failure of the
   * stream, so it ends in the same message. Nothing is deleted until the check has emitted.
   */
  del({ id }: SafetyDevice): void {
    if (this.transfers.holds(this.local)) return;
    defer(() => this.local.checkDeletion([id]))
      .pipe(concatMap(() => this.local.localSafeDevice.delete(id)))
      .subscribe({
        next: () => this.list.reload(),
        error: Velmor.error((failure) => toast(failureText(failure, '删除失败'))),
      });
  }

  /** Past the picker that has led here: only a fresh scan page lies over the workbench then. */
  back(): void {
    // Clears the stack down to its first page before anything is pushed, so list and picker pages
    // don't pile up over repeated bindings.
    this.nav.popTo(0);
    // The id is all that is passed; the scan page looks up the name and parent itself.
    if (!this.fromDesk) this.nav.push(() => import('./safe-device-scan.page'), { region: { id: this.local.regionId } });
  }

  refreshMarks(): void {
    Velmor.events.emit('offline:refresh', {});
  }

  /**
   * Only a replacement is held back by a running transfer, a first binding is not. EMPTY completes
   * at once, so the desk's finalize clears isDoing and the next chip can be read.
   */
  private bind(chipId: string, item?: SafetyDevice): Observable<unknown> {
    const { local, fromDesk } = this;
    if (item && this.transfers.holds(local)) return EMPTY;
    // With 'list' as its target the picker closes after saving, instead of pushing a second list
    // over this one.
    return this.nav.push(() => import('./danger-type-select.page'), { to: 'list', local, chipId, item, fromDesk });
  }
}
