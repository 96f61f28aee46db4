import { Component, EventEmitter, Input, Output } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import type { FileRecord } from '@app/api/v2/files/file.model';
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
          <button class="row arrow" (click)="opened.emit(file)">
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
  @Output() readonly opened = new EventEmitter<FileRecord>();

  readonly lists = [
    { title: '正文文件', field: 'bodyFiles' },
    { title: '附件', field: 'files' },
  ] as const;
}
