import { Component, EventEmitter, Input, Output, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { IonIcon } from '@ionic/angular/ion-icon';
import { concatMap } from 'rxjs';
import { DocumentServers } from '@app/api/station/document-servers';
import { isOnServer, isPicture } from '@app/api/stored-file';
import type { FileRecord } from '@app/api/v2/files/file.model';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { CANCELLED } from '@app/platform/files/choose-files';
import { AttachmentWidget } from '../camera/attachment-widget';
import type { AttachmentSource } from '../files/attachment-source';
import { PendingUploads } from '../files/pending-uploads';
import { FilePickerService } from './file-picker.service';
import { openDocument } from './open-document';

/** The documents of a record, by name. */
@Component({
  selector: 'file-upload',
  imports: [IonIcon],
  templateUrl: './file-upload.component.html',
  styleUrl: './file-upload.component.css',
})
export class FileUploadComponent extends AttachmentWidget {
  /** The endings of the files that can be added, in lower case and without the dot. */
  @Input() filter?: string[];
  /** Keeps the files on the server also where there is a `local`. */
  @Input() addFileFlag = false;
  /** Lets the files be deleted where `isView` lets none be added. */
  @Input() delFlag = false;
  /** The document server that holds the files. */
  @Input() webIndex?: number | null;

  /** How many files are where they belong. Hosts require documents by it, so one that is still on its way is missing. */
  @Output() readonly fileLength = new EventEmitter<number>();
  /** A file that was kept on the phone. */
  @Output() readonly fileAdd = new EventEmitter<FileRecord>();

  readonly isNumbered: boolean = false;

  private readonly picker = inject(FilePickerService);
  private readonly servers = inject(DocumentServers);
  private readonly nav = inject(Navigator);

  constructor() {
    super();
    inject(PendingUploads)
      .arrivals.pipe(takeUntilDestroyed())
      .subscribe((file) => this.imgsContainer.includes(file) && this.tell());
  }

  addFile(): void {
    const { group, source } = this;
    if (!group) return this.dialogs.toast('记录尚未加载，请稍后再添加');
    this.picker
      .pickFile(this.filter)
      .pipe(concatMap((file) => this.add({ ...file, group }, source)))
      .subscribe({
        next: (file) => this.isKeptHere && this.fileAdd.emit(file),
        error: (failure) => {
          if (failure === CANCELLED) return;
          Velmor.error()(failure);
          this.dialogs.toast('文件读取失败');
        },
      });
  }

  override playPhoto(file: FileRecord): void {
    if (isPicture(file)) this.filePhoto.viewPhoto([{ url: this.source!.viewerAddress(file), alt: file.name }]);
    else openDocument(file, this.hasServer ? this.servers.at(this.webIndex!).address : null, this.nav, this.dialogs);
  }

  protected get isKeptHere(): boolean {
    return !!this.local && !this.addFileFlag;
  }

  protected openSource(): AttachmentSource {
    if (this.isKeptHere) return this.sources.local(this.local!, !this.isView);
    return this.hasServer ? this.sources.ofServer(this.webIndex!) : this.sources.fileServer();
  }

  isOnItsWay(file: FileRecord): boolean {
    return !this.isKeptHere && !isOnServer(file);
  }

  protected override tell(): void {
    this.fileLength.emit(this.imgsContainer.filter((file) => !this.isOnItsWay(file)).length);
  }

  private get hasServer(): boolean {
    return this.webIndex !== null && this.webIndex !== undefined;
  }
}
