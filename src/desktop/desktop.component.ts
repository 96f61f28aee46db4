/*
 * Runs the tabs of the signed-in app and answers the app's events for as long as it lives. On init
 * it selects tab 0, registers the listeners, fetches the message count and asks the server whether
 * the password check applies; on destroy it takes the same listeners off again. Push and read
 * events lead back to the count, and package events are turned into page parameters before a page
 * is pushed.
 */
import { Component, inject, type OnDestroy, type OnInit } from '@angular/core';
import { IonBadge } from '@ionic/angular/ion-badge';
import { IonIcon } from '@ionic/angular/ion-icon';
import { switchMap, type Subscription } from 'rxjs';
import { Api } from '@app/api/api';
import { PushService } from '@app/core/connection/push.service';
import { SettingsStore } from '@app/core/local/settings-store';
import { Navigator, PageStack } from '@app/core/navigator';
import { AuthService } from '@app/core/user/auth-service';
import type { EventName, Events } from '@app/core/events';
import { Velmor } from '@app/core/velmor';
import { PhotoService } from '@app/media/capture/photo.service';
import './start/after-login';
import { findParams, packageEvents, type PackageEvent } from './packages/package-events';
import { UnsentRecordsService } from './packages/unsent-records.service';
import { MESSAGE_TAB, tabs } from './tabs';

/** The root of the signed-in app: five tabs, each with a stack of its own that loads when it is first shown. */
@Component({
  selector: 'desktop-page',
  imports: [IonBadge, IonIcon, PageStack],
  templateUrl: './desktop.component.html',
  styleUrl: './desktop.component.css',
})
export default class DesktopComponent implements OnInit, OnDestroy {
  /** The tab to select once the desktop has loaded. */
  index = 0;

  /**
   * Copies of the shared entries, so that isOpen belongs to this instance and a new desktop starts
   * with its tabs closed.
   */
  readonly tabs = tabs.map((tab) => ({ ...tab, isOpen: false }));
  readonly messageTab = MESSAGE_TAB;
  selected = 0;
  isBarHidden = false;
  msgNum = '';

  private readonly nav = inject(Navigator);
  private readonly auth = inject(AuthService);
  private readonly api = inject(Api);
  private readonly push = inject(PushService);
  private readonly settings = inject(SettingsStore);
  private readonly unsent = inject(UnsentRecordsService);
  private readonly user = this.auth.current();
  private counting?: Subscription;

  /**
   * Kept in a field because ngOnDestroy must hand over the same function objects that ngOnInit
   * registered; newly written arrow functions would not match.
   */
  private readonly listeners: [EventName, (payload: any) => void][] = [
    ['jpush:onReceiveNotification', () => this.refreshMessage()],
    ['msg:readed', () => this.refreshMessage()],
    ['nav:desktop', ({ index }: Events['nav:desktop']) => this.select(index)],
    ['nav:hidden', (isHidden: boolean) => (this.isBarHidden = isHidden)],
    ...packageEvents.map((request): [EventName, (event: any) => void] => [
      request.name,
      (event) => this.openPackage(request, event),
    ]),
  ];

  constructor() {
    // Takes the photo behind whose camera the phone has ended the app.
    inject(PhotoService);
    // The three calls run one after the other. If setting the alias fails, neither badge is reset.
    this.push
      .setAlias(1, this.user?.id)
      .pipe(
        switchMap(() => this.push.setBadge(0)),
        switchMap(() => this.push.setApplicationIconBadgeNumber(0)),
      )
      .subscribe({ error: Velmor.error() });
  }

  ngOnInit(): void {
    this.select(0);
    for (const [name, listener] of this.listeners) Velmor.events.on(name, listener, this, true);
    this.refreshMessage();
    this.api.security.parametersGet(Velmor.enterpriseId).subscribe({
      next: (parameters) => {
        // A missing parameter means no check at all. The value 'false' and a failed request still
        // call checkPassword, where the local setting alone then decides.
        const parameter = parameters?.find(({ parameterName }) => parameterName === 'usePassword');
        if (parameter) this.checkPassword(parameter.parameterValue === 'true');
      },
      error: () => this.checkPassword(),
    });
    // Tab 0 is already selected, so index 0 needs nothing more. With index 1, tab 0 opens first
    // and tab 1 follows after 300 ms.
    if (this.index) setTimeout(() => this.select(this.index), 300);
  }

  ngOnDestroy(): void {
    for (const [name, listener] of this.listeners) Velmor.events.un(name, listener, this);
  }

  select(index: number): void {
    this.selected = index;
    this.tabs[index].isOpen = true;
  }

  refreshMessage(): void {
    // Drops a request still under way, so that a slow older answer can't overwrite the newer
    // count.
    this.counting?.unsubscribe();
    this.counting = this.api.push.getMessages(false, null, null, 0, 30).subscribe({
      next: ({ totalNum }) => (this.msgNum = totalNum ? String(totalNum) : ''),
      error: Velmor.error(),
    });
  }

  /** Whoever still has his initial password is asked to change it. */
  checkPassword(isRequired = false): void {
    // Either the server's answer or the local setting is enough. The setting has to be the boolean
    // true; a string 'true' does not count.
    if (!isRequired && Velmor.config.get('usePassword') !== true) return;
    this.settings.get('user').subscribe(async (record) => {
      if (!record?.data.initialPassword || !(await this.unsent.mayChangePassword())) return;
      this.nav.modal(() => import('@app/auth/change-password.page'), { u: record.data.username, showClose: true });
    });
  }

  private async openPackage(request: PackageEvent, event: { regionId: string }): Promise<void> {
    // Without parameters there is nothing to show, so the event ends here.
    const params = await findParams(this.api, request, event);
    if (params) this.nav.push(request.page, params);
  }
}
