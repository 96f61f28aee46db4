/*
 * Runs the settings page: live updates, the size of the local data, clearing it, and signing out.
 * `version` is both the text on display and the state of the update, since the marks in it decide
 * what a tap does. Entering on Wi-Fi starts the update at once, while any other connection only
 * leads to an offer. Both actions that delete local data pass through wipe(), which refuses during
 * a transfer and lets UnsentRecordsService ask before anything is lost.
 */
import { Component, inject, type OnDestroy, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { firstValueFrom, type Subscription } from 'rxjs';
import { NetworkService, NetworkState } from '@app/core/connection/network-service';
import { Dialogs } from '@app/core/dialogs';
import { LocalAsync, SyncStatus } from '@app/core/local/local-async';
import { SettingsStore } from '@app/core/local/settings-store';
import { LocalFileStore } from '@app/core/local/storage/local-file-store';
import { Navigator } from '@app/core/navigator';
import { AuthService } from '@app/core/user/auth-service';
import type { SignedInUser } from '@app/core/user/signed-in-user.model';
import { Velmor } from '@app/core/velmor';
import type { UpdateProgress } from '@app/platform/live-update-plugin';
import { PackageTransfers } from '@app/widgets/offline/package-transfers';
import { PageHeader } from '@app/widgets/page-header.component';
import { UnsentRecordsService } from '../packages/unsent-records.service';
import { isNewerVersion } from './is-newer-version';
import { LiveUpdateService } from './live-update.service';
import { UserPhotoService } from './user-photo.service';

/** Marks of the version line, which tell what a tap on it does. */
const RESTART = '重启';
/**
 * ionViewWillEnter writes this mark itself, whereas RESTART can only arrive within a text that the
 * page is given, such as the state of an update.
 */
const MANUAL = '手动';

const FAILED = '发生错误';

@Component({
  selector: 'settings-page',
  imports: [IonButton, IonContent, IonIcon, PageHeader],
  templateUrl: './settings.page.html',
  styleUrls: ['./settings.page.css', './user-photo.css'],
})
export default class SettingsPage implements OnInit, OnDestroy {
  profile?: SignedInUser;
  /** The installed version, the state of an update, or a newer version to fetch. */
  version = Velmor.version;
  storeSize = '';
  readonly photo = inject(UserPhotoService);

  private readonly nav = inject(Navigator);
  private readonly dialogs = inject(Dialogs);
  private readonly auth = inject(AuthService);
  private readonly network = inject(NetworkService);
  private readonly deploy = inject(LiveUpdateService);
  private readonly store = inject(LocalFileStore);
  private readonly settings = inject(SettingsStore);
  private readonly unsent = inject(UnsentRecordsService);
  private readonly transfers = inject(PackageTransfers);

  /**
   * Keeps `profile` current for as long as the page lives; ngOnDestroy ends it.
   */
  private readonly following = this.auth.currentUser.subscribe((user) => (this.profile = user));
  private updating?: Subscription;

  ngOnInit(): void {
    this.checkDisk();
  }

  /**
   * Ending `updating` removes the progress listener, but does not stop the update that the plugin
   * has begun.
   */
  ngOnDestroy(): void {
    this.following.unsubscribe();
    this.updating?.unsubscribe();
  }

  /**
   * Ionic calls this on each entry, also on the way back from a page on top, where ngOnInit does
   * not run again. Resetting `version` first drops an old mark and gives the comparison below the
   * installed version.
   */
  ionViewWillEnter(): void {
    this.version = Velmor.version;
    void this.photo.load();
    if (this.network.getStates() === NetworkState.Wifi) return this.check();
    this.deploy.check().subscribe({
      next: (version) => {
        // With 1.9.0 installed and 1.10.0 offered, the line reads 1.10.0(手动更新), and the mark in it
        // makes canAct true.
        if (version && isNewerVersion(version, this.version)) this.version = `${version}(${MANUAL}更新)`;
      },
      error: Velmor.error(),
    });
  }

  get canAct(): boolean {
    return this.version.includes(RESTART) || this.version.includes(MANUAL);
  }

  goDetail(): void {
    this.nav.push(() => import('./profile.page'));
  }

  goQRCode(): void {
    this.nav.root.push(() => import('./app-qr-code.page'));
  }

  /**
   * Unsent records survive a password change, so the answer only decides whether to go on.
   */
  async goResetPassword(): Promise<void> {
    if (!this.network.isOnline()) return this.dialogs.toast('请在在线模式下修改密码');
    if (await this.unsent.mayChangePassword())
      this.nav.root.push(() => import('@app/auth/change-password.page'), { showClose: true });
  }

  /**
   * The callbacks ignore the emitted value, so they rely on confirm() emitting only when the user
   * agrees. After a manual update is confirmed, check() overwrites the mark with the progress.
   */
  versionAction(): void {
    if (this.version.includes(RESTART))
      this.dialogs
        .confirm('确定系统将自动重启，数据不会丢失，确定重启吗？', { header: '确定重启' })
        .subscribe(() => this.deploy.redirect().subscribe({ error: Velmor.error() }));
    else if (this.version.includes(MANUAL))
      this.dialogs.confirm('更新将消耗手机流量,确定更新?', { header: '更新' }).subscribe(() => this.check());
  }

  reCheckDisk(): void {
    // Without a size yet, a tap only measures. Any text, FAILED included, leads to the question
    // about clearing.
    if (!this.storeSize) return this.checkDisk();
    this.dialogs
      .confirm('将清除所有离线数据，包括离线包及录入数据！', { header: '确定清空', isDestructive: true })
      .subscribe(() => this.wipe(() => this.clearStore()));
  }

  /**
   * The choice here is the first question; wipe() may add a second one about unsent records.
   */
  exitLogin(): void {
    this.dialogs
      .choose([{ text: '退出登录', value: true, isDestructive: true }], '退出后将清除离线数据，是否确认退出？')
      .subscribe(() => this.wipe(() => this.leave()));
  }

  /** Leaves the local data alone. */
  logout(): void {
    this.auth.signOut();
  }

  /** Fetches newer web content, if there is any. */
  private check(): void {
    // Ends an earlier run first, so that two streams never write `version` in turn.
    this.updating?.unsubscribe();
    this.checkDisk();
    this.updating = this.deploy.update().subscribe({
      next: (progress) => (this.version = describe(progress)),
      error: (error) => {
        Velmor.error()(error);
        // Puts the installed version back, so that no unfinished percentage stays on the line.
        this.version = Velmor.version;
      },
    });
  }

  /**
   * Transfers are checked first, because deleting beneath a running download or upload would pull
   * the data away from it. The given function runs only after both checks have passed.
   */
  private async wipe(wipe: () => Promise<void>): Promise<void> {
    if (this.transfers.isBusy || LocalAsync.status.status === SyncStatus.Running)
      this.dialogs.toast('正在下载或上传离线数据，请完成后再试');
    else if (await this.unsent.mayDelete()) await wipe();
  }

  private async leave(): Promise<void> {
    const hide = this.dialogs.showLoading();
    try {
      await this.store.danger_clear_all_local_data();
      // Signs out only once the data is cleared. If clearing fails, the user stays signed in and
      // can try again.
      this.logout();
    } catch (error) {
      Velmor.error()(error);
      this.dialogs.toast('离线数据清除失败，请重试');
    } finally {
      hide();
    }
  }

  private checkDisk(): void {
    this.store.checkSpace().subscribe({
      next: (size) => (this.storeSize = size),
      error: (error) => {
        Velmor.error()(error);
        this.storeSize = FAILED;
      },
    });
  }

  /** The user stays signed in: what the app remembers of him is no offline data. */
  private async clearStore(): Promise<void> {
    const hide = this.dialogs.showLoading();
    try {
      // Read before the clearing, which would take these records too.
      const records = await firstValueFrom(this.settings.findAll());
      try {
        await this.store.danger_clear_all_local_data();
      } finally {
        // In its own `finally`, so the settings return even when the clearing fails halfway. The
        // error still reaches the outer catch.
        await firstValueFrom(this.settings.append(records));
      }
      this.dialogs.toast('离线缓存清空完成');
    } catch (error) {
      Velmor.error()(error);
      this.dialogs.toast(FAILED);
    } finally {
      hide();
    }
    // Runs after success and failure alike, since a failed clearing may have deleted a part, and
    // what is on display must match what is left.
    Velmor.events.emit('offline:refresh', {});
    void this.photo.load();
    this.checkDisk();
  }
}

/**
 * State 'A' at progress 40 gives 'A(40%)'; when complete, or at stateNumber 3, it gives just 'A'.
 */
function describe({ state, stateNumber, complete, progress }: UpdateProgress): string {
  return complete || stateNumber === 3 ? state : `${state}(${progress}%)`;
}
