import { Component } from '@angular/core';
import type { Observable } from 'rxjs';
import { BottomSheet } from '../dialog/bottom-sheet.component';
import type { SelectCtrl, TreeItem, TreeSelection } from './select-ctrl';
import { SelectTreeComponent } from './select-tree.component';
import { TreePopup, type TreePopupResult } from './tree-popup';

/** Picks a place, a sub-project, … from a tree; with `zdy` the user may ask to type it instead. */
@Component({
  selector: 'simple-select-tree',
  imports: [BottomSheet, SelectTreeComponent],
  template: `
    @if (display) {
      <bottom-sheet [title]="header" (dismiss)="cancel()" (confirm)="submit()">
        @if (zdy) {
          <button barButton (click)="customer()">自定义</button>
        }
        <select-tree [lists]="lists" [(selected)]="selected" [ctrl]="ctrl"></select-tree>
      </bottom-sheet>
    }
  `,
})
export class SimpleSelectTreeComponent extends TreePopup {
  /** The user may type what the tree lacks (自定义). */
  zdy = false;

  override open(
    nodes: TreeItem[],
    lists: TreeItem[][] | undefined,
    selected: TreeSelection,
    header?: string,
    ctrl?: SelectCtrl,
    zdy = false,
  ): Observable<TreePopupResult> {
    this.zdy = zdy;
    return super.open(nodes, lists, selected, header, ctrl);
  }

  /** Closes it with `customer` set: the user types it himself. */
  customer(): void {
    this.answer({ lists: this.lists, nodes: this.nodes, selected: [], customer: true });
  }
}
