/*
 * Draws one form for each entry in the open batch's list and nothing while the panel has no entry.
 * The panel holds the state: its `formIndex` picks the active form, and a form's `current` event
 * goes back to it together with that form's index.
 */
import { Component, Input, ViewChildren, type QueryList } from '@angular/core';
import { MeasureBatchsCheckForms } from '../measure-batchs-check-forms.component';
import type { KeypadPanel } from './keypad-panel';

/** The library's form in the open batch of a check panel. */
@Component({
  selector: 'panel-fields',
  imports: [MeasureBatchsCheckForms],
  template: `
    @if (panel.entry; as entry) {
      @if (entry.forms.length) {
        <div class="sub-title">基本信息</div>
      }
      @for (field of entry.forms; track field) {
        <measure-batchs-check-forms
          [pile]="field"
          [active]="panel.formIndex === $index"
          [local]="panel.local"
          [data]="entry.selection"
          (current)="panel.keyborad($index, $event)"
        />
      }
    }
  `,
})
export class PanelFields {
  @Input({ required: true }) panel!: KeypadPanel;

  /**
   * Empty until the view has rendered, and it follows the forms as the entry changes.
   */
  @ViewChildren(MeasureBatchsCheckForms) readonly rows!: QueryList<MeasureBatchsCheckForms>;
}
