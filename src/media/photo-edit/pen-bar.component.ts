/*
 * Offers the buttons for marking a photo and turns each tap into an event, without keeping any
 * state of its own. A tap on a pen only reports its name; the ring moves to it when the parent
 * hands that name back through `color`. `ready` switches clearing and saving, while going back and
 * choosing a pen stay possible.
 */
import { Component, EventEmitter, Input, Output } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { PEN_COLORS, type PenColor } from './pen-colors';

/** What one can do while marking a photo. */
@Component({
  selector: 'pen-bar',
  imports: [IonIcon],
  template: `
    <button (click)="back.emit()">取消</button>
    <button [disabled]="!ready" (click)="clear.emit()">清除</button>
    <span></span>
    @for (pen of pens; track pen.name) {
      <button
        class="pen"
        [class.chosen]="pen.name === color"
        [attr.aria-label]="pen.label"
        [style.color]="pen.color"
        (click)="colorChange.emit(pen.name)"
      >
        <ion-icon name="qv-circle"></ion-icon>
      </button>
    }
    <button class="save" [disabled]="!ready" (click)="save.emit()">保存</button>
  `,
  styles: `
    :host {
      display: flex;
      flex: none;
      padding: 4px 8px calc(4px + var(--ion-safe-area-bottom, 0px));
      background: #000;
      color: #fff;
      font-size: 17px;
    }
    span {
      flex: 1;
    }
    button {
      min-width: 52px;
      height: 48px;
    }
    button:disabled {
      opacity: 0.4;
    }
    .save {
      min-width: 64px;
      margin-left: 12px;
      border-radius: var(--radius);
      background: var(--highlight);
      font-weight: 600;
    }
    .pen {
      min-width: 44px;
    }
    ion-icon {
      border: 2px solid transparent;
      border-radius: 50%;
      font-size: 26px;
    }
    .chosen ion-icon {
      border-color: #fff;
    }
  `,
})
export class PenBarComponent {
  /**
   * Must be one of the names in `pens` for a ring to appear.
   */
  @Input() color: PenColor = 'red';
  /** False while there is nothing to draw on. */
  @Input() ready = false;
  @Output() readonly colorChange = new EventEmitter<PenColor>();
  @Output() readonly back = new EventEmitter<void>();
  @Output() readonly clear = new EventEmitter<void>();
  /**
   * `PhotoEditComponent` lowers `ready` while it saves, which keeps a second tap from getting
   * here.
   */
  @Output() readonly save = new EventEmitter<void>();

  /**
   * The name is compared and emitted, the label names a button that has only an icon, and the
   * colour comes from the table that the sketch draws with, so button and stroke match.
   */
  readonly pens: { name: PenColor; label: string; color: string }[] = [
    { name: 'red', label: '红色', color: PEN_COLORS.red },
    { name: 'blue', label: '蓝色', color: PEN_COLORS.blue },
    { name: 'yellow', label: '黄色', color: PEN_COLORS.yellow },
  ];
}
