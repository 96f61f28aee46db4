/*
 * Shows the rows of the draft, one for each material and brand, with the models and quantities in
 * them. Deleting a brand is settled here and goes straight to the draft, whereas adding a model or
 * changing a brand is passed to the parent as an event that carries the row.
 */
import { Component, EventEmitter, Input, Output, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import type { MaterialAcceptanceRow } from '@app/api/v2/materials/material.model';
import { Dialogs } from '@app/core/dialogs';
import type { NumberKeypadComponent } from '@app/widgets/keyboard/number-keypad.component';
import { EmptyState } from '@app/widgets/loading/empty-state.component';
import type { MaterialDraft } from './material-draft';
import { MaterialHeading } from './material-heading.component';
import { QuantityField } from './quantity-field.component';

/** The second step: which models were delivered of each brand, and how much. A delivery note leaves only the quantities. */
@Component({
  selector: 'material-detail',
  imports: [EmptyState, IonButton, IonIcon, MaterialHeading, QuantityField],
  templateUrl: './material-detail.component.html',
  styles: `
    .brand {
      gap: 0;
      padding-block: 4px;
      padding-right: 8px;
      background: var(--pressed);
      font-weight: 600;
    }
    .brand > button {
      min-height: 44px;
      padding: 0;
      width: auto;
      font-weight: inherit;
    }
    .brand ion-button:last-child {
      margin-left: auto;
    }
    .model {
      padding: 4px 8px 4px var(--gap);
    }
  `,
})
export class MaterialDetailComponent {
  @Input({ required: true }) draft!: MaterialDraft;
  @Input({ required: true }) keypad!: NumberKeypadComponent;
  /**
   * Hands out the row object itself, which `addModels()` and `changeBrand()` of the draft take as
   * their first argument.
   */
  @Output() readonly addModel = new EventEmitter<MaterialAcceptanceRow>();
  @Output() readonly changeBrand = new EventEmitter<MaterialAcceptanceRow>();

  private readonly dialogs = inject(Dialogs);

  /**
   * The draft is touched only when the dialog emits; if it ends without a value, the row and its
   * lines stay.
   */
  deleteBrand(row: MaterialAcceptanceRow): void {
    this.dialogs
      .confirm(`确定删除品牌${row.brandName}？`, { isDestructive: true })
      .subscribe(() => this.draft.deleteBrand(row));
  }
}
