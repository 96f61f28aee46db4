import { Injectable, NgZone, inject } from '@angular/core';
import { concatAll, defer, finalize, firstValueFrom, lastValueFrom, type Observable } from 'rxjs';
import type { FileRecord } from '@app/api/v2/files/file.model';
import { Dialogs } from '@app/core/dialogs';
import { keepForms } from '@app/core/local/kept-forms';
import { LocalFiles } from '@app/core/local/local-files';
import { LocalTable, notSaved } from '@app/core/local/local-table';
import { contentPath } from '@app/core/local/storage/file-name';
import { Tables } from '@app/core/local/storage/tables';
import { PageModals } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { CoordTransform } from '@app/map/coordinates/coord-transform';
import { DeviceCamera } from '@app/platform/camera/device-camera';
import { readOrigin } from '@app/platform/camera/photo-origin';
import { PhotoSource } from '@app/platform/camera/photo-source';
import { redrawPicture } from '@app/platform/camera/redraw-picture';
import { CANCELLED } from '@app/platform/files/choose-files';
import { AttachmentSources } from '../files/attachment-sources';
import { displayAddress } from '../files/display-address';
import { fileAt } from '../files/file-at';
import type { ViewerEntry } from '../viewer/viewer-entry';

declare const GALLERY: boolean;

export interface CaptureOptions {
  /** Written into a photo that the camera takes, above `water`. */
  text?: string;
  /** Lines for the same place. */
  water?: string;
  /** Keeps the photo as it is, and a copy in the phone's album. */
  isPrimary?: boolean;
  /** Opens a photo for marking at once; by default as configured. */
  drawing?: boolean;
  /** Most photos to choose from the album. */
  max?: number;
  /** Of a video; 0 for as long as the user likes. */
  maxSeconds?: number;
}

/** Where a photo goes, as far as that is known before it is taken. */
export interface PhotoTarget {
  /** The files table that keeps it; missing where it is sent at once. */
  table?: string;
  /** What its record will say. */
  record: Pick<FileRecord, 'group'> & Partial<FileRecord>;
}

/** A photo that Android may give back only to the next run. */
interface AwaitedPhoto extends PhotoTarget {
  id: 'photo';
  table: string;
  options: CaptureOptions;
}

const MAX_PHOTOS = 10;
/** As large as the viewer ever shows a photo. */
const MAX_HEIGHT = 2048;
const CLIP_SECONDS = 5;

/** Takes new photos, videos and recordings into the app's files, and shows photos. */
@Injectable({ providedIn: 'root' })
export class PhotoService {
  /** For addresses of stored files. */
  readonly file = new LocalFiles(null, Velmor.enterpriseId, 'video-thumb');

  /** Whether the user is taking or choosing something. */
  isTaking = false;

  /** The id of a photo that the phone has given back to this run, until its page has been told. */
  returned?: string;

  private readonly camera = new DeviceCamera();
  private readonly dialogs = inject(Dialogs);
  private readonly modals = inject(PageModals);
  private readonly sources = inject(AttachmentSources);
  private readonly awaited = new LocalTable<AwaitedPhoto>('awaited_photo');

  constructor() {
    const zone = inject(NgZone);
    this.camera.onRestored((photo) => zone.run(() => this.finish(photo).catch(notSaved())));
  }

  /**
   * Yields a record without a group for each new file; fails with "cancel" when the user gives it up. The open forms are
   * kept before, since Android may end the app behind its camera.
   */
  getPhoto(target: PhotoTarget, source: number, options: CaptureOptions = {}): Observable<FileRecord> {
    return defer(async () => {
      this.isTaking = true;
      await keepForms(true).catch(notSaved());
      return this.capture(source, options, target);
    }).pipe(
      finalize(() => (this.isTaking = false)),
      concatAll(),
    );
  }

  /** Opens the full-screen viewer. With `isDeletable`, a tap on 删除 closes it and tells the index of the photo shown. */
  viewPhoto(
    entries: ViewerEntry[] | null | undefined,
    isDeletable = false,
    index = 0,
    onDelete?: (index: number) => void,
  ): void {
    if (!entries?.length) return;
    const shown = entries.map((entry) => ({
      ...entry,
      url: displayAddress(entry.url),
      thumb: displayAddress(entry.thumb),
    }));
    this.modals
      .open(() => import('../viewer/photo-viewer.page'), { entries: shown, isDeletable, index })
      .subscribe((index: number) => onDelete?.(index));
  }

  /** Plays a recording. */
  play(address: string, kind: number = PhotoSource.Audio): void {
    if (kind !== PhotoSource.Audio) return;
    new Audio(displayAddress(address)).play().catch((error) => {
      Velmor.error()(error);
      this.dialogs.toast('播放失败');
    });
  }

  private async capture(source: number, options: CaptureOptions, target: PhotoTarget) {
    if (source === PhotoSource.Album) return this.choosePhotos(options.max || MAX_PHOTOS);
    if (source === PhotoSource.Video) return [await this.record(true, options.maxSeconds ?? CLIP_SECONDS)];
    if (source === PhotoSource.Audio) return [await this.record(false)];
    return [await this.takePhoto(options, target)];
  }

  private async takePhoto(options: CaptureOptions, target: PhotoTarget): Promise<FileRecord> {
    const photo = (await this.prepareBrowser()) ?? (await this.askCamera(options, target));
    const record = await this.saving(this.keepTaken(photo, options));
    const isMarked = !options.isPrimary && (options.drawing ?? Velmor.config.get('camera:onlydraw'));
    return isMarked ? this.mark(record) : record;
  }

  private async askCamera(options: CaptureOptions, { table, record }: PhotoTarget): Promise<Blob> {
    if (!table) return this.camera.take(options.isPrimary);
    await firstValueFrom(this.awaited.addOrUpdate({ id: 'photo', table, record, options })).catch(notSaved());
    try {
      return await this.camera.take(options.isPrimary);
    } finally {
      this.awaited.deleteInvoke('photo');
    }
  }

  /** Stores the photo for which Android had ended the app. */
  private async finish(photo?: Promise<Blob>): Promise<void> {
    const awaited = await firstValueFrom(this.awaited.get('photo'));
    if (awaited && photo) {
      const { table, record, options } = awaited;
      const taken = await this.keepTaken(await photo, options);
      await firstValueFrom(new LocalFiles(null, '', table).addOrUpdate({ ...taken, ...record }));
      this.returned = taken.id;
      this.sources.changes.next({ group: record.group, by: this });
    }
    await firstValueFrom(this.awaited.delete('photo'));
  }

  /** A photo that can't be drawn anew is still evidence, and its record tells the same as the lines. */
  private async keepTaken(photo: Blob, { text, water, isPrimary }: CaptureOptions): Promise<FileRecord> {
    if (isPrimary) return this.keep(photo);
    const lines = [text, water].flatMap((part) => part?.split(/\r?\n/) ?? []).filter(Boolean);
    const origin = await originOf(photo);
    const picture = await redrawPicture(photo, { lines, maxHeight: MAX_HEIGHT }).catch((failure) => {
      Velmor.error()(failure);
      return photo;
    });
    return this.keep(picture, origin);
  }

  private async choosePhotos(max: number): Promise<FileRecord[]> {
    const sample = await this.prepareBrowser();
    const photos = sample ? [sample] : await this.camera.choose(max);
    if (!photos.length) throw CANCELLED;
    if (photos.length > max) this.dialogs.toast(`最多选择${max}张照片`);
    return this.saving(this.keepChosen(photos.slice(0, max)));
  }

  private async keepChosen(photos: Blob[]): Promise<FileRecord[]> {
    const records: FileRecord[] = [];
    for (const photo of photos) {
      const origin = await originOf(photo);
      const picture = await redrawPicture(photo, { maxHeight: MAX_HEIGHT });
      records.push(
        await this.keep(picture, {
          id: collectedId(records.length),
          ...origin,
          sourceType: 2,
        }),
      );
    }
    return records;
  }

  private async record(isVideo: boolean, maxSeconds?: number): Promise<FileRecord> {
    const recording = this.modals.open(() => import('./recorder.page'), { isVideo, maxSeconds });
    const clip = await lastValueFrom(recording, { defaultValue: undefined });
    if (!clip) throw CANCELLED;
    const { content, extension, seconds } = clip;
    const name = `${Date.now()}.${extension}`;
    const more = isVideo ? { type: 'video', description: undefined } : { description: String(seconds) };
    return this.keep(content, { id: collectedId(0), name, ...more }, extension);
  }

  /** Large photos take seconds, in which the user would take another one. */
  private async saving<T>(work: Promise<T>): Promise<T> {
    let hide: (() => void) | undefined;
    const timer = setTimeout(() => (hide = this.dialogs.showLoading('正在处理照片')), 500);
    try {
      return await work;
    } finally {
      clearTimeout(timer);
      hide?.();
    }
  }

  private async keep(content: Blob, more: Partial<FileRecord> = {}, extension?: string): Promise<FileRecord> {
    const id = more.id ?? Velmor.uuid();
    const url = await firstValueFrom(this.file.writeFile(id, content, {}, extension)).catch((cause) => {
      throw new Error('未能保存到手机，请检查存储空间', { cause });
    });
    return {
      id,
      uniqueId: id,
      group: '',
      name: `${Date.now()}.jpg`,
      description: '',
      url,
      creationTime: new Date(),
      uid: Velmor.user?.id,
      ...more,
    };
  }

  /** The photo as the user leaves it; nobody needs the unmarked one any more. */
  private async mark(photo: FileRecord): Promise<FileRecord> {
    const marking = this.modals.open(() => import('../photo-edit/photo-edit.component'), { path: photo.url });
    const url: string = await lastValueFrom(marking, { defaultValue: photo.url });
    const marked = url === photo.url ? undefined : await fileAt(url);
    if (!marked) return photo;
    // The marked photo counts, also when the other one cannot go.
    await Tables.app.files.remove(contentPath(photo.uniqueId)).catch(Velmor.error());
    return { ...photo, uniqueId: marked.name, url };
  }

  /**
   * A browser opens its camera only when the user has just tapped, so it may have to ask for a tap first. A test build
   * always asks, and offers a sample picture: that is what this yields then.
   */
  private async prepareBrowser(): Promise<Blob | undefined> {
    if (this.camera.isReady && !GALLERY) return undefined;
    const choices = [{ text: '打开相机', value: () => Promise.resolve<Blob | undefined>(undefined) }];
    if (GALLERY)
      choices.push({ text: '示例照片', value: async () => (await import('./sample-photo')).drawSamplePhoto() });
    const choice = await lastValueFrom(this.dialogs.choose(choices), { defaultValue: undefined });
    if (!choice) throw CANCELLED;
    return choice();
  }
}

/** The photo analyser (照片分析器) finds the photos of the album and the recordings by the dash in their names. */
function collectedId(index: number): string {
  return `${index}-${Velmor.uuid()}`;
}

/** When and where a photo was taken, as maps and records want it: longitude and latitude in GCJ-02. */
async function originOf(photo: Blob): Promise<Pick<FileRecord, 'creationTime' | 'latlng'>> {
  const { time, position } = await readOrigin(photo);
  return {
    creationTime: time ?? new Date(),
    latlng: position ? new CoordTransform().wgs84togcj02(...position).join() : '',
  };
}
