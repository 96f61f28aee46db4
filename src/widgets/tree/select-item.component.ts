/*
 * Draws one item as a row and tells its parent which state a tap asks for. It does not change
 * `isSelected` itself but waits for the parent to pass the new value in; the mark and the
 * disabling are asked of `ctrl`.
 */
import { Component, EventEmitter, Input, Output } from '@angular/core';
import { ChoiceMark } from '../form/choice-mark.component';
import { ItemLabelComponent } from './item-label.component';
import type { SelectCtrl, TreeItem } from './select-ctrl';

/** One item of a column. */
@Component({
  selector: 'select-item',
  imports: [ChoiceMark, ItemLabelComponent],
  template: `
    <button class="row" [class.selected]="isSelected" [class.disabled]="isDisabled()" (click)="click(!isSelected)">
      <item-label class="text" [ctrl]="ctrl" [item]="item"></item-label>
      @if (canSelect()) {
        <choice-mark [checked]="isSelected" [several]="multiple" />
      }
    </button>
  `,
})
export class SelectItemComponent {
  @Input({ required: true }) ctrl!: SelectCtrl;
  @Input({ required: true }) item!: TreeItem;
  @Input() isSelected = false;
  @Input() multiple = false;
  /** The state that the tap asks for. */
  @Output() readonly selectedChange = new EventEmitter<boolean>();

  click(isSelected: boolean): void {
    // The `disabled` class does not stop the click handler, so the tap is dropped here.
    if (!this.isDisabled()) this.selectedChange.emit(isSelected);
  }

  canSelect(): boolean {
    return this.ctrl.canSelect?.(this.item) ?? false;
  }

  isDisabled(): boolean {
    // Passes the present choice along, so a ctrl can refuse new picks and still let a chosen item
    // go.
    return this.ctrl.isDisabled?.(this.item, this.isSelected) ?? false;
  }
}
