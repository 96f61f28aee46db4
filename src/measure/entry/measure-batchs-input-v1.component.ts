import { Component } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { KeyboardComponent } from '@app/widgets/keyboard/keyboard.component';
import { PassFailRow } from './pass-fail-row.component';
import { ValueEntry } from './value-entry';

/** The panel at the foot of the first drawing editor. Each target has a secondary of its own. */
@Component({
  selector: 'measure-batchs-input',
  imports: [IonIcon, KeyboardComponent, PassFailRow],
  templateUrl: './value-entry.html',
  styleUrl: './value-entry.css',
  providers: [{ provide: ValueEntry, useExisting: MeasureBatchsInputV1Component }],
})
export class MeasureBatchsInputV1Component extends ValueEntry {
  protected readonly sharesSecondary = false;
}
