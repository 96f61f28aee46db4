import { Component, EventEmitter, Input, Output } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import dayjs from 'dayjs';
import { concatMap, EMPTY } from 'rxjs';
import type { FileRecord } from '@app/api/v2/files/file.model';
import type { Choice } from '@app/core/dialogs';
import { Velmor } from '@app/core/velmor';
import { PhotoSource } from '@app/platform/camera/photo-source';
import type { AttachmentSource } from '../../files/attachment-source';
import { PreloadImageComponent } from '../../viewer/preload-image.component';
import type { ViewerEntry } from '../../viewer/viewer-entry';
import type { Done } from '../attachment-widget';
import { ImagesCameraComponent } from '../images-camera.component';
import { PhotoCellComponent } from '../photo-cell.component';
import { PhotoGridComponent } from '../photo-grid.component';
import { timeLine, withoutTimes } from './photo-remark';

const VIEW = 8;

/** The photos of a record, each with the time when it was taken in its remark; online also those on a document server. */
@Component({
  selector: 'images-camera',
  imports: [IonIcon, PhotoCellComponent, PhotoGridComponent, PreloadImageComponent],
  templateUrl: './remark-images-camera.component.html',
  styleUrl: './remark-images-camera.component.css',
})
export class RemarkImagesCameraComponent extends ImagesCameraComponent {
  /** The document server that holds the files, 0 being one. */
  @Input() webIndex?: number | null;
  /** The address of the server that holds the files. */
  @Input() fileUrl?: string | null;
  /** With `showNumber`, a line with this text that takes photos and shows those that are there. */
  @Input() singleTips?: string;

  @Output() readonly imgsSender = new EventEmitter<{ sender: RemarkImagesCameraComponent; images: FileRecord[] }>();

  private stamped = '';

  override ngOnChanges(): void {
    this.stampStored();
    super.ngOnChanges();
  }

  override addPhoto(done?: Done): void {
    if (this.singleText && this.isView) return this.playPhoto();
    const choices = this.getChooser();
    if (choices.length < 2) return this.take(choices[0]?.value ?? PhotoSource.Camera, done);
    let isChosen = false;
    this.dialogs.choose(choices, '请选择来源').subscribe({
      next: (choice) => {
        isChosen = true;
        if (choice === VIEW) this.playPhoto();
        else this.take(choice, done);
      },
      complete: () => isChosen || this.send(),
    });
  }

  override getChooser(): Choice<number>[] {
    const canView = this.showNumber && this.singleTips && this.imgsContainer.length;
    return [...super.getChooser(), ...(canView ? [{ text: '查看照片', value: VIEW }] : [])];
  }

  override isImage(): boolean {
    return true;
  }

  protected override take(source: number, done?: Done): void {
    super.take(source, (isTaken) => {
      done?.(isTaken);
      this.send();
    });
  }

  protected override cleanRemark(text: string): string {
    return withoutTimes(text);
  }

  protected override completion(): (file: FileRecord) => FileRecord {
    const { remark } = this;
    return (file) => stamp(file, remark, timeLine(file));
  }

  protected override viewerEntry(file: FileRecord): ViewerEntry {
    const { creationTime, displayName } = file;
    const alt = dayjs(creationTime).format('YYYY-MM-DD') + (displayName ? `(${displayName})` : '');
    return { ...super.viewerEntry(file), alt };
  }

  protected override openSource(): AttachmentSource {
    if (this.local) return super.openSource();
    return this.sources.at(this.fileUrl || Velmor.file, this.webIndex, { startWith: this.startWith });
  }

  protected override tell(event: 'listed' | 'added' | 'deleted'): void {
    super.tell(event);
    if (event === 'listed') this.send();
    if (event === 'deleted') this.imagesChange.emit(this.imgsContainer);
  }

  private send(): void {
    this.imgsSender.emit({ sender: this, images: this.imgsContainer });
  }

  /** A new remark of the page also goes to the photos that wait on the phone, each with its own time. */
  private stampStored(): void {
    const { local, group, text } = this;
    const stamped = `${group} ${text}`;
    if (!local || !group || !text || stamped === this.stamped) return;
    this.stamped = stamped;
    const isOld = (file: FileRecord) => file.group === group && (!file.ts || file.remark !== withTime(text, file.ts));
    const { files } = local;
    files
      .find(isOld)
      .pipe(
        // In one step, or a photo that is deleted meanwhile would come back.
        concatMap((old) =>
          old
            ? files.local.edit((all) =>
                all.map((file) => (isOld(file) ? stamp(file, text, file.ts ?? timeLine(file)) : file)),
              )
            : EMPTY,
        ),
      )
      .subscribe({ error: Velmor.error() });
  }
}

function stamp(file: FileRecord, remark: string, ts: string): FileRecord {
  return { ...file, ts, remark: withTime(remark, ts) };
}

function withTime(remark: string, ts: string): string {
  return remark ? `${remark}\r\n${ts}` : ts;
}
