/*
 * Shows a spinner while the loader works, and afterwards its state together with the tree. The
 * tree is created anew after each load, so the selection is held by the parent and handed in
 * again.
 */
import { Component, EventEmitter, Input, Output } from '@angular/core';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { LoadState } from '../loading/load-state.component';
import type { Loader } from '../loading/loader';
import type { SelectCtrl, TreeSelection } from '../tree/select-ctrl';
import { SelectTreeComponent } from '../tree/select-tree.component';

/** A tree whose first column comes from the server. Fills the rest of a flex column. */
@Component({
  selector: 'loaded-tree',
  imports: [IonSpinner, LoadState, SelectTreeComponent],
  template: `
    @if (of.isLoading) {
      <div class="row" role="status">
        <ion-spinner aria-hidden="true" />
        正在加载……
      </div>
    } @else {
      <load-state [of]="of" />
      <select-tree
        [nodes]="of.value"
        [ctrl]="ctrl"
        [selected]="selected"
        (selectedChange)="selectedChange.emit($event)"
      />
    }
  `,
  styles: `
    :host {
      display: flex;
      flex: 1;
      flex-direction: column;
      min-height: 0;
      overflow-y: auto;
      background: var(--surface);
    }
  `,
})
export class LoadedTree {
  /**
   * `any` leaves unchecked whether the loaded nodes suit `ctrl`; the parent has to pair them.
   */
  @Input({ required: true }) of!: Loader<any>;
  @Input({ required: true }) ctrl!: SelectCtrl;
  @Input() selected: TreeSelection = [];
  /**
   * The new selection is only passed on. The parent has to write it back to `selected`.
   */
  @Output() readonly selectedChange = new EventEmitter<TreeSelection>();
}
