import { Component, DestroyRef, inject } from '@angular/core';
import { Velmor } from '@app/core/velmor';
import { listen } from '@app/widgets/listen';
import { MeasureBatchsInputComponent } from '../entry/measure-batchs-input.component';
import { MeasureFormulaService } from '../formula/measure-formula.service';
import { DrawingEditor, INCOMPLETE } from './drawing-editor';
import { EDITOR_PARTS } from './editor-parts';
import { CURRENT_EDITOR } from './editor-version';
import { checkLeaving, holdsValues } from './entry-rules';

/** The drawing editor of the procedure acceptance. It tells of its saves on the bus, and is asked before an upload. */
@Component({
  selector: 'measure-batchs-map',
  imports: [EDITOR_PARTS, MeasureBatchsInputComponent],
  templateUrl: './drawing-editor.html',
  styleUrl: './drawing-editor.css',
})
export class MeasureBatchsMapComponent extends DrawingEditor {
  protected readonly version = CURRENT_EDITOR;
  protected readonly formulas = inject(MeasureFormulaService);

  /** The editors that are open, the newest last. */
  private static readonly open: MeasureBatchsMapComponent[] = [];

  constructor() {
    super();
    const { open } = MeasureBatchsMapComponent;
    open.push(this);
    inject(DestroyRef).onDestroy(() => open.splice(open.indexOf(this), 1));
    // Only the newest editor answers; when it goes, the one beneath does again.
    listen('measure:batchs:upload', (goOn) => open.at(-1) === this && this.beforeUp(goOn));
    listen('remove:point', () => open.at(-1) === this && this.removePoint());
  }

  override saveMatters(strict = false): void {
    if (!this.data?.matter) return;
    Velmor.events.emit('map:save:matters');
    super.saveMatters(strict);
    this.timers.later(150, () => Velmor.events.emit('map:batch:check'));
  }

  /** Settles the current point, and lets the upload go on unless the user has to. */
  beforeUp(goOn: () => void): void {
    const { rows, entered } = this;
    if (!rows.length) return goOn();
    const leaving = checkLeaving(this.formulas, rows, this.local.checkfull);
    if (leaving === 'incomplete' || leaving === 'half') return this.askToDiscard(INCOMPLETE);
    if (leaving === 'empty') {
      this.removePoint();
      return this.timers.later(100, goOn);
    }
    const isNeedless = entered?.layer === 'green' && (this.isMarking || !holdsValues(rows));
    if (isNeedless && Velmor.config.get('new-remark')) this.removePoint();
    else this.saveMatters();
    goOn();
  }

  protected passesPresets(): boolean {
    const identities: string[] = [Velmor.config.get('mod_1_pre_point_qualified') || []].flat();
    return identities.some((identity) => Velmor.identity.includes(identity));
  }
}
