/*
 * Puts a note button into the photo counter and writes the entered note to each photo of the
 * value. The button reads the counter's current list, asks for the text, appends copies with the
 * new remark to the local files and has the counter list again.
 */
import { Component, Input, ViewChild, inject } from '@angular/core';
import { concatMap, map } from 'rxjs';
import { Dialogs } from '@app/core/dialogs';
import { Velmor } from '@app/core/velmor';
import type { FilesModule } from '../files/files-module';
import { CameraPiclenComponent } from './camera-piclen.component';

/** The photos of one measured value with a note, which the photos carry as their remark. */
@Component({
  selector: 'camera-note',
  imports: [CameraPiclenComponent],
  template: `
    <camera-piclen [group]="group" [local]="local" [autoTake]="autoTake">
      <button (click)="note($event)">备注</button>
    </camera-piclen>
  `,
  styles: `
    button {
      min-width: 52px;
      height: 44px;
      color: var(--primary);
      font-size: 16px;
    }
  `,
})
export class CameraNoteComponent {
  @Input() group?: string | null;
  @Input({ required: true }) local!: FilesModule;
  @Input() autoTake = false;
  /** What the value belongs to, and the value's row. */
  @Input() data?: unknown;
  @Input() item?: unknown;

  @ViewChild(CameraPiclenComponent) private readonly strip!: CameraPiclenComponent;
  private readonly dialogs = inject(Dialogs);

  note(event: Event): void {
    event.stopPropagation();
    const { files } = this.local;
    // Later lists replace the counter's array and leave this one as it is, so the note goes to the
    // photos present when the button was tapped.
    const photos = this.strip.imgsContainer;
    if (!photos.length) return this.dialogs.toast('请先拍照，再填写备注');
    this.dialogs
      .prompt([{ name: 'note', type: 'textarea', placeholder: '请输入备注', value: photos[0].remark }], {
        header: '备注',
      })
      .pipe(
        map(({ note }) => photos.map((photo) => ({ ...photo, remark: note }))),
        concatMap((noted) => files.append(noted)),
      )
      .subscribe({
        // The counter still holds the old remarks, and its next photo would copy the remark of the
        // first one listed.
        next: () => this.strip.ngOnChanges(),
        error: Velmor.error(() => this.dialogs.toast('保存失败')),
      });
  }
}
