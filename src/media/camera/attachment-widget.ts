import { Directive, Input, inject, type OnChanges, type OnDestroy } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { AsyncSubject, concatMap, finalize, type Observable, type Subscription } from 'rxjs';
import { isOnServer, isVideo } from '@app/api/stored-file';
import type { FileRecord } from '@app/api/v2/files/file.model';
import type { NetworkService } from '@app/core/connection/network-service';
import { Dialogs, type Choice } from '@app/core/dialogs';
import { Velmor } from '@app/core/velmor';
import { notDone } from '@app/widgets/loading/not-loaded';
import { PhotoSource } from '@app/platform/camera/photo-source';
import { CANCELLED } from '@app/platform/files/choose-files';
import { failureText } from '@app/widgets/sender';
import { PhotoService, type CaptureOptions } from '../capture/photo.service';
import type { AttachmentSource } from '../files/attachment-source';
import { AttachmentSources } from '../files/attachment-sources';
import type { FilesModule } from '../files/files-module';
import { videoPicture } from '../viewer/video-picture';
import type { ViewerEntry } from '../viewer/viewer-entry';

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

  /** The files that are listed. */
  imgsContainer: FileRecord[] = [];
  emptyText = '无法联网';

  readonly filePhoto = inject(PhotoService);
  protected readonly sources = inject(AttachmentSources);
  protected readonly dialogs = inject(Dialogs);
  protected source?: AttachmentSource;

  private shownGroup?: string | null;
  private listing?: Subscription;
  private quiet?: ReturnType<typeof setTimeout>;
  /** The ids of the files that are being deleted. */
  private readonly leaving = new Set<string>();
  /** Set while the widget waits for a connection to list its files. */
  private stopWaiting?: () => void;

  constructor() {
    // Some widgets list every group that begins with theirs.
    this.sources.changes.pipe(takeUntilDestroyed()).subscribe(({ group, by }) => {
      if (by !== this && this.group && group.startsWith(this.group)) this.ngOnChanges();
    });
  }

  protected abstract openSource(): AttachmentSource;

  /** Tells the host: of a list some time after it has arrived, of a change at once. */
  protected tell(_event: 'listed' | 'added' | 'deleted'): void {
    // Some widgets have nothing to tell.
  }

  /** Lists the group again; hosts call it when they have changed its records. */
  ngOnChanges(): void {
    this.stopListing();
    if (this.group !== this.shownGroup) {
      clearTimeout(this.quiet);
      this.imgsContainer = [];
      this.shownGroup = this.group;
    }
    if (!this.group) return;
    const { group } = this;
    const source = (this.source = this.openSource());
    this.listing = source.list(group).subscribe({
      next: (files) => {
        this.show(files.map((file) => this.asShown(file)));
        this.tellReturned(files);
        this.emptyText = '未上传照片';
        clearTimeout(this.quiet);
        this.quiet = setTimeout(() => this.tell('listed'), QUIET);
      },
      error: (failure) => {
        Velmor.error()(failure);
        this.emptyText = LISTING_FAILED;
        if (!this.imgsContainer.length) this.listing = source.waiting?.(group).subscribe((files) => this.show(files));
        const retry = (network: NetworkService) => network.modeIsOnline() && this.ngOnChanges();
        this.stopWaiting = Velmor.events.on('network:changed', retry, this);
      },
    });
  }

  ngOnDestroy(): void {
    this.stopListing();
    clearTimeout(this.quiet);
  }

  get loading(): boolean {
    return !!this.listing && !this.listing.closed;
  }

  /** What stands in the place of photos. */
  get emptyNote(): string {
    return this.loading ? '正在加载' : this.emptyText;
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

  isLeaving({ id }: FileRecord): boolean {
    return this.leaving.has(id);
  }

  /** The first file that has not reached its server, for layouts that don't show each one. */
  get failed(): FileRecord | undefined {
    return this.imgsContainer.find((file) => this.isFailed(file));
  }

  /** What a tap on a file does: one that has not reached its server can be sent again. */
  open(file: FileRecord, event?: Event): void {
    if (!this.isFailed(file)) return this.playPhoto(file, event);
    event?.stopPropagation();
    if (this.isLeaving(file)) return;
    const choices: Choice<() => void>[] = [
      { text: '重新上传', value: () => void this.add(file).subscribe({ error: Velmor.error() }) },
      { text: '查看', value: () => this.playPhoto(file) },
    ];
    if (!this.isView) choices.push({ text: '删除', value: () => this.delete(file), isDestructive: true });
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
  protected capture(source: number, options?: CaptureOptions, done?: Done): void {
    const { group, source: target } = this;
    if (!group) {
      this.dialogs.toast('记录尚未加载，请稍后再拍');
      return done?.(false);
    }
    const complete = this.completion();
    const { creationTime, ...record } = complete({ group, creationTime: new Date() } as FileRecord);
    this.filePhoto
      .getPhoto({ table: this.local?.files.table, record }, source, options)
      .pipe(concatMap((photo) => this.add(complete({ ...photo, group }), target)))
      .subscribe({
        complete: () => done?.(true),
        error: (failure) => {
          if (failure !== CANCELLED) {
            Velmor.error()(failure);
            const message = source === PhotoSource.Album ? '照片读取失败' : '拍摄失败';
            this.dialogs.toast(failureText(failure, message));
          }
          done?.(false);
        },
      });
  }

  /**
   * Returns what completes each new record. Asked before the camera opens: by the time a photo arrives, the widget may
   * show another record.
   */
  protected completion(): (file: FileRecord) => FileRecord {
    return (file) => file;
  }

  /** Completes once the file is safe on the phone; its upload goes on by itself, also when the page closes. */
  protected add(file: FileRecord, source = this.source): Observable<FileRecord> {
    const kept = new AsyncSubject<FileRecord>();
    let isKept = false;
    source!.add(file).subscribe({
      next: (added) => {
        isKept = true;
        // A list that came meanwhile may have it already.
        if (added.group === this.group && !this.imgsContainer.some(({ id }) => id === added.id)) {
          this.imgsContainer = [...this.imgsContainer, added];
          this.tell('added');
        }
        this.renewListing();
        this.sources.changes.next({ group: added.group, by: this });
        kept.next(added);
        kept.complete();
      },
      complete: () => this.renewListing(),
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

  private tellReturned(files: FileRecord[]): void {
    if (this.isView || !files.some(({ id }) => id === this.filePhoto.returned)) return;
    this.filePhoto.returned = undefined;
    this.tell('added');
  }

  /** A server's address is signed anew for each list, and the web view would load every thumbnail again. */
  private asShown(file: FileRecord): FileRecord {
    const shown = this.imgsContainer.find(({ id, uniqueId }) => id === file.id && uniqueId === file.uniqueId);
    return shown && isOnServer(shown) && isOnServer(file) ? { ...file, url: shown.url } : file;
  }

  /** A list that was asked for before a change does not know of it. */
  private renewListing(): void {
    if (this.loading) this.ngOnChanges();
  }

  private stopListing(): void {
    this.listing?.unsubscribe();
    this.stopWaiting?.();
    this.stopWaiting = undefined;
  }

  /** A file that is on its way to a server has to arrive there first. */
  protected delete(file: FileRecord, source = this.source): void {
    // The end of an upload changes the record.
    const { id, group } = file;
    if (this.leaving.has(id)) return;
    this.leaving.add(id);
    const removal = source!.remove(file).pipe(finalize(() => this.leaving.delete(id)));
    removal.subscribe({
      next: () => {
        this.imgsContainer = this.imgsContainer.filter((other) => other !== file && other.id !== id);
        this.tell('deleted');
        this.ngOnChanges();
        this.sources.changes.next({ group, by: this });
      },
      error: notDone('删除失败!'),
    });
  }
}
