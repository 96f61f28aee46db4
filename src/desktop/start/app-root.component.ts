/*
 * Chooses what the page stack shows from the start of the app on: the walkthrough, the loading
 * page, the desktop or a login over them. ngAfterViewInit sets off the first path, openDesktop
 * loads the profile and then showDesktop puts up the desktop. Requests that need a login gather in
 * `waiting` until goOn releases them after the login page has closed. `opening`, `userId` and
 * `isLoginShown` are shared by these steps and keep a second profile load, a needless new desktop
 * and a second login page away.
 */
import { Component, Injector, ViewChild, inject, isDevMode, type AfterViewInit } from '@angular/core';
import { IonApp } from '@ionic/angular/ion-app';
import { Subscription } from 'rxjs';
import type { WaitingRequest } from '@app/core/connection/api-connection';
import { PushService } from '@app/core/connection/push.service';
import { closeOverlays } from '@app/core/ionic/overlays';
import { PageStack } from '@app/core/navigator';
import { AuthService } from '@app/core/user/auth-service';
import { Velmor } from '@app/core/velmor';
import { keepInBrowser } from '@app/platform/kept-build';
import { showApp } from '@app/platform/phone-shell';
import { showAppNotices } from './app-notices';
import { QvInitComponent } from './qv-init.component';
import { sendWaitingFiles } from './send-waiting-files';

/** Whether this build has the gallery of all pages. */
declare const GALLERY: boolean;

/** Leads from the first-start slides over the login to the desktop, and back to the login when one is needed. */
@Component({
  selector: 'app-root',
  imports: [IonApp, PageStack],
  template: `
    <ion-app>
      <page-stack />
      @if (runningRequests) {
        <div class="progress"></div>
      }
    </ion-app>
  `,
  styles: `
    .progress {
      position: absolute;
      z-index: 10;
      top: env(safe-area-inset-top);
      width: 40%;
      height: 3px;
      background: var(--ion-color-primary);
      pointer-events: none;
      animation: run 1.2s ease-in-out infinite;
    }
    @keyframes run {
      from {
        left: -40%;
      }
      to {
        left: 100%;
      }
    }
  `,
})
export class AppRootComponent implements AfterViewInit {
  runningRequests = 0;

  @ViewChild(PageStack) private readonly stack!: PageStack;
  private readonly auth = inject(AuthService);
  private readonly injector = inject(Injector);
  private readonly waiting: WaitingRequest[] = [];
  private readonly sendWaitingFiles = sendWaitingFiles();
  private isLoginShown = false;
  /**
   * EMPTY is already closed, so the first openDesktop gets past its check for an opening under
   * way.
   */
  private opening = Subscription.EMPTY;
  /** Whose desktop is open. */
  private userId?: string | number;

  constructor() {
    showAppNotices(() => !!this.auth.current() && !this.isLoginShown);
    this.auth.mayWipe = (owner) => this.mayWipe(owner);
    inject(PushService).init(Velmor.ok()).subscribe();
    Velmor.events.on('auth:loginpage', (request) => this.askForLogin(request || undefined), this);
    Velmor.events.on('nav:root', ({ index }) => this.showDesktop(index), this);
    Velmor.events.on('loading:http:progress', ({ len }) => (this.runningRequests = len), this);
  }

  ngAfterViewInit(): void {
    // The stack is a view child and has no value in the constructor, so the first page is set
    // here. With '_init_' stored, the walkthrough is skipped.
    if (GALLERY && location.search.startsWith('?gallery'))
      this.stack.setRoot(() => import('@app/gallery/gallery.page'));
    else if (localStorage.getItem('_init_') === 'true') this.openDesktop();
    else this.stack.setRoot(() => import('./walkthrough.page')).subscribe({ complete: () => this.openDesktop() });
    showApp();
  }

  /** The desktop reads the user when it is built, so each user gets a fresh one. */
  private openDesktop(): void {
    // An opening under way goes on alone. If its profile request is itself waiting for the login,
    // goOn comes through here without effect and then releases that request.
    if (!this.opening.closed) return;
    this.leaveDesktop();
    this.opening = this.auth.profile().subscribe({
      next: (user) => {
        this.userId = user?.id;
        this.showDesktop();
        if (!isDevMode()) keepInBrowser().catch(Velmor.error());
      },
      error: (failure) => {
        console.warn('no profile:', failure);
        // Under the login page the failure is not shown. `userId` is still unset then, so goOn
        // opens the desktop anew.
        if (!this.isLoginShown)
          this.stack.setRoot(QvInitComponent, {
            failure: failure?.message ?? failure?.msg ?? '加载失败，请检查网络连接',
            retry: () => this.openDesktop(),
          });
      },
    });
  }

  private showDesktop(index = 0): void {
    closeOverlays();
    this.stack.setRoot(() => import('../desktop.component'), { index });
  }

  private leaveDesktop(): void {
    this.userId = undefined;
    closeOverlays();
    this.stack.setRoot(QvInitComponent);
  }

  /** One login page serves every request that waits; without a request the user has signed out. */
  private askForLogin(request?: WaitingRequest): void {
    if (request) this.waiting.push(request);
    else {
      // Must come before the next openDesktop, which would return early while `opening` is not
      // closed. It also keeps a late profile from bringing the desktop back after the sign-out.
      this.opening.unsubscribe();
      this.leaveDesktop();
    }
    if (this.isLoginShown) return;
    // Set before the page has loaded, so that further requests only join the list.
    this.isLoginShown = true;
    this.stack
      .present(() => import('@app/auth/login.page'), {}, { isRequired: true })
      .subscribe({ complete: () => this.goOn() });
  }

  private async mayWipe(owner: string): Promise<boolean> {
    // The import loads the service's code when it is first needed. After an await inject() no
    // longer works, hence the stored injector.
    const { UnsentRecordsService } = await import('../packages/unsent-records.service');
    return this.injector.get(UnsentRecordsService).mayWipeDataOf(owner);
  }

  private goOn(): void {
    this.isLoginShown = false;
    // If user 7 logs in again, the desktop stays as it was; if user 8 does, or no desktop was
    // open, a new one is built.
    if (!this.userId || this.auth.current()?.id !== this.userId) this.openDesktop();
    // splice(0) empties the list before the first request goes on, so one that needs a login again
    // joins a fresh list and is not released in this round.
    for (const request of this.waiting.splice(0)) {
      request.next(undefined);
      request.complete();
    }
    this.sendWaitingFiles();
  }
}
