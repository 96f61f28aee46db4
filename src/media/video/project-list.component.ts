/*
 * Lists the projects that an enterprise has online cameras for, and opens one's cameras at a tap.
 * The loader is asked once, from ngOnInit, and its value runs through two pipes: the search filter
 * narrows it by projectName, then the slice cuts it to the rows that the more-rows widget allows.
 * Searching works on the loaded list and sends no new query.
 */
import { SlicePipe } from '@angular/common';
import { Component, inject, type OnInit } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { Api } from '@app/api/api';
import type { VideoProject } from '@app/api/v2/files/video.model';
import { Navigator } from '@app/core/navigator';
import { AuthService } from '@app/core/user/auth-service';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { MoreRows } from '@app/widgets/loading/more-rows.component';
import { PageHeader } from '@app/widgets/page-header.component';
import { SearchFilterPipe } from '@app/widgets/search/search-filter.pipe';
import { VelmorSearchbarComponent } from '@app/widgets/search/velmor-searchbar.component';

/** The projects whose cameras can be watched. */
@Component({
  selector: 'project-list',
  imports: [IonContent, LoadState, MoreRows, PageHeader, SearchFilterPipe, SlicePipe, VelmorSearchbarComponent],
  template: `
    <page-header title="视频监控">
      <velmor-searchbar belowTitle (outPut)="search = $event; more.restart()" />
    </page-header>
    <ion-content>
      @let found = project.value | searchFilter: search : ['projectName'];
      <div class="list">
        @for (one of found | slice: 0 : more.shown; track one.engSourceID) {
          <button class="row arrow" (click)="goVideo(one)">
            <span class="text">{{ one.projectName }}</span>
          </button>
        }
      </div>
      <more-rows #more [of]="found.length" />
      <load-state [of]="project" [isEmpty]="!found.length" />
    </ion-content>
  `,
})
export default class ProjectListComponent implements OnInit {
  /**
   * Written by the search bar in the template, which also restarts the row count, so that a new
   * result is shown from its first rows again.
   */
  search = '';

  private readonly api = inject(Api);
  private readonly auth = inject(AuthService);
  private readonly nav = inject(Navigator);

  /**
   * The enterprise is read when the query runs, not when the field is set. Without a current user
   * the optional chain passes undefined as the party.
   */
  readonly project = loader<VideoProject[]>(
    () => this.api.sourceExtension.queryOnlineVideoProject(this.auth.current()?.enterprise.partyId),
    [],
  );

  ngOnInit(): void {
    this.project.load();
  }

  goVideo(item: VideoProject): void {
    this.nav.push(() => import('./video-monitor-list.component'), { item });
  }
}
