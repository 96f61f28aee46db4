/*
 * Draws the given records as chips and emits the record whose delete button is tapped. It leaves
 * `chips` as it is, so the parent has to take the record out.
 */
import { Component, EventEmitter, Input, Output } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';

export interface TreeChip {
  id: string | number;
  name: string;
  /**
   * Shown in place of `name` unless it is empty; the button's label keeps to `name`.
   */
  aliasName?: string;
  regionId?: string;
}

/** What was picked in a tree. */
@Component({
  selector: 'tree-chips',
  imports: [IonIcon],
  template: `
    @if (chips?.length) {
      <div class="chips">
        @for (chip of chips; track $index) {
          <span class="chip selected">
            {{ chip.aliasName || chip.name }}
            <button [attr.aria-label]="'删除' + chip.name" (click)="remove.emit(chip)">
              <ion-icon name="qv-close"></ion-icon>
            </button>
          </span>
        }
      </div>
    }
  `,
  styles: `
    .chip button {
      display: flex;
      margin: -6px -16px -6px -8px;
      padding: 13px;
      font-size: 18px;
    }
  `,
})
export class TreeChipsComponent<Chip extends Partial<TreeChip>> {
  /**
   * Undefined or empty draws nothing, not even the container.
   */
  @Input() chips?: Chip[];
  @Output() readonly remove = new EventEmitter<Chip>();
}
