/*
 * Lists projects that are fetched in one query, unfolds one at a time to its engineerings, and
 * opens the people of the engineering that is chosen. The page holds its lists as plain fields
 * filled by subscriptions, and the template filters the projects by the search text without asking
 * again. Both fetches share one way of reporting a failure.
 */
import { SlicePipe } from '@angular/common';
import { Component, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import type { Subscription } from 'rxjs';
import type { RecorderEngineering, RecorderProject } from '@app/api/v2/recorder.model';
import { VideoPlatform } from '@app/api/video-platform';
import { Dialogs } from '@app/core/dialogs';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { MoreRows } from '@app/widgets/more-rows.component';
import { PageHeader } from '@app/widgets/page-header.component';
import { SearchFilterPipe } from '@app/widgets/search/search-filter.pipe';
import { VelmorSearchbarComponent } from '@app/widgets/search/velmor-searchbar.component';

/** The projects whose people carry video recorders, each with its engineerings. */
@Component({
  selector: 'safety-video-project',
  imports: [IonButton, IonContent, MoreRows, PageHeader, SearchFilterPipe, SlicePipe, VelmorSearchbarComponent],
  template: `
    <page-header title="工程选择">
      <velmor-searchbar belowTitle (outPut)="search = $event" />
    </page-header>
    <ion-content>
      @let found = project | searchFilter: search : ['projectName'];
      <div class="list">
        @for (one of found | slice: 0 : more.shown; track one.projectId) {
          @let isOpen = one === opened;
          <button class="row fold" [attr.aria-expanded]="isOpen" (click)="expand(one)">
            <span class="text">{{ one.projectName }}</span>
          </button>
          @if (isOpen) {
            @for (engineering of engineeringList; track engineering.gcid) {
              <div class="row engineering">
                <span class="text">{{ engineering.gcmc }}</span>
                <ion-button size="small" fill="outline" (click)="goto(engineering)">查看</ion-button>
              </div>
            }
          }
        }
      </div>
      <more-rows #more [of]="found.length" />
    </ion-content>
  `,
  styles: `
    .engineering {
      padding-left: 32px;
    }
  `,
})
export default class SafetyVideoProjectPage implements OnInit {
  project: RecorderProject[] = [];
  /**
   * Compared by identity in the template, so at most one project is unfolded. Tapping it again
   * fetches its engineerings anew and leaves it open.
   */
  opened?: RecorderProject;
  engineeringList: RecorderEngineering[] = [];
  search = '';

  private readonly platform = inject(VideoPlatform);
  private readonly dialogs = inject(Dialogs);
  private readonly nav = inject(Navigator);
  /**
   * The running fetch of engineerings, held so that opening another project can end it.
   */
  private loading?: Subscription;

  ngOnInit(): void {
    // A single page of 10000 stands for the whole list. If the query fails, project stays empty
    // and the user gets the toast.
    this.platform
      .projects({ pageSize: 10000, currPage: 1 })
      .pipe(this.dialogs.loading())
      .subscribe({ next: ({ records }) => (this.project = records), error: (failure) => this.fail(failure) });
  }

  expand(project: RecorderProject): void {
    // Without this, a slow answer for the project opened before could arrive late and put its
    // engineerings under the one opened now.
    this.loading?.unsubscribe();
    this.opened = project;
    // Emptied at once, because the template shows this list under whichever project is open; the
    // old rows would otherwise stand there until the answer comes, or for good if it fails.
    this.engineeringList = [];
    this.loading = this.platform
      .engineerings(project.projectId)
      .subscribe({ next: (all) => (this.engineeringList = all), error: (failure) => this.fail(failure) });
  }

  goto(item: RecorderEngineering): void {
    this.nav.push(() => import('./camera-staff.page'), { item });
  }

  private fail(failure: unknown): void {
    // Velmor.error() returns a handler, which is then called with the failure; the toast tells the
    // user.
    Velmor.error()(failure);
    this.dialogs.toast('加载失败');
  }
}
