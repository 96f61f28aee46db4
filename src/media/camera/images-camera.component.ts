import { Component, EventEmitter, Input, Output, inject } from '@angular/core';
import { isPicture } from '@app/api/stored-file';
import type { FileRecord } from '@app/api/v2/files/file.model';
import type { Choice } from '@app/core/dialogs';
import { Navigator } from '@app/core/navigator';
import { AuthService } from '@app/core/user/auth-service';
import { Velmor } from '@app/core/velmor';
import { PhotoSource } from '@app/platform/camera/photo-source';
import type { CaptureOptions } from '../capture/photo.service';
import { openDocument } from '../documents/open-document';
import type { AttachmentSource } from '../files/attachment-source';
import { PreloadImageComponent } from '../viewer/preload-image.component';
import { AttachmentWidget, type Done } from './attachment-widget';
import { PhotoCellComponent } from './photo-cell.component';
import { PhotoGridComponent } from './photo-grid.component';
import { uploaderRemark, wordLines } from './remark/photo-remark';

const SOURCES: Choice<number>[] = [
  { text: '拍照', value: PhotoSource.Camera },
  { text: '从相册选择', value: PhotoSource.Album },
  { text: '视频(请竖屏拍摄)', value: PhotoSource.Video },
];

/**
 * The photos, videos and documents of a record. With `local` they are kept on the phone for the upload of the business
 * module, otherwise they lie on the file server, or on the document server at `redirectUrl`.
 */
@Component({
  selector: 'images-camera',
  imports: [PhotoCellComponent, PhotoGridComponent, PreloadImageComponent],
  templateUrl: './images-camera.component.html',
  styleUrl: './images-camera.component.css',
})
export class ImagesCameraComponent extends AttachmentWidget {
  /** A bit set of `PhotoSource`; by default as configured. */
  @Input() sourceType?: number | null;
  /** Most photos to choose from the album at once. */
  @Input() max?: string | number | null;
  /** Keeps photos unmarked, and a copy in the phone's album. */
  @Input() isPrimary?: boolean;
  /** Accepted from the pages that give it; photos are never edited here. */
  @Input() edit = false;
  /** The height of the preview box in pixels. */
  @Input() height?: number;
  @Input() cameraOptions?: CaptureOptions | null;
  /** Written into the photos that the camera takes. */
  @Input() mark?: string;
  /** Online, lists every group that begins with `group`. */
  @Input() startWith = false;
  /** Shows only the pictures, and counts the other files with them. */
  @Input() isOnline = false;
  /** The files are signatures, which open no viewer. */
  @Input() ifsignature = false;
  /** The address of the document server that holds the files. */
  @Input() redirectUrl?: string | null;
  /** Lists the files by name, to open documents. */
  @Input() seepdf?: boolean;
  /** Accepted from the pages that give it: the document server at `redirectUrl`. */
  @Input() index?: number;
  /** Shows only so many thumbnails. */
  @Input() maxShowLen?: number;
  /** One small box with this caption instead of a row of thumbnails. */
  @Input() singleText?: string;
  /** One preview box instead of a row of thumbnails. */
  @Input() showNumber?: boolean;

  /** How many files there are, and the files. */
  @Output() readonly imgsContLength = new EventEmitter<number>();
  @Output() readonly imgs = new EventEmitter<FileRecord[]>();
  @Output() readonly imagesChange = new EventEmitter<FileRecord[]>();
  /** When the first file was made. */
  @Output() readonly update = new EventEmitter<FileRecord['creationTime']>();

  protected readonly auth = inject(AuthService);
  private readonly nav = inject(Navigator);
  private others: FileRecord[] = [];
  /** The note that the page gives. */
  protected text = '';

  /** The note on each new photo, one word a line. */
  @Input()
  get remark(): string {
    return this.text || uploaderRemark(this.auth.current()?.userName);
  }
  set remark(text: string | null | undefined) {
    this.text = this.cleanRemark(text ?? '');
  }

  get addLabel(): string {
    return this.sourceType === PhotoSource.Video ? '录像' : '拍照';
  }

  /** Asks for the source when there are several. `done` learns whether something was taken; giving up the choice tells nothing. */
  addPhoto(done?: Done): void {
    if (this.singleText && this.isView) return this.playPhoto();
    const sources = this.getChooser();
    if (sources.length < 2) return this.take(sources[0]?.value ?? PhotoSource.Camera, done);
    this.dialogs.choose(sources, '请选择来源').subscribe((source) => this.take(source, done));
  }

  getChooser(): Choice<number>[] {
    const allowed = this.sourceType ?? Velmor.config.get('camera:chooser') ?? 0;
    return SOURCES.filter(({ value }) => value & allowed);
  }

  override playPhoto(file?: FileRecord | null, event?: Event): void {
    if (!this.ifsignature) super.playPhoto(file, event);
  }

  viewfile(file: FileRecord): void {
    openDocument(file, this.redirectUrl, this.nav, this.dialogs);
  }

  isImage(file: FileRecord): boolean {
    return !this.isOnline || !!file.type?.startsWith('image/') || isPicture(file);
  }

  protected take(source: number, done?: Done): void {
    const { cameraOptions, mark, isPrimary, max } = this;
    const options = { ...cameraOptions, text: mark, isPrimary, max: Number(max) || undefined };
    this.capture(source, options, done);
  }

  protected cleanRemark(text: string): string {
    return wordLines(text);
  }

  protected override completion(): (file: FileRecord) => FileRecord {
    const { remark } = this;
    return (file) => ({ ...file, remark });
  }

  protected openSource(): AttachmentSource {
    if (this.redirectUrl) return this.sources.documentServer(this.redirectUrl);
    if (this.local) return this.sources.local(this.local, !this.isView);
    return this.sources.fileServer({ startWith: this.startWith });
  }

  protected override show(files: FileRecord[]): void {
    super.show(files.filter((file) => this.isImage(file)));
    this.others = files.filter((file) => !this.isImage(file));
  }

  protected override tell(event: 'listed' | 'added' | 'deleted'): void {
    if (event === 'deleted') return;
    const files = this.imgsContainer;
    if (event === 'added') this.imagesChange.emit(files);
    else if (files.length) this.update.emit(files[0].creationTime);
    if (event === 'added' || !this.isOnline) this.imgs.emit(files);
    this.imgsContLength.emit(files.length + this.others.length);
  }
}
