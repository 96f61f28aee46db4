/*
 * Fits the shared drawing editor to a panel in which each target has a secondary of its own. A
 * change of inputs or the end of the component first looks at the rows of the current point, which
 * may raise a toast, and then runs the base handling; neither is held back by it. Judging takes
 * the base pass first, then hands withdrawVerdicts the ids of the markers whose tag has `measure`
 * set.
 */
import { Component, inject, type SimpleChanges } from '@angular/core';
import { toast } from '@app/core/toast';
import { MeasureBatchsInputV1Component } from '../entry/measure-batchs-input-v1.component';
import { MeasureFormulaV1Service } from '../formula/measure-formula-v1.service';
import { DrawingEditor } from './drawing-editor';
import { EDITOR_PARTS } from './editor-parts';
import { FIRST_EDITOR } from './editor-version';
import { checkLeaving, holdsValues } from './entry-rules';
import { withdrawVerdicts } from './matter-edits';

/** The drawing editor of the actual measurement (实测实量). */
@Component({
  selector: 'measure-batchs-map',
  imports: [EDITOR_PARTS, MeasureBatchsInputV1Component],
  templateUrl: './drawing-editor.html',
  styleUrl: './drawing-editor.css',
  host: { class: 'first' },
})
export class MeasureBatchsMapV1Component extends DrawingEditor {
  protected readonly version = FIRST_EDITOR;
  protected readonly formulas = inject(MeasureFormulaV1Service);

  override ngOnChanges(changes: SimpleChanges): void {
    this.remindOfPoint();
    super.ngOnChanges(changes);
  }

  override ngOnDestroy(): void {
    this.remindOfPoint();
    super.ngOnDestroy();
  }

  protected passesPresets(): boolean {
    return true;
  }

  protected override judge(strict: boolean): void {
    super.judge(strict);
    const presets = this.markers.filter(({ tag }) => tag.measure).map(({ id }) => id);
    withdrawVerdicts(this.cacheTargets, this.data.event.targets, new Set(presets), this.local.checkfull);
  }

  /** The choice goes with a point half measured: nothing stops that, and the point waits to be gone on with. */
  private remindOfPoint(): void {
    const { formulas, rows, local } = this;
    // Both conditions must hold: a point that checkLeaving calls anything but `free` still raises
    // no toast when holdsValues finds nothing in its rows.
    if (checkLeaving(formulas, rows, local?.checkfull) !== 'free' && holdsValues(rows))
      toast('有测量点未录完，上传前请补录');
  }
}
