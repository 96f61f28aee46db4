/*
 * Lets values be entered for a group of targets at one of three points, and shows the verdict on
 * each input. `ngOnInit` splits the targets by formula into `choices`, and the chips pick a choice
 * and a marker for the input panel. When the panel reports a change or asks to save, `judge` runs
 * the formulas over the records, which the choices share.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { PointResult } from '@app/api/v2/checks/batch.model';
import type { LocalMeasure } from '@app/core/local/modules/local-measure';
import { PageHeader } from '@app/widgets/page-header.component';
import { MeasureBatchsInputComponent } from '../entry/measure-batchs-input.component';
import { MeasureFormulaService } from '../formula/measure-formula.service';
import type { BatchSelection, SelectedMarker } from '../select/batch-selection.model';
import { sampleMarker } from './sample-selection';

/** The value entry for each formula of a library, without a drawing. */
@Component({
  selector: 'value-entry-sample',
  imports: [IonContent, IonFooter, MeasureBatchsInputComponent, PageHeader],
  template: `
    <page-header [title]="data.event.library.name" />
    <ion-content>
      <div class="chips">
        @for (choice of choices; track choice) {
          <button class="chip" [class.selected]="choice === chosen" (click)="chosen = choice">
            {{ choice.event.targets[0].name }}
          </button>
        }
      </div>
      <div class="chips">
        @for (one of markers; track one) {
          <button class="chip" [class.selected]="one === marker" (click)="marker = one">测点{{ $index + 1 }}</button>
        }
      </div>
      @for (row of entry.inputs; track row) {
        <p class="form-hint">
          {{ row.value.description }} {{ row.value.limitValue }} [{{ row.value.values.join(' | ') }}]
          {{ verdicts[row.value.result] }}
        </p>
      }
    </ion-content>
    <ion-footer>
      <measure-batchs-input
        #entry
        [local]="local"
        [data]="chosen"
        [marker]="marker"
        (changed)="judge()"
        (needSave)="judge()"
        (complete)="marker = undefined"
      />
    </ion-footer>
  `,
})
export default class ValueEntrySamplePage implements OnInit {
  local!: LocalMeasure;
  data!: BatchSelection;

  /** One for each formula. */
  choices: BatchSelection[] = [];
  chosen!: BatchSelection;
  /**
   * Kept in a field because the chips compare markers by identity.
   */
  readonly markers = [1, 2, 3].map(sampleMarker);
  /**
   * Declared after `markers`, since fields are initialised in order. It is undefined after
   * `complete`, and no point is selected until the next click.
   */
  marker?: SelectedMarker = this.markers[0];
  readonly verdicts: Record<number, string> = { 1: '合格', 2: '不合格', 4: '爆点' };

  private readonly formulas = inject(MeasureFormulaService);

  ngOnInit(): void {
    const { event } = this.data;
    // Builds a group for each target and keeps it only at the place of its first member. Formulas
    // A, B, A give the groups 1+3, 2 and 1+3; the last is dropped, because it starts with target 1
    // and not 3.
    this.choices = event.targets
      .map(({ formula }) => event.targets.filter((other) => other.formula === formula))
      .filter((targets, index) => targets[0] === event.targets[index])
      .map((targets) => ({ ...this.data, event: { ...event, targets } }));
    [this.chosen] = this.choices;
  }

  judge(): void {
    const { targetValues, event } = this.data;
    // Pairs targets and values by index, so it goes through `data` and not `chosen`: a choice has
    // fewer targets but the full list of values.
    event.targets.forEach((target, index) => {
      const value = targetValues[index];
      // Loops over a copy, so that the list may change during `setResult` without points being
      // skipped.
      for (const point of [...value.values])
        this.formulas.setResult(point, target, value, false, targetValues, PointResult.Pass, this.marker);
    });
  }
}
