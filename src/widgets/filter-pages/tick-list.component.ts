/*
 * Shows items as rows to tick and writes each tick straight into the item it was given. There is
 * no output: the owner of `items` reads `checked` from its own objects. The optional first row
 * gets its mark from `isAll` and its action from `all`.
 */
import { Component, Input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { ChoiceMark } from '../form/choice-mark.component';

export interface Tickable {
  name: string;
  checked: boolean;
  icon?: string;
  color?: string;
}

/** Rows of which any may be ticked. Changes `checked` of its items. */
@Component({
  selector: 'tick-list',
  imports: [ChoiceMark, IonIcon],
  template: `
    <div class="list">
      @if (hasAll && items.length) {
        @let isAllTicked = isAll();
        <button class="row" role="checkbox" [attr.aria-checked]="isAllTicked" (click)="all()">
          <span class="text">全选</span>
          <choice-mark [checked]="isAllTicked" [several]="true" />
        </button>
      }
      @for (item of items; track $index) {
        <button class="row" role="checkbox" [attr.aria-checked]="item.checked" (click)="item.checked = !item.checked">
          @if (item.icon) {
            <ion-icon [name]="item.icon" [style.color]="item.color" />
          }
          <span class="text">{{ item.name }}</span>
          <choice-mark [checked]="item.checked" [several]="true" />
        </button>
      }
    </div>
  `,
  styles: `
    :host(.red) {
      --highlight: var(--red);
    }
  `,
})
export class TickList {
  @Input({ required: true }) items: Tickable[] = [];
  /** A first row ticks them all, or none when all are ticked. */
  @Input() hasAll = false;

  isAll(): boolean {
    // True for an empty list as well, which is why the template also asks for `items.length`
    // before it shows the first row.
    return this.items.every(({ checked }) => checked);
  }

  all(): void {
    // Settled before the loop, since the loop changes what `isAll` would say. With two of three
    // ticked all three become ticked; pressed again, none is.
    const checked = !this.isAll();
    for (const item of this.items) item.checked = checked;
  }
}
