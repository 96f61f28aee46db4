import { Directive, Input, ViewContainerRef, inject, type OnInit } from '@angular/core';
import type { CheckRow } from '../check-row';
import type { CheckItem, CheckPanel } from './check-panel';

/** Draws the row of a target, as its panel's `rowType` and `rowBindings` say. */
@Directive({ selector: '[panelRow]' })
export class PanelRow implements OnInit {
  @Input({ required: true }) panelRow!: CheckItem;
  @Input({ required: true }) panel!: CheckPanel;

  row!: CheckRow;

  private readonly place = inject(ViewContainerRef);

  ngOnInit(): void {
    const { panel, panelRow: item } = this;
    const bindings = panel.rowBindings(item);
    this.row = this.place.createComponent(panel.rowType(item.target), { bindings }).instance;
  }
}
