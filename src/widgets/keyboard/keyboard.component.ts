import { Component, EventEmitter, Input, Output } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';

/**
 * The keys for measured values, in place of the phone's own keyboard. Each reports its text, which `typeKey` applies:
 * a digit, ".", "x", "+/-", "" (clears). The confirm key reports null. A page that names a next key also gets "next",
 * and "hide" to close the keyboard, as its confirm key may lead on too.
 */
@Component({
  selector: 'keyboard',
  imports: [IonIcon],
  template: `
    <div class="keys">
      @for (key of digits; track key) {
        <button [style.grid-area]="key.area" (click)="keyboardClick(key.text)">{{ key.text }}</button>
      }
      <button style="grid-area: 1 / 4" aria-label="删除" (click)="keyboardClick('x')">
        <ion-icon name="qv-backspace"></ion-icon>
      </button>
      <button style="grid-area: 2 / 4" aria-label="正负号" (click)="keyboardClick('+/-')">+/-</button>
      @if (nextText) {
        <button class="hide" aria-label="收起键盘" (click)="keyboardClick('hide')">
          <ion-icon name="qv-arrow-down"></ion-icon>
        </button>
        <button class="next" (click)="keyboardClick('next')">{{ nextText }}</button>
      }
      <button class="clear" (click)="keyboardClick('')">{{ clearText || '清空' }}</button>
      <button class="confirm" (click)="keyboardClick(null)">{{ okText }}</button>
    </div>
  `,
  styles: `
    .keys {
      grid-template: repeat(4, 1fr) / repeat(5, 1fr);
    }
    .clear {
      grid-area: 3 / 4 / 5;
      font-size: 18px;
    }
    .next ~ .clear {
      grid-row-end: 4;
    }
    .hide {
      grid-area: 4 / 4;
    }
    .next {
      grid-area: 1 / 5 / 3;
    }
    .confirm {
      grid-area: 1 / 5 / 5;
    }
    .next ~ .confirm {
      grid-row-start: 3;
    }
  `,
})
export class KeyboardComponent {
  @Input() okText = '确定';
  /** Without it, the confirm key takes the place of the next key too. */
  @Input() nextText = '';
  @Input() clearText = '';
  @Output() readonly key = new EventEmitter<string | null>();

  /** The digits as on a telephone. */
  readonly digits = [
    ...Array.from({ length: 9 }, (_, index) => ({
      text: String(index + 1),
      area: `${Math.floor(index / 3) + 1} / ${(index % 3) + 1}`,
    })),
    { text: '0', area: '4 / 1 / 5 / 3' },
    { text: '.', area: '4 / 3' },
  ];

  keyboardClick(key: string | null): void {
    this.key.emit(key);
  }
}
