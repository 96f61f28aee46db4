/*
 * Draws one report as a button with its day, stage and description, followed by whatever the
 * parent places inside, such as the note about refused records in the report list. A tap is only
 * passed on; the parent decides what it opens.
 */
import { Component, EventEmitter, Input, Output } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import type { SceneRecord } from '@app/api/v2/organisation/region.model';
import { dayOf } from '@app/widgets/dates/date-range';

/** A progress report in a list. */
@Component({
  selector: 'scene-row',
  imports: [IonIcon],
  template: `
    <button class="row" (click)="chosen.emit()">
      <ion-icon name="qv-building-c" />
      <span class="text">
        <span class="head">
          <b>{{ dayOf(record.reportDate) }}</b>
          <span>{{ record.phaseName }}</span>
        </span>
        <small>{{ record.progressDescription }}</small>
        <ng-content />
      </span>
    </button>
  `,
  styles: `
    :host {
      display: block;
      width: 100%;
    }
    .row {
      min-height: 68px;
    }
    ion-icon {
      font-size: 44px;
    }
    .head {
      display: flex;
      justify-content: space-between;
      gap: 12px;
    }
  `,
})
export class SceneRow {
  @Input({ required: true }) record!: SceneRecord;
  /**
   * Carries no record, because the parent already holds the one it passed in.
   */
  @Output() readonly chosen = new EventEmitter<void>();

  /**
   * Makes the imported function reachable from the template.
   */
  protected readonly dayOf = dayOf;
}
