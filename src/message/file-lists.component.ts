/*
 * Lists the files of a notice or warning under two headings and opens the one that is tapped. The
 * template walks through the list descriptions and takes the files of each from the input by its
 * field name, showing a disabled row where a list is empty.
 */
import { Component, Input, inject } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { isPicture } from '@app/api/stored-file';
import type { FileRecord } from '@app/api/v2/files/file.model';
import { Dialogs } from '@app/core/dialogs';
import { Navigator } from '@app/core/navigator';
import { PhotoService } from '@app/media/capture/photo.service';
import { openDocument } from '@app/media/documents/open-document';
import { AttachmentSources } from '@app/media/files/attachment-sources';
import type { TaskFiles } from './task-files';

/** The body files and the attachments of a notice or a warning. */
@Component({
  selector: 'message-file-lists',
  imports: [IonIcon],
  template: `
    @for (list of lists; track list.field) {
      <div class="sub-title">{{ list.title }}</div>
      <div class="list">
        @for (file of of[list.field]; track file.id) {
          <button class="row arrow" (click)="seeFile(file)">
            <ion-icon name="qv-form-c" />
            <span class="text">{{ file.name }}</span>
          </button>
        } @empty {
          <div class="row disabled">暂无{{ list.title }}</div>
        }
      </div>
    }
  `,
})
export class FileLists {
  @Input({ required: true }) of!: TaskFiles;

  /**
   * The fields are keys of the input object. The const assertion keeps them as literal types,
   * which lets the template index the input with them; a further list needs only an entry here and
   * the matching field.
   */
  readonly lists = [
    { title: '正文文件', field: 'bodyFiles' },
    { title: '附件', field: 'files' },
  ] as const;

  private readonly nav = inject(Navigator);
  private readonly dialogs = inject(Dialogs);
  private readonly photos = inject(PhotoService);
  private readonly server = inject(AttachmentSources).fileServer();

  seeFile(file: FileRecord): void {
    // Pictures go to the photo viewer as a list of one, with the address built by the file server,
    // so there is no paging to the neighbouring files. Anything else is opened as a document.
    if (isPicture(file)) this.photos.viewPhoto([{ url: this.server.viewerAddress(file), alt: file.name }]);
    else openDocument(file, null, this.nav.root, this.dialogs);
  }
}
