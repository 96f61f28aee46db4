/*
 * Lists the cameras of one project and plays those that are online. The project comes either from
 * the navigation, as item, or from a parent's template, as projects; ngOnInit settles on one and
 * only then loads the cameras. A tap joins the loaded cameras with the platform parameters, starts
 * the player on the tapped one, and opens a page for every picture it delivers.
 */
import { Component, Input, inject, type OnInit } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { NgTemplateOutlet } from '@angular/common';
import { catchError, map, of, shareReplay, switchMap } from 'rxjs';
import { Api } from '@app/api/api';
import type { OnlineCamera, VideoProject } from '@app/api/v2/files/video.model';
import { Dialogs } from '@app/core/dialogs';
import { Navigator } from '@app/core/navigator';
import { AuthService } from '@app/core/user/auth-service';
import { Velmor } from '@app/core/velmor';
import { settings } from '@app/settings';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { PageHeader } from '@app/widgets/page-header.component';
import { isOnline, playerCameras } from './player-cameras';
import { VideoMonitorPlayService } from './video-monitor-play.service';

/** The cameras of a project: a page of its own, or with `projects` a part of another one. */
@Component({
  selector: 'video-monitor-list',
  imports: [IonContent, IonIcon, LoadState, NgTemplateOutlet, PageHeader],
  template: `
    @if (projects) {
      <ng-container [ngTemplateOutlet]="cameras" />
    } @else {
      <page-header [title]="project.projectName" />
      <ion-content><ng-container [ngTemplateOutlet]="cameras" /></ion-content>
    }
    <ng-template #cameras>
      <div class="list">
        @for (camera of videos.value; track camera.camersId) {
          @if (isOnline(camera)) {
            <button class="row arrow" (click)="goCamera(camera)">
              <ion-icon name="qv-video-surveillance"></ion-icon>
              <span class="text">{{ camera.name }}</span>
            </button>
          } @else {
            <div class="row disabled">
              <span class="text">{{ camera.name }}</span>
            </div>
          }
        }
      </div>
      <load-state [of]="videos" />
    </ng-template>
  `,
})
export default class VideoMonitorListComponent implements OnInit {
  /** A single project. */
  @Input() projects?: VideoProject;
  /**
   * Set when the page is opened through the navigator, as the project list does.
   */
  item?: VideoProject;

  /**
   * The project in use, assigned in ngOnInit. The template and the query both read it.
   */
  project!: VideoProject;
  /**
   * Templates reach only members of the class, so the imported function is repeated here.
   */
  readonly isOnline = isOnline;

  private readonly api = inject(Api);
  private readonly auth = inject(AuthService);
  private readonly nav = inject(Navigator);
  private readonly dialogs = inject(Dialogs);
  private readonly player = inject(VideoMonitorPlayService);

  readonly videos = loader<OnlineCamera[]>(() => {
    // The fallback to an empty object lets the query run with an undefined party when there is no
    // current user.
    const { partyId } = this.auth.current()?.enterprise ?? {};
    return this.api.sourceExtension.queryOnlineVideo(partyId, null, this.project.engSourceID);
  }, []);

  /** Where the camera platforms are. The player can do without. */
  private readonly parameters = this.api.systems._queryParameters(settings.city, 'VideoProvider').pipe(
    shareReplay(1),
    catchError((failure) => {
      // The catch stands after shareReplay, which keeps a good answer for later taps but not a
      // failure. So each tap after a failure asks again, and meanwhile the empty list lets playing
      // go on.
      Velmor.error()(failure);
      return of([]);
    }),
  );

  ngOnInit(): void {
    // The item from the navigation wins over the input. One of the two must be set, since loading
    // reads the project's engSourceID.
    this.project = (this.item ?? this.projects)!;
    this.videos.load();
  }

  /** Each picture that is taken in the player opens a page for enforcement by it. */
  goCamera(camera: OnlineCamera): void {
    // The player gets the whole list, so the user isn't bound to one camera. The start index is
    // looked up by id in the converted list, not in videos, because it must be a position in the
    // list that the player receives.
    this.parameters
      .pipe(
        map((parameters) => playerCameras(this.videos.value, parameters)),
        switchMap((list) =>
          this.player.play(
            list.findIndex(({ id }) => id === camera.camersId),
            list,
          ),
        ),
      )
      .subscribe({
        // Runs once for every picture. Failed parameters are caught earlier, so the toast below is
        // about building the list or playing.
        next: (data) => this.nav.push(() => import('../signature/screen-shot.component'), { item: camera, data }),
        error: Velmor.error(() => this.dialogs.toast('视频播放失败，请稍后重试')),
      });
  }
}
