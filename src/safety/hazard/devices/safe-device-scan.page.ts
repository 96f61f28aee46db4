/*
 * Turns a chip or code read in one region into a check or a binding, and links to the region's
 * records. Chips pass through the desk, which drops further reads while one is being handled;
 * codes come from the camera scanner and are looked up here. Both ways meet in the same two
 * private methods, one opening the check page and the other the picker. The local store is made
 * from the region's id on start, so look-ups must not run before that.
 */
import { Component, inject, type OnDestroy, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { concatMap, EMPTY, forkJoin, map, type Observable } from 'rxjs';
import { Api } from '@app/api/api';
import { EnterpriseType } from '@app/api/v2/organisation/enterprise.model';
import { PatrolKind, type SafetyDevice } from '@app/api/v2/safety/safety-patrol.model';
import { Dialogs } from '@app/core/dialogs';
import { Navigator } from '@app/core/navigator';
import { AuthService } from '@app/core/user/auth-service';
import { Velmor } from '@app/core/velmor';
import { CodeScanner } from '@app/widgets/code-scanner.service';
import { notLoaded } from '@app/widgets/loading/not-loaded';
import { PackageTransfers } from '@app/widgets/offline/package-transfers';
import { PageHeader } from '@app/widgets/page-header.component';
import type { LocalDanger } from '../store/local-danger';
import { LocalDangerPackages } from '../store/local-danger-packages';
import { WorkbenchButton } from '../workbench-button.component';
import { ChipDesk } from './chip-desk';

/** Where a patrol works in one region: it reads chips and codes, and leads to what has been recorded. */
@Component({
  selector: 'safe-device-scan',
  imports: [IonButton, IonContent, IonIcon, PageHeader, WorkbenchButton],
  template: `
    <page-header title="隐患巡查"><workbench-button startButtons /></page-header>
    <ion-content>
      <div class="reader">
        <b>{{ region.parent?.name }}{{ region.name }}</b>
        <ion-icon name="qv-danger" />
        <p>读取危险源上的芯片，进行检查或绑定</p>
        <ion-button (click)="chips.ask()">读取芯片</ion-button>
      </div>
      <div class="list">
        @for (action of actions; track action.name) {
          <button class="row arrow" (click)="action.open()">
            <ion-icon [name]="action.icon" />
            <span class="text">{{ action.name }}</span>
          </button>
        }
      </div>
    </ion-content>
  `,
  styles: `
    .reader {
      display: flex;
      flex-direction: column;
      align-items: center;
      gap: 12px;
      margin-bottom: 12px;
      padding: 24px var(--gap);
      background: var(--surface);
    }
    .reader > ion-icon {
      color: var(--primary);
      font-size: 64px;
    }
    p {
      margin: 0;
      color: var(--text-soft);
    }
    .reader ion-button {
      min-width: 200px;
    }
  `,
})
export default class SafeDeviceScanPage implements OnInit, OnDestroy {
  /** The package's; its id is enough. */
  region!: { id: string; name?: string; parent?: { name: string } };

  /**
   * Set in ngOnInit. The desk's functions and the actions read it when they are called, so they
   * may be defined earlier.
   */
  local!: LocalDanger;

  private readonly nav = inject(Navigator);
  private readonly dialogs = inject(Dialogs);
  private readonly scanner = inject(CodeScanner);
  private readonly transfers = inject(PackageTransfers);
  /**
   * Read once, when the page is made. Without a signed-in user it is undefined, and binding by
   * code is then refused.
   */
  private readonly userType = inject(AuthService).current()?.enterprise.type;
  private readonly packages = new LocalDangerPackages(inject(Api), Velmor.enterpriseId);

  readonly chips = new ChipDesk(this.dialogs, {
    find: (chipId) => this.local.findDevice(chipId),
    known: (device) => this.check(device),
    bind: (chipId, item) => this.bind(chipId, item),
  });

  protected readonly actions = [
    { name: '扫码检查', icon: 'scan', open: () => this.goBarcodeInformationComponent() },
    { name: '扫码绑定', icon: 'qr-code', open: () => this.goBarcodeBindingComponent() },
    { name: '动态巡查', icon: 'qv-patrol', open: () => this.dynamicInspectio(PatrolKind.Dynamic) },
    { name: '问题列表', icon: 'qv-problem-off', open: () => this.goProblemoff() },
    { name: '待上传', icon: 'qv-list', open: () => this.goRecordList() },
  ];

  /**
   * The store needs only the id, so it is ready at once. The name is missing when the page was
   * opened with an id alone, as the list of bindings does, and is filled in later.
   */
  ngOnInit(): void {
    this.local = this.packages.getItem(this.region.id);
    if (!this.region.name) this.readName();
  }

  ionViewDidEnter(): void {
    this.chips.open();
  }

  /**
   * Leaving for the check page or the picker stops the listening, and ionViewDidEnter starts it
   * again on return.
   */
  ionViewWillLeave(): void {
    this.chips.close();
  }

  /** The way to the workbench may lead past the package list, which tells it otherwise. */
  ngOnDestroy(): void {
    this.chips.close();
    Velmor.events.emit('offline:refresh', {});
  }

  /** A code that was bound on the phone comes back from the server in the chip's place. */
  goBarcodeInformationComponent(): void {
    // A matching qrCode is not enough, the device must have a chipId too. For the code Q1, a
    // device with qrCode Q1 and no chipId is passed over, while one with chipId Q1 is found
    // whatever its qrCode.
    const named = (code: string) => (device: SafetyDevice) =>
      !!device.chipId && (device.qrCode === code || device.chipId === code);
    this.scanner
      .scan()
      .pipe(
        concatMap((code) => this.local.LocalSafeDevices.find(named(code))),
        concatMap((device) => (device ? this.check(device) : this.dialogs.alert('查询无该二维码记录'))),
      )
      .subscribe({ error: notLoaded() });
  }

  /**
   * Refuses before the camera opens, so a user of another enterprise type doesn't scan in vain.
   */
  goBarcodeBindingComponent(): void {
    if (this.userType !== EnterpriseType.Developer) return void this.dialogs.alert('暂无权限');
    // Two of these names differ by little more than their first letter: localSafeDevice holds the
    // bindings made on the phone, LocalSafeDevices the devices that the picker offers as sources.
    const { localSecurityHistory, localSafeDevice, LocalSafeDevices } = this.local;
    // The three look-ups run side by side. forkJoin emits only if each of them has given a value,
    // so a look-up without a match must still emit something empty, not just complete.
    const lookUp = (code: string) =>
      forkJoin({
        history: localSecurityHistory.find(({ qrCode }) => qrCode === code),
        device: LocalSafeDevices.find(({ chipId }) => chipId === code),
        pending: localSafeDevice.find(({ qrCode, chipId }) => qrCode === code || chipId === code),
      }).pipe(map((found) => ({ ...found, code })));
    // One hit of the three is enough to ask before binding again, but only a pending binding is
    // passed as the item, because only that has a row on the phone to replace. A code found in the
    // history alone leads to the picker without an item.
    this.scanner
      .scan()
      .pipe(
        concatMap(lookUp),
        concatMap(({ history, device, pending, code }) =>
          history || device || pending ? this.chips.offerRebinding(code, pending) : this.bind(code),
        ),
      )
      .subscribe({ error: notLoaded() });
  }

  /** Opens the hidden dangers that were found without a chip. */
  dynamicInspectio(kind: number): void {
    // The kind travels as text, the form in which the entry page compares and stores it.
    const params = { local: this.local, type: String(kind), regionId: this.region.id };
    this.nav.push(() => import('../records/danger-hidden-records.page'), params);
  }

  goProblemoff(): void {
    // The name may still be undefined here, before readName has answered or when it found no
    // package with this region.
    const region = { ...this.region, name: this.region.name ?? '' };
    this.nav.push(() => import('@app/problem/stage/problemproject.component'), { region });
  }

  goRecordList(): void {
    this.nav.push(() => import('../records/pending-security-records.page'), { local: this.local });
  }

  /**
   * Opening waits for the look-up of a matter recorded for this device, whose bid is the device's
   * id, and for the transfer guard around it. The value that comes through is ignored; the check
   * page gets the store and the device.
   */
  private check(item: SafetyDevice): Observable<unknown> {
    const { local } = this;
    return this.transfers
      .unlessHeld(
        local,
        local.localSecurityMatters.find(({ bid }) => bid === item.id),
      )
      .pipe(concatMap(() => this.nav.push(() => import('../entry/hidden-danger-check.page'), { local, item })));
  }

  /**
   * Passes neither a target nor fromDesk. After saving, the picker therefore pushes the list of
   * bindings, and the way back from there opens a new scan page.
   */
  private bind(chipId: string, item?: SafetyDevice): Observable<unknown> {
    if (item && this.transfers.holds(this.local)) return EMPTY;
    return this.nav.push(() => import('./danger-type-select.page'), { local: this.local, chipId, item });
  }

  /**
   * Finds the package that has this region among its children. For region r2 in package A, where
   * it is called B, the heading becomes AB. Without a match the spread adds nothing and the parent
   * stays undefined. A new object is assigned, so the one handed in by the opener is not changed.
   */
  private readName(): void {
    const isOwn = ({ id }: { id: string }) => id === this.region.id;
    this.packages
      .find(({ children }) => children.some(isOwn))
      .subscribe({
        next: (parent) => (this.region = { ...this.region, ...parent?.children.find(isOwn), parent }),
        error: Velmor.error(),
      });
  }
}
