/*
 * Checks and saves batches on top of DividedPanel, with the EPC rules and with a unit and team
 * held in a UnitChoice. Opening a batch reads the units of its region and restores those the batch
 * names; answering then hands the current choice back. Submitting stops at the first thing that is
 * lacking, and stores only when nothing is.
 */
import { Component, type Type } from '@angular/core';
import type { LibraryTarget } from '@app/api/v2/checks/library.model';
import { toast } from '@app/core/toast';
import type { Answering, BatchEntry } from '@app/measure/checks/batch/batch-entry.model';
import { isPassFail } from '@app/measure/checks/batch/checked-result';
import { PANEL_RULES } from '@app/measure/checks/batch/panel-rules';
import type { CheckRow } from '@app/measure/checks/check-row';
import { MeasureBatchsChecksListEpcComponent } from '../lists/measure-batchs-checks-list-epc.component';
import { DIVIDED_PARTS, DividedPanel } from './divided-panel';
import { MeasureBatchsChecksValuesEpcComponent } from './measure-batchs-checks-values-epc.component';

/** Accepts the batches of an EPC project, for the teams that work in the region. */
@Component({
  selector: 'measure-batchs-checks-epc',
  imports: [DIVIDED_PARTS, MeasureBatchsChecksListEpcComponent],
  templateUrl: './measure-batchs-checks-epc.component.html',
  styleUrl: '../../../measure/checks/panel/check-panel.css',
})
export class MeasureBatchsChecksEpcComponent extends DividedPanel {
  protected readonly rules = PANEL_RULES.epc;

  /**
   * Only targets with measured values get the EPC row; pass-or-fail targets keep the row of the
   * base class.
   */
  override rowType(target: LibraryTarget): Type<CheckRow> {
    return isPassFail(target) ? super.rowType(target) : MeasureBatchsChecksValuesEpcComponent;
  }

  /**
   * The team comes first, then the values, then at least one photo. With ignoreteam set, a batch
   * without a team goes through.
   */
  submit(): void {
    if (!this.local.config.ignoreteam && !this.units.singleCon) return toast('请选择施工班组');
    if (!this.hasAllValues(false)) return;
    if (this.imageNumber < 1) return toast('请拍摄附件照片');
    this.store();
  }

  protected get answering(): Answering {
    return this.units.responsibility;
  }

  protected async initUnit(entry: BatchEntry): Promise<void> {
    const units = await this.readUnits({ regionId: this.placeOf(entry).regionId }, 'working');
    // Without teams a batch is saved even when no unit is chosen, which must not cost it the one that it has.
    if (units.construtorUnits.length || this.local.config.ignoreteam) units.admit(entry.core);
    // Has to follow admit: restore leaves the unit open when the batch's own is not among those
    // offered.
    units.restore(entry.core);
    this.units = units;
  }
}
