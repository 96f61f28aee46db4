/*
 * Draws the state that it inherits from `TreePopup` in a bottom sheet. The base class opens,
 * answers and closes it; only the test for a further column differs.
 */
import { Component } from '@angular/core';
import { BottomSheet } from '../dialog/bottom-sheet.component';
import type { TreeItem } from './select-ctrl';
import { SelectTreeComponent } from './select-tree.component';
import { TreePopup } from './tree-popup';

/** A tree popup that opens a column for empty children too. */
@Component({
  selector: 'special-select-tree',
  imports: [BottomSheet, SelectTreeComponent],
  template: `
    @if (display) {
      <bottom-sheet cancelText="取消选择" confirmText="确定选择" (dismiss)="cancel()" (confirm)="submit()">
        <select-tree [lists]="lists" [(selected)]="selected" [ctrl]="ctrl"></select-tree>
      </bottom-sheet>
    }
  `,
})
export class SpecialSelectTreeComponent extends TreePopup {
  /**
   * With A chosen and `children: []`, `open` with empty `lists` gives `[nodes, []]`, where the
   * base class stops at `[nodes]`. Missing children still end the path.
   */
  protected override opens(children: TreeItem[] | undefined): boolean {
    return !!children;
  }
}
