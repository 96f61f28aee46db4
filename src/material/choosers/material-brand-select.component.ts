/*
 * Turns the joined brand names into a flat tree and emits the name that is tapped or typed. It
 * neither stores a typed brand nor closes itself: both are left to the parent, which gets the same
 * `selected` event in either case.
 */
import { Component, EventEmitter, Input, Output, inject, type OnChanges } from '@angular/core';
import { Dialogs } from '@app/core/dialogs';
import type { TreeItem } from '@app/widgets/tree/select-ctrl';
import { SelectTreeComponent } from '@app/widgets/tree/select-tree.component';
import { namesOf } from '../store/name-lists';
import { askBrand } from './ask-text';
import { ChooserSheet } from './chooser-sheet.component';

/** Chooses the brand of one row, or lets the user type it. Stands inside an `@if`. */
@Component({
  selector: 'material-brand-select',
  imports: [ChooserSheet, SelectTreeComponent],
  template: `
    <chooser-sheet heading="品牌选择" (typeIn)="brandCustom()" (dismiss)="dismiss.emit()">
      <select-tree [nodes]="nodes" [ctrl]="ctrl" (tapped)="selected.emit($event[0][0].name)" />
    </chooser-sheet>
  `,
})
export class MaterialBrandSelectComponent implements OnChanges {
  /** Joined by ",". */
  @Input({ required: true }) brands?: string;
  @Output() readonly selected = new EventEmitter<string>();
  @Output() readonly dismiss = new EventEmitter<void>();

  protected nodes: TreeItem[] = [];
  protected readonly ctrl = {};
  private readonly dialogs = inject(Dialogs);

  ngOnChanges(): void {
    // Runs again whenever the bound text changes. The nodes have no children, so a tap is final
    // and the template can read the name from the first entry of the selection.
    this.nodes = namesOf(this.brands).map((name) => ({ id: name, name }));
  }

  brandCustom(): void {
    askBrand(this.dialogs).subscribe((name) => this.selected.emit(name));
  }
}
