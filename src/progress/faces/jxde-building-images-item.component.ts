/*
 * Shows the photos of one kind on one face as a button with the first photo's thumbnail and the
 * number of photos. Loading starts once, when the item is created, and turns the file records into
 * entries that serve both the thumbnail and the viewer. On the way the time of the first record
 * goes out through `update`, so the parent can date the face. A tap opens the viewer, or loads
 * again after a failure.
 */
import { Component, EventEmitter, inject, Input, Output, type OnInit } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { map, tap } from 'rxjs';
import { Api } from '@app/api/api';
import { BatchType } from '@app/api/v2/checks/batch.model';
import type { FileRecord } from '@app/api/v2/files/file.model';
import { listOf } from '@app/core/local/transfer/download-table';
import { toast } from '@app/core/toast';
import { Velmor } from '@app/core/velmor';
import { PhotoService } from '@app/media/capture/photo.service';
import { PreloadImageComponent } from '@app/media/viewer/preload-image.component';
import { dayOf } from '@app/widgets/dates/date-range';
import { loader } from '@app/widgets/loading/loader';

/** The photos of one kind on one face: the newest as a thumbnail, which opens them all. */
@Component({
  selector: 'jxde-building-images-item',
  imports: [IonIcon, IonSpinner, PreloadImageComponent],
  template: `
    <button (click)="files.isFailed ? files.retry() : playPhoto()">
      <span class="picture">
        @if (files.value?.[0]; as newest) {
          <preload-image [src]="newest.thumb" />
        } @else if (files.isFailed) {
          <span>
            加载失败
            <br />
            重试
          </span>
        } @else if (files.hasAnswer) {
          <ion-icon name="qv-picture" />
        } @else {
          <ion-spinner aria-label="正在加载" />
        }
      </span>
      {{ files.value?.length }}{{ title }}
    </button>
  `,
  styles: `
    button {
      width: 100%;
      max-width: 80px;
      font-size: 14px;
    }
    .picture {
      display: grid;
      place-items: center;
      margin-bottom: 4px;
      overflow: hidden;
      border-radius: 6px;
      background: var(--page);
      color: var(--text-soft);
      aspect-ratio: 1;
    }
    preload-image {
      width: 100%;
    }
    ion-icon {
      color: var(--line-strong);
      font-size: 32px;
    }
  `,
  host: { '[attr.title]': 'null' },
})
export class JxdeBuildingImagesItemComponent implements OnInit {
  @Input({ required: true }) title!: string;
  @Input({ required: true }) regionId!: string;
  /** One of `FacePhotos`. */
  @Input({ required: true }) flags!: number;
  /** From 1. */
  @Input({ required: true }) face!: number;
  /** When the newest photo was taken. */
  @Output() readonly update = new EventEmitter<FileRecord['creationTime']>();

  private readonly api = inject(Api);
  private readonly photos = inject(PhotoService);

  /**
   * The face is sent as its bit, `2 ** face`: face 1 is 2 and face 3 is 8. A shift would wrap from
   * face 32 on. The first record is taken as the newest. Its time is emitted before the mapping,
   * since the entries keep the time only inside their text; an empty list emits nothing.
   */
  readonly files = loader(() => {
    const { regionId, face, flags } = this;
    return listOf(
      this.api.progres.libraryProgressFileEpc(
        Velmor.enterpriseId,
        BatchType.ProcedureAcceptance,
        regionId,
        2 ** face,
        flags,
      ),
    ).pipe(
      tap(([newest]) => newest && this.update.emit(newest.creationTime)),
      map((files) => files.map((file) => this.entryOf(file))),
    );
  });

  /**
   * A later change of the inputs does not load again. The parent tracks its face cards by
   * identity, so freshly loaded cards come with new items, and those load for themselves.
   */
  ngOnInit(): void {
    this.files.load();
  }

  /**
   * The button comes here unless loading has failed. An empty list gets a short message instead of
   * a viewer with nothing in it.
   */
  playPhoto(): void {
    if (this.files.isEmpty) toast('暂无照片');
    else this.photos.viewPhoto(this.files.value);
  }

  /**
   * Both addresses belong to the same upload, asked for with 100 for the button and 800 for the
   * viewer. The caption is the day, followed by `displayName` in brackets if there is one.
   */
  private entryOf({ uniqueId, creationTime, displayName }: FileRecord) {
    return {
      thumb: this.api.upload.thumb(uniqueId, 100),
      url: this.api.upload.thumb(uniqueId, 800),
      alt: dayOf(creationTime) + (displayName ? `(${displayName})` : ''),
    };
  }
}
