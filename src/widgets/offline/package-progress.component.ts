/*
 * Shows the text it is given beside a spinner and works nothing out itself. Digits of equal width
 * keep the row from shifting while a percentage counts up.
 */
import { Component, Input } from '@angular/core';
import { IonSpinner } from '@ionic/angular/ion-spinner';

/** How far a download or upload is. */
@Component({
  selector: 'package-progress',
  imports: [IonSpinner],
  template: `
    {{ text }}
    <ion-spinner name="circles"></ion-spinner>
  `,
  styles: `
    :host {
      display: flex;
      align-items: center;
      gap: 6px;
      padding: 0 8px;
      font-size: 15px;
      font-variant-numeric: tabular-nums;
    }
    ion-spinner {
      width: 20px;
      height: 20px;
      color: inherit;
    }
  `,
})
export class PackageProgress {
  @Input({ required: true }) text!: string;
}
