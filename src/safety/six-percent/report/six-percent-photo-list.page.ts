/*
 * Lists the problems it is handed and fetches a small photo for each. The rows are drawn from
 * `data` without waiting, while the photos gather in a record under the id of their problem. A tap
 * passes that id to the problem page, which loads the rest.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { catchError, EMPTY, from, mergeMap, scan, map, type Observable } from 'rxjs';
import { Api } from '@app/api/api';
import { Navigator } from '@app/core/navigator';
import { firstPhoto } from '@app/media/files/first-photo';
import { PreloadImageComponent } from '@app/media/viewer/preload-image.component';
import { EmptyState } from '@app/widgets/loading/empty-state.component';
import { loader } from '@app/widgets/loading/loader';
import { PageHeader } from '@app/widgets/page-header.component';

export interface ListedProblem {
  /** Of its result record. */
  id: string;
  /**
   * The group of its photos; without one no photo is requested.
   */
  groupId?: string;
  libraryName?: string;
  targetName?: string;
  regionName?: string;
}

/** By the id of the problem. */
type Thumbnails = Record<string, string | undefined>;

const THUMBNAIL = { size: 200 };

/** The problems of one target, each with its first photo. */
@Component({
  selector: 'six-percent-photo-list',
  imports: [EmptyState, IonContent, PageHeader, PreloadImageComponent],
  template: `
    <page-header title="问题列表" />
    <ion-content>
      <div class="list">
        @for (problem of data; track $index) {
          <button class="row arrow" (click)="goTo(problem)">
            @let url = thumbnails.value[problem.id];
            <preload-image [class.image]="url" [src]="url" [width]="56" />
            <span class="text">
              {{ problem.libraryName }}>{{ problem.targetName }}
              <small>{{ problem.regionName }}</small>
            </span>
          </button>
        }
      </div>
      @if (!data.length) {
        <empty-state />
      }
    </ion-content>
  `,
  styles: `
    preload-image {
      flex: none;
      border-radius: 6px;
    }
    preload-image:not(.image) {
      visibility: hidden;
    }
  `,
})
export default class SixPercentPhotoListPage implements OnInit {
  /**
   * Must be set before the page starts, as `ngOnInit` requests the photos from it.
   */
  data: ListedProblem[] = [];

  /**
   * The requests run side by side and may answer in any order. `scan` adds each answer to those
   * before: first { b }, then { b, a }. Without it every new photo would replace the earlier ones.
   */
  readonly thumbnails = loader<Thumbnails>(
    () =>
      from(this.data).pipe(
        mergeMap((problem) => this.thumbnailOf(problem)),
        scan((known, found) => ({ ...known, ...found })),
      ),
    {},
  );

  private readonly api = inject(Api);
  private readonly nav = inject(Navigator);

  ngOnInit(): void {
    this.thumbnails.load();
  }

  goTo({ id }: ListedProblem): void {
    this.nav.push(() => import('./six-percent-problem-view.page'), { target: id });
  }

  /** A photo that can't be listed hides only itself. */
  private thumbnailOf({ id, groupId }: ListedProblem): Observable<Thumbnails> {
    // Completes without a value, so the other photos go on. The picture is then only made
    // invisible and keeps its room in the row.
    if (!groupId) return EMPTY;
    // The error is caught inside the single request; if it reached `mergeMap`, it would end the
    // loading of all the photos.
    return firstPhoto(this.api, groupId, THUMBNAIL).pipe(
      map((url) => ({ [id]: url })),
      catchError(() => EMPTY),
    );
  }
}
