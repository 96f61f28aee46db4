import { Component, Input } from '@angular/core';
import type { MaterialAcceptanceRow } from '@app/api/v2/materials/material.model';

/** The material of a row with its unit; nothing where the row above has named it. */
@Component({
  selector: 'material-heading',
  template: `
    @if (row.materialName !== above?.materialName) {
      <h2>
        {{ row.materialName }}&nbsp;
        @if (row.unit) {
          <span class="tag review">{{ row.unit }}</span>
        }
      </h2>
    }
  `,
  styles: `
    h2 {
      margin: 16px var(--gap) 0;
      font-size: 17px;
      font-weight: 600;
    }
  `,
})
export class MaterialHeading {
  @Input({ required: true }) row!: MaterialAcceptanceRow;
  @Input({ required: true }) above?: MaterialAcceptanceRow;
}
