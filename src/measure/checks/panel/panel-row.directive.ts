/*
 * Creates the component that the panel names for a target, next to the host element, and
 * optionally a second one inside it. This happens once, on init, so a later change of either input
 * doesn't replace the row.
 */
import { Directive, Input, ViewContainerRef, inject, inputBinding, type OnInit } from '@angular/core';
import type { CheckRow } from '../check-row';
import type { CheckItem, CheckPanel } from './check-panel';

/** Draws the row of a target, as its panel's `rowType`, `rowBindings` and `rowEnd` say. */
@Directive({ selector: '[panelRow]' })
export class PanelRow implements OnInit {
  @Input({ required: true }) panelRow!: CheckItem;
  @Input({ required: true }) panel!: CheckPanel;

  /**
   * Unset until `ngOnInit` has run.
   */
  row!: CheckRow;

  private readonly place = inject(ViewContainerRef);

  ngOnInit(): void {
    const { panel, panelRow: item } = this;
    const row = this.place.createComponent(panel.rowType(item.target), { bindings: panel.rowBindings(item) });
    this.row = row.instance;
    if (!panel.rowEnd) return;
    const end = this.place.createComponent(panel.rowEnd, { bindings: [inputBinding('row', () => this.row)] });
    // The container places the new element beside the row, so it is moved into the row's element
    // here.
    row.location.nativeElement.append(end.location.nativeElement);
  }
}
