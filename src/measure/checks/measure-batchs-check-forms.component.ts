import { Component, ElementRef, EventEmitter, Input, Output, inject, type DoCheck } from '@angular/core';
import type { LibraryExtendField } from '@app/api/v2/checks/batch.model';
import { Dialogs } from '@app/core/dialogs';
import type { LocalMeasure } from '@app/core/local/modules/local-measure';
import { FormField } from '../forms/form-field.component';
import { chooseOption } from '../forms/form-fields';
import { calculateFormula } from '../forms/form-formula';
import type { BatchSelection } from '../select/batch-selection.model';
import { scrollIntoPanel } from './scroll-into-panel';

/** A field of the library's form in a check panel, whose keyboard writes into it. */
@Component({
  selector: 'measure-batchs-check-forms',
  imports: [FormField],
  template: `
    @if (pile) {
      <form-field
        [field]="pile"
        [active]="active"
        [isOnline]="!!data?.libExtend?.online"
        [computed]="computed"
        (edit)="showborad(pile, $event)"
        (choose)="selected(pile)"
      />
    }
  `,
  styles: `
    :host {
      display: block;
    }
  `,
})
export class MeasureBatchsCheckForms implements DoCheck {
  /** The field. */
  @Input() pile?: LibraryExtendField | null;
  /** The row has the keyboard. */
  @Input() active = false;
  @Input() local?: LocalMeasure;
  @Input() data?: BatchSelection | null;
  /** The field was tapped; always -1. */
  @Output() readonly current = new EventEmitter<number>();

  protected computed = 0;
  private readonly dialogs = inject(Dialogs);
  private readonly element: HTMLElement = inject(ElementRef).nativeElement;

  /** The panel writes into the other fields without telling this one. */
  ngDoCheck(): void {
    if (this.pile?.formula) this.computed = this.calc(this.pile);
  }

  /** Asks the panel for its keyboard. */
  showborad(_field: LibraryExtendField, event?: Event): void {
    event?.stopPropagation();
    this.current.emit(-1);
  }

  selected(field: LibraryExtendField): void {
    this.current.emit(-1);
    chooseOption(this.dialogs, field).subscribe((value) => (field.value = value));
  }

  /** A division by zero leaves the field empty too. */
  calc(field: LibraryExtendField): number {
    const result = calculateFormula(field.formula ?? '', this.data?.libExtend?.fields ?? []);
    field.value = Number.isFinite(result) ? result : null;
    return field.value ?? 0;
  }

  goTo(): void {
    scrollIntoPanel(this.element);
  }
}
