import { Component, Input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { FileUploadComponent } from './file-upload.component';

/** The documents of a record, numbered. Only with `islocal` they are kept on the phone while they can be changed. */
@Component({
  selector: 'file-upload-v2',
  imports: [IonIcon],
  templateUrl: './file-upload.component.html',
  styleUrl: './file-upload.component.css',
})
export class FileUploadV2Component extends FileUploadComponent {
  @Input() islocal = false;

  override readonly isNumbered = true;

  protected override get isKeptHere(): boolean {
    return this.islocal && !this.isView && super.isKeptHere;
  }
}
