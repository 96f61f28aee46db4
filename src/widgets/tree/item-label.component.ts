/*
 * Turns an item into a label through `labelOf` and draws its name, colour and tags.
 */
import { Component, Input, type OnChanges } from '@angular/core';
import { labelOf, type ItemLabel, type SelectCtrl, type TreeItem } from './select-ctrl';

/** The name of an item of a tree, followed by its tags. */
@Component({
  selector: 'item-label',
  template: `
    {{ label.name }}
    @if (label.tagFn || label.tag) {
      <span class="tag">{{ label.tagFn ? label.tagFn() : label.tag }}</span>
    }
    @if (label.tagFn2 || label.tag2) {
      <span class="tag">{{ label.tagFn2 ? label.tagFn2() : label.tag2 }}</span>
    }
  `,
  host: { '[style.color]': 'label.color' },
})
export class ItemLabelComponent implements OnChanges {
  @Input({ required: true }) ctrl!: SelectCtrl;
  @Input({ required: true }) item!: TreeItem;
  label: ItemLabel = {};

  ngOnChanges(): void {
    // Runs only when an input is replaced, so a name changed inside the same item does not show.
    // `tagFn` and `tagFn2` are called anew whenever the template is checked.
    this.label = labelOf(this.ctrl, this.item);
  }
}
