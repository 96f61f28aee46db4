/*
 * Shows one of two key pads and sends each tap out through `key` as a text or null. It keeps
 * nothing of what was typed, so whoever listens has to build up the value and decide what a key
 * does. `noNextItem` takes the null key out of both pads and lets the hide key fill the row in its
 * place. `hasPosition` counts only for the number pad: without it, the key for the next point
 * stretches over the free cell, rows 3 and 4 of the last column.
 */
import { Component, EventEmitter, Input, Output } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';

/**
 * The keys of a check panel, for points that pass or fail or for measured values. Each reports its text: "qualified",
 * "unQualified", "next" (point), null (next target), "position", "hide", and those that `typeKey` applies.
 */
@Component({
  selector: 'check-keyboard',
  imports: [IonIcon],
  template: `
    @if (layout === 'pass-fail') {
      <div class="keys">
        <button class="half status pass" (click)="keyboardClick('qualified')">合格</button>
        <button class="half status burst" (click)="keyboardClick('unQualified')">不合格</button>
        @if (!noNextItem) {
          <button class="half next" (click)="keyboardClick(null)">下一检查项</button>
          <button class="half confirm" (click)="keyboardClick('next')">下一检查点</button>
        }
        <button class="half" aria-label="清空" (click)="keyboardClick('')"><ion-icon name="qv-backspace" /></button>
        @if (noNextItem) {
          <button class="half confirm" (click)="keyboardClick('next')">下一检查点</button>
        }
        <button aria-label="收起键盘" [class]="noNextItem ? 'whole' : 'half'" (click)="keyboardClick('hide')">
          <ion-icon name="qv-arrow-down" />
        </button>
      </div>
    } @else {
      <div class="keys numbers">
        @for (digit of digits; track digit) {
          <button (click)="keyboardClick(digit)">{{ digit }}</button>
        }
        <button aria-label="正负号" (click)="keyboardClick('+/-')">+/-</button>
        <button style="grid-area: 1 / 4" aria-label="删除" (click)="keyboardClick('x')">
          <ion-icon name="qv-backspace" />
        </button>
        <button class="word" style="grid-area: 2 / 4" (click)="keyboardClick('')">清空</button>
        @if (hasPosition) {
          <button class="word" style="grid-area: 3 / 4" (click)="keyboardClick('position')">标记位置</button>
        }
        <button
          class="word confirm"
          [style.grid-area]="hasPosition ? '4 / 4' : '3 / 4 / 5'"
          (click)="keyboardClick('next')"
        >
          下一检查点
        </button>
        @if (!noNextItem) {
          <button class="half next" (click)="keyboardClick(null)">下一检查项</button>
        }
        <button aria-label="收起键盘" [class]="noNextItem ? 'whole' : 'half'" (click)="keyboardClick('hide')">
          <ion-icon name="qv-arrow-down" />
        </button>
      </div>
    }
  `,
  styles: `
    .numbers {
      height: calc(226px + var(--ion-safe-area-bottom, 0px));
    }
    .half {
      grid-column: span 2;
    }
    .whole {
      grid-column: span 4;
    }
    .keys .word {
      font-size: 16px;
    }
  `,
})
export class CheckKeyboardComponent {
  /**
   * The template compares only with 'pass-fail'; the other value falls through to the number pad.
   */
  @Input() layout: 'pass-fail' | 'numbers' = 'pass-fail';
  /** The current target is the last one. */
  @Input() noNextItem = false;
  /** Measured points can be marked on the drawing. */
  @Input() hasPosition = true;
  /**
   * The empty text clears, while null moves to the next target. Both are falsy, so a listener must
   * tell them apart with a strict comparison.
   */
  @Output() readonly key = new EventEmitter<string | null>();

  /**
   * The order is the order on screen: the keys flow into the cells that the fixed keys of column 4
   * leave free, and "+/-" follows the 0. Each character must occur once, because the template
   * tracks the keys by it.
   */
  protected readonly digits = [...'123456789.0'];

  keyboardClick(key: string | null): void {
    this.key.emit(key);
  }
}
