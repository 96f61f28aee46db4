/*
 * Offers a button for the responsible unit only while the area has tags, at least one unit to
 * choose from and a marker on its map. It keeps no state: the name is read from the area's tags,
 * alias first, and a click goes to the area's open().
 */
import { Component, Input } from '@angular/core';
import type { MeasureBatchsTagsComponent } from './measure-batchs-tags.component';

/** Names the unit that answers for the marks on a drawing, and lets the user choose another. */
@Component({
  selector: 'contractor-strip',
  template: `
    @if (area.tags; as tags) {
      @if (tags.contractor_source.length && area.hasMarker()) {
        <button
          class="contractor field arrow"
          (click)="area.open('施工单位', 'contractor', tags.contractor, tags.contractor_source)"
        >
          <span>施工单位</span>
          <span>{{ tags.contractor?.aliasName || tags.contractor?.name }}</span>
        </button>
      }
    }
  `,
  styles: `
    .contractor {
      position: absolute;
      top: 50px;
      z-index: 2;
      width: 100%;
      height: 48px;
      box-shadow: 0 1px 4px rgb(0 0 0 / 25%);
      background: var(--surface);
    }
  `,
})
export class ContractorStrip {
  @Input({ required: true }) area!: MeasureBatchsTagsComponent;
}
