/*
 * Lists the measured values of a batch with a name and a thumbnail each, and opens the detail of
 * the one that is tapped. `entries` fetches the values, drops those that stand for no target, and
 * then looks up one photo per value. The rows appear together, in the order of the values, once
 * the last lookup has completed.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { catchError, concatMap, forkJoin, map, of, type Observable } from 'rxjs';
import { Api } from '@app/api/api';
import { BatchType, type MeasuredPoint } from '@app/api/v2/checks/batch.model';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { firstPhoto } from '@app/media/files/first-photo';
import { PreloadImageComponent } from '@app/media/viewer/preload-image.component';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { PageHeader } from '@app/widgets/page-header.component';

/**
 * The full point is kept beside the two display fields, because `goTo` hands the entry on as the
 * detail page's data.
 */
type Entry = MeasuredPoint & { imgUrl: string; targetNames: string };

/** These hold data of the check itself. */
const NO_TARGETS = ['1', '2'];

/** Some forms keep the target's name where others keep a longitude. */
function nameOf({ lng, targetName, targetId }: MeasuredPoint): string {
  // A `lng` of "121.47" is a number, so the target's name is used, or its id if the name is empty.
  // A `lng` of "墙面" gives NaN and is shown as the name itself.
  return lng && Number.isNaN(Number(lng)) ? String(lng) : targetName || targetId;
}

/** The uploaded problems of one batch, each with its first photo. */
@Component({
  selector: 'batch-target-photos',
  imports: [IonContent, LoadState, PageHeader, PreloadImageComponent],
  template: `
    <page-header title="问题清单" />
    <ion-content>
      <div class="sub-title">已上传记录</div>
      <div class="list">
        @for (entry of data.value; track $index) {
          <button class="row arrow" (click)="goTo(entry)">
            <preload-image [class.image]="entry.imgUrl" [src]="entry.imgUrl" [width]="56" />
            <span class="text">
              {{ entry.targetNames }}
              <small>{{ entry.regionFullName }}</small>
            </span>
          </button>
        }
      </div>
      <load-state [of]="data" empty="暂无已上传记录" />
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
export default class BatchTargetPhotosPage implements OnInit {
  detailsData!: { batchId: string; libraryId?: string };
  /** The batch's business; the daily safety check when missing. */
  type?: number;

  private readonly api = inject(Api);
  private readonly nav = inject(Navigator);

  /**
   * The arrow function puts off reading `detailsData` until loading starts, as the opener's values
   * aren't there yet when fields are initialised.
   */
  readonly data = loader(() => this.entries(), []);

  ngOnInit(): void {
    this.data.load();
  }

  goTo(data: Entry): void {
    this.nav.push(() => import('./batch-result-rectify-detail.page'), { data, id: data.id });
  }

  private entries(): Observable<Entry[]> {
    const { batchId, libraryId } = this.detailsData;
    // With `||` a type of 0 falls back to the default too.
    const type = this.type || BatchType.DailySafetyCheck;
    const entryOf = (value: MeasuredPoint) =>
      this.firstPhoto(value.groupId).pipe(map((imgUrl) => ({ ...value, imgUrl, targetNames: nameOf(value) })));
    // `forkJoin` completes without emitting when it gets an empty list, so that case is answered
    // with an empty array; otherwise the loader would never receive a value. A null answer is
    // treated as an empty list.
    return this.api.batchs
      .targetValues(Velmor.enterpriseId, type, null, batchId, null, null, null, null, libraryId)
      .pipe(
        map((values) => (values ?? []).filter(({ targetId }) => !NO_TARGETS.includes(targetId))),
        concatMap((values) => (values.length ? forkJoin(values.map(entryOf)) : of([]))),
      );
  }

  /** A photo that can't be listed costs no row. */
  private firstPhoto(group?: string): Observable<string> {
    // Values without a group cost no request. The empty address hides the thumbnail but keeps its
    // space, so the texts stay aligned. Errors have to end here, since a single failing lookup
    // would make `forkJoin` fail for the whole list.
    if (!group) return of('');
    return firstPhoto(this.api, group).pipe(
      map((address) => address ?? ''),
      catchError(() => of('')),
    );
  }
}
