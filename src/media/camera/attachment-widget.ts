import { Directive, Input, inject, type OnChanges, type OnDestroy } from '@angular/core';
import { AsyncSubject, concatMap, type Observable, type Subscription } from 'rxjs';
import { isVideo } from '@app/api/stored-file';
import type { FileRecord } from '@app/api/v2/file.model';
import { Dialogs, type Choice } from '@app/core/dialogs';
import { Velmor } from '@app/core/velmor';
import { CANCELLED } from '@app/platform/choose-files';
import type { AttachmentSource } from '../files/attachment-source';
import { AttachmentSources } from '../files/attachment-sources';
import type { FilesModule } from '../files/files-module';
import { PhotoService, type CaptureOptions } from './photo.service';
import { PhotoSource } from './photo-source';
import { videoPicture } from './video-picture';
import type { ViewerEntry } from './viewer-entry';

export type Done = (isTaken: boolean) => void;

const LISTING_FAILED = '网络异常，请检查';

/** How long a widget waits for further answers before it tells its host what it shows. */
const QUIET = 300;

/**
 * The files of one group: listed, taken, shown and deleted. The widgets differ in where the files lie, how they look and
 * what they tell their hosts.
 */
@Directive()
export abstract class AttachmentWidget implements OnChanges, OnDestroy {
  /** Nothing is listed without one. */
  @Input() group?: string | null;
  /** Keeps the files on the phone until the upload of this business module; without it they go to the server at once. */
  @Input() local?: FilesModule | null;
  /** Only shows the files. */
  @Input() isView = false;

  imgsContainer: FileRecord[] = [];
  emptyText = '无法联网';

  readonly filePhoto = inject(PhotoService);
  protected readonly sources = inject(AttachmentSources);
  protected readonly dialogs = inject(Dialogs);
  protected source?: AttachmentSource;

  private shownGroup?: string | null;
  private listing?: Subscription;
  private quiet?: ReturnType<typeof setTimeout>;

  protected abstract openSource(): AttachmentSource;

  /** Tells the host: of a list some time after it has arrived, of a change at once. */
  protected tell(_event: 'listed' | 'added' | 'deleted'): void {
    // Some widgets have nothing to tell.
  }

  /** A new file is where it belongs. */
  protected arrived(): void {
    // Most hosts are told as soon as the file is safe on the phone.
  }

  /** Lists the group again; hosts call it when they have changed its records. */
  ngOnChanges(): void {
    this.listing?.unsubscribe();
    if (this.group !== this.shownGroup) {
      clearTimeout(this.quiet);
      this.imgsContainer = [];
      this.shownGroup = this.group;
    }
    if (!this.group) return;
    this.source = this.openSource();
    this.listing = this.source.list(this.group).subscribe({
      next: (files) => {
        this.show(files);
        this.emptyText = '未上传照片';
        clearTimeout(this.quiet);
        this.quiet = setTimeout(() => this.tell('listed'), QUIET);
      },
      error: (failure) => {
        Velmor.error()(failure);
        this.emptyText = LISTING_FAILED;
      },
    });
  }

  ngOnDestroy(): void {
    this.listing?.unsubscribe();
    clearTimeout(this.quiet);
  }

  get loading(): boolean {
    return !!this.listing && !this.listing.closed;
  }

  get isListingFailed(): boolean {
    return this.emptyText === LISTING_FAILED;
  }

  pictureOf(file: FileRecord): string {
    return isVideo(file) ? videoPicture() : (file.url ?? '');
  }

  isFailed(file: FileRecord): boolean {
    return !!this.source?.isFailed(file);
  }

  /** The first file that has not reached its server, for layouts that don't show each one. */
  get failed(): FileRecord | undefined {
    return this.imgsContainer.find((file) => this.isFailed(file));
  }

  /** What a tap on a file does: one that has not reached its server can be sent again. */
  open(file: FileRecord, event?: Event): void {
    if (!this.isFailed(file)) return this.playPhoto(file, event);
    event?.stopPropagation();
    const choices: Choice<() => void>[] = [
      { text: '重新上传', value: () => void this.add(file).subscribe({ error: Velmor.error() }) },
      { text: '查看', value: () => this.playPhoto(file) },
      { text: '删除', value: () => this.delete(file), isDestructive: true },
    ];
    this.dialogs.choose(choices, '上传失败').subscribe((act) => act());
  }

  /** Opens the viewer at a file, or at the first one. */
  playPhoto(file?: FileRecord | null, event?: Event): void {
    event?.stopPropagation();
    this.viewPhotos(this.imgsContainer, file);
  }

  protected viewPhotos(files: FileRecord[], file?: FileRecord | null): void {
    const shown = [...files];
    const { source } = this;
    this.filePhoto.viewPhoto(
      shown.map((one) => this.viewerEntry(one)),
      !this.isView,
      Math.max(0, file ? shown.indexOf(file) : 0),
      (index) => this.delete(shown[index], source),
    );
  }

  protected viewerEntry(file: FileRecord): ViewerEntry {
    const isClip = isVideo(file);
    return {
      url: this.source!.viewerAddress(file),
      thumb: isClip ? videoPicture() : undefined,
      isVideo: isClip,
    };
  }

  /** Takes new files into the group. */
  protected capture(source: number, height?: number, options?: CaptureOptions, done?: Done): void {
    const { group, source: target } = this;
    if (!group) return this.dialogs.toast('记录尚未加载，请稍后再拍');
    this.filePhoto
      .getPhoto(false, source, height, options)
      .pipe(concatMap((photo) => this.add(this.prepare({ ...photo, group }), target)))
      .subscribe({
        complete: () => done?.(true),
        error: (failure) => {
          if (failure !== CANCELLED) {
            Velmor.error()(failure);
            this.dialogs.toast(source === PhotoSource.Album ? '照片读取失败' : '拍摄失败');
          }
          done?.(false);
        },
      });
  }

  /** Completes a new record. */
  protected prepare(file: FileRecord): FileRecord {
    return file;
  }

  /** Completes once the file is safe on the phone; its upload goes on by itself, also when the page closes. */
  protected add(file: FileRecord, source = this.source): Observable<FileRecord> {
    const kept = new AsyncSubject<FileRecord>();
    let isKept = false;
    source!.add(file).subscribe({
      next: (added) => {
        isKept = true;
        if (added.group === this.group && !this.imgsContainer.includes(added)) {
          this.imgsContainer = [...this.imgsContainer, added];
          this.tell('added');
        }
        this.renewListing();
        kept.next(added);
        kept.complete();
      },
      complete: () => {
        this.renewListing();
        this.arrived();
      },
      error: (failure) => {
        if (isKept) {
          Velmor.error()(failure);
          this.dialogs.toast('上传失败，请点击照片重试');
        } else kept.error(failure);
      },
    });
    return kept;
  }

  protected show(files: FileRecord[]): void {
    this.imgsContainer = files;
  }

  /** A list that was asked for before a change does not know of it. */
  private renewListing(): void {
    if (this.loading) this.ngOnChanges();
  }

  protected delete(file: FileRecord, source = this.source): void {
    source!.remove(file).subscribe({
      next: () => {
        this.imgsContainer = this.imgsContainer.filter((other) => other !== file);
        this.tell('deleted');
        this.ngOnChanges();
      },
      error: (failure) => {
        Velmor.error()(failure);
        Velmor.events.emit('message:toast', { message: '删除失败!' });
      },
    });
  }
}
