/*
 * Joins the selection panel for EPC projects to the check panel. A choice made in the selection
 * arrives as data, which opens the check panel in place of the hint. Before that, opened adjusts
 * the configuration and attaches the form fields of the library, and changes in the panel's
 * working state are passed on to the work area.
 */
import { Component } from '@angular/core';
import { AreaSelect } from '@app/measure/area/area-select.directive';
import type { ChoiceRecords } from '@app/measure/area/choice-records';
import { WorkArea } from '@app/measure/area/work-area';
import { readFields } from '@app/measure/points/bind-lib-extend';
import { EmptyState } from '@app/widgets/loading/empty-state.component';
import { MeasureBatchsChecksEpcComponent } from './measure-batchs-checks-epc.component';
import { MeasureBatchsSelectEpcComponent } from './measure-batchs-select-epc.component';

/** The work area of EPC projects: whatever is chosen goes to the check panel. */
@Component({
  selector: 'measure-batchs-epc',
  imports: [AreaSelect, EmptyState, MeasureBatchsChecksEpcComponent],
  template: `
    <ng-container [areaSelect]="selectType" [area]="this" />
    <div class="area">
      @if (data) {
        <measure-batchs-checks-epc [data]="data" [local]="local" (workingChanged)="workingChanged('map', $event)" />
      } @else {
        <empty-state icon="qv-ruler-c" [text]="hint" />
      }
    </div>
  `,
  styleUrl: '../../../measure/area/work-area.css',
})
export class MeasureBatchsEpcComponent extends WorkArea {
  readonly selectType = MeasureBatchsSelectEpcComponent;

  get hasListedParts(): boolean {
    return false;
  }

  /** The panel keeps its own batches, and shows the library's form among their rows. */
  protected opened({ data }: ChoiceRecords): void {
    // Written to the configuration of the local package itself, so whoever reads that object
    // afterwards sees it too.
    this.local.config.saveBatchsAndMatter = false;
    const fields = readFields(data.event.library.form);
    // Libraries without a form, or with one that has no fields, get no libExtend at all.
    if (fields?.length) data.libExtend = { name: data.event.region.name, type: 1, fields };
  }
}
