import { Component, inject, type OnInit } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { Api } from '@app/api/api';
import type { VideoProject } from '@app/api/v2/video.model';
import { AuthService } from '@app/core/auth-service';
import { Dialogs } from '@app/core/dialogs';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { EmptyState } from '@app/widgets/empty-state.component';
import { PageHeader } from '@app/widgets/page-header.component';
import { SearchFilterPipe } from '@app/widgets/search/search-filter.pipe';
import { VelmorSearchbarComponent } from '@app/widgets/search/velmor-searchbar.component';

/** The projects whose cameras can be watched. */
@Component({
  selector: 'project-list',
  imports: [EmptyState, IonContent, PageHeader, SearchFilterPipe, VelmorSearchbarComponent],
  template: `
    <page-header title="视频监控">
      <velmor-searchbar belowTitle (outPut)="search = $event" />
    </page-header>
    <ion-content>
      <div class="list">
        @for (one of project | searchFilter: search : ['projectName']; track one.engSourceID) {
          <button class="row arrow" (click)="goVideo(one)">
            <span class="text">{{ one.projectName }}</span>
          </button>
        }
      </div>
      @if (!project.length) {
        <empty-state />
      }
    </ion-content>
  `,
})
export default class ProjectListComponent implements OnInit {
  project: VideoProject[] = [];
  search = '';

  private readonly api = inject(Api);
  private readonly auth = inject(AuthService);
  private readonly nav = inject(Navigator);
  private readonly dialogs = inject(Dialogs);

  ngOnInit(): void {
    this.api.sourceExtension
      .queryOnlineVideoProject(this.auth.current()?.enterprise.partyId)
      .pipe(this.dialogs.loading())
      .subscribe({
        next: (projects) => (this.project = projects),
        error: Velmor.error(() => this.dialogs.toast('加载失败')),
      });
  }

  goVideo(item: VideoProject): void {
    this.nav.push(() => import('./video-monitor-list.component'), { item });
  }
}
