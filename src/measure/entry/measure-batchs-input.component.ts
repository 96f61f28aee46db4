import { Component } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { Velmor } from '@app/core/velmor';
import { KeyboardComponent } from '@app/widgets/keyboard/keyboard.component';
import { PassFailRow } from './pass-fail-row.component';
import { ValueEntry } from './value-entry';

/** The panel at the foot of the drawing editor. Its clear key takes back a marker that was just placed. */
@Component({
  selector: 'measure-batchs-input',
  imports: [IonIcon, KeyboardComponent, PassFailRow],
  templateUrl: './value-entry.html',
  styleUrl: './value-entry.css',
  providers: [{ provide: ValueEntry, useExisting: MeasureBatchsInputComponent }],
})
export class MeasureBatchsInputComponent extends ValueEntry {
  protected readonly sharesSecondary = true;

  override getClearText(): string {
    return this.isNew ? '取消' : '';
  }

  /** Chooses the secondary of one target alone. */
  _setChildrenInfo(target: number, child: number): void {
    this.chooseSecondary([target], this.childrenInfo[target], child);
  }

  protected override type(key: string): void {
    if (this.isNew && key === '') Velmor.events.emit('remove:point');
    else super.type(key);
  }
}
