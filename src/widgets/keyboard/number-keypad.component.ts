import { Component } from '@angular/core';
import { CloseOnBack } from '../dialog/close-on-back.directive';
import { typeKey } from './keyboard-text';
import { KeyboardComponent } from './keyboard.component';

/** The keyboard at the bottom of a page. The page names the record and the field that it edits, and shows it. */
@Component({
  selector: 'number-keypad',
  imports: [CloseOnBack, KeyboardComponent],
  template: `
    @if (showKey) {
      <keyboard (key)="onKey($event)" (closeOnBack)="onKey('hide')"></keyboard>
    }
  `,
  styles: `
    keyboard {
      position: fixed;
      z-index: 100;
      right: 0;
      bottom: 0;
      left: 0;
    }
  `,
})
export class NumberKeypadComponent {
  /** The field holds its number as text. */
  model?: object;
  filed = 'number';
  /** A key that would lead above it does nothing. */
  max?: number | string | null;
  showKey = false;

  /** For the look of the field: `<span class="input" [class.editing]="keypad.edits(line)">`. */
  edits(model: object, filed = 'number'): boolean {
    return this.showKey && this.model === model && this.filed === filed;
  }

  onKey(key?: string | null): void {
    if (key == null || key === 'hide' || key === 'next') {
      this.showKey = false;
      this.model = undefined;
      return;
    }
    const model = this.model as Record<string, unknown> | undefined;
    if (!model) return;
    const text = typeKey(String(model[this.filed] ?? ''), key);
    const isLimited = this.max != null && this.max !== '';
    if (!isLimited || !(Number.parseFloat(text) > Number(this.max))) model[this.filed] = text;
  }
}
