/*
 * Shows a tree in a bottom sheet and puts an optional check by the page between the user's
 * confirmation and the answer of the popup. `open` keeps that check and leaves the rest to
 * `TreePopup`; `submit` runs it and goes on only when it yields true.
 */
import { Component, Input } from '@angular/core';
import type { Observable } from 'rxjs';
import { Velmor } from '@app/core/velmor';
import { BottomSheet } from '../dialog/bottom-sheet.component';
import type { SelectCtrl, TreeItem, TreeSelection } from './select-ctrl';
import { SelectTreeComponent } from './select-tree.component';
import { TreePopup, type TreePopupResult } from './tree-popup';

/** A tree popup whose page may refuse what the user confirms. */
@Component({
  selector: 'cascade-select',
  imports: [BottomSheet, SelectTreeComponent],
  template: `
    @if (display) {
      <bottom-sheet [title]="header" [hasBar]="!hiddenTitle" (dismiss)="cancel()" (confirm)="submit()">
        <select-tree [lists]="lists" [(selected)]="selected" [ctrl]="ctrl"></select-tree>
      </bottom-sheet>
    }
  `,
})
export class CascadeSelectService extends TreePopup {
  @Input() hiddenTitle = false;
  /** Yields false to keep the popup open. */
  confirm?: (selected: TreeSelection) => Observable<boolean>;

  override open(
    nodes: TreeItem[],
    lists: TreeItem[][] | undefined,
    selected: TreeSelection,
    header?: string,
    ctrl?: SelectCtrl,
    confirm?: (selected: TreeSelection) => Observable<boolean>,
  ): Observable<TreePopupResult> {
    // Set at each opening, also to undefined, so that the check of an earlier opening is not
    // applied to this one.
    this.confirm = confirm;
    return super.open(nodes, lists, selected, header, ctrl);
  }

  override submit(): void {
    if (!this.confirm) return super.submit();
    // The check may answer late. If `this.subject` is another one by then, the answer belongs to
    // an earlier opening and is ignored.
    const { subject } = this;
    this.confirm(this.selected).subscribe({
      next: (isAllowed) => {
        if (isAllowed && subject === this.subject) super.submit();
      },
      error: Velmor.error(),
    });
  }
}
