/*
 * Turns the signed-in user into a menu of reports and opens the one that is tapped. Each emission
 * of the current user goes through `readerOf` and `menuFor`, and the result replaces `groups`,
 * which the template draws. A tap hands the whole entry to `open`, which either pushes its page
 * directly or lets `openBuildingChart` ask for a stage first.
 */
import { Component, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { Api } from '@app/api/api';
import { Dialogs } from '@app/core/dialogs';
import { Navigator } from '@app/core/navigator';
import { AuthService } from '@app/core/user/auth-service';
import { PageHeader } from '@app/widgets/page-header.component';
import { openBuildingChart } from './open-building-chart';
import { readerOf } from './reader';
import { menuFor, type ReportEntry, type ReportGroup } from './report-entry';
import { reportMenu } from './report-menu';

/** The tab 报表. A report opens over the tabs. */
@Component({
  selector: 'report-center',
  imports: [IonContent, IonIcon, PageHeader],
  template: `
    <page-header title="报表" [hasBack]="false" />
    <ion-content>
      @for (group of groups; track group.title) {
        <div class="sub-title">{{ group.title }}</div>
        <div class="list">
          @for (entry of group.entries; track entry) {
            <button class="row arrow" (click)="open(entry)">
              <ion-icon [name]="entry.icon" />
              <span class="text">{{ entry.text }}</span>
            </button>
          }
        </div>
      }
    </ion-content>
  `,
})
export default class ReportCenterPage {
  /**
   * Empty until the first user arrives, so the page starts with its header alone.
   */
  groups: ReportGroup[] = [];

  private readonly nav = inject(Navigator);
  private readonly api = inject(Api);
  private readonly dialogs = inject(Dialogs);

  constructor() {
    const auth = inject(AuthService);
    // `takeUntilDestroyed` without an argument needs an injection context, which is why the
    // subscription is made in the constructor and not in a later hook.
    auth.currentUser.pipe(takeUntilDestroyed()).subscribe((user) => {
      // The role type is read at the moment the user is emitted. A role that changes without a new
      // emission leaves the menu as it was.
      this.groups = menuFor(readerOf(user, auth.getRoleType()), reportMenu);
    });
  }

  open({ page, params, isChart }: ReportEntry): void {
    // A chart gets its page parameters from the building that is found, so `params` isn't passed
    // on here.
    if (isChart) openBuildingChart(this.nav, this.api, this.dialogs, page);
    else this.nav.root.push(page, params);
  }
}
