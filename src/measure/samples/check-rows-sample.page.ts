/*
 * Tracks which row or form field has the on-screen keyboard and feeds the keys into it. editField
 * and editPoint each clear what the other one sets, so at most one of the two has the keyboard.
 * onKey either moves to another point or changes the current one, and after a change the points
 * are judged and the target's result is renewed. local and data must be set from outside.
 */
import { Component, ViewChildren, inject, type QueryList } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { PointResult, type LibraryExtendField } from '@app/api/v2/checks/batch.model';
import { Dialogs } from '@app/core/dialogs';
import type { LocalMeasure } from '@app/core/local/modules/local-measure';
import { typeKey } from '@app/widgets/keyboard/keyboard-text';
import { KeyboardComponent } from '@app/widgets/keyboard/keyboard.component';
import { PageHeader } from '@app/widgets/page-header.component';
import { CheckKeyboardComponent } from '../checks/check-keyboard.component';
import { MeasureBatchsCheckForms } from '../checks/measure-batchs-check-forms.component';
import { MeasureBatchsChecksToggleComponent } from '../checks/measure-batchs-checks-toggle.component';
import { MeasureBatchsChecksValuesExtComponent } from '../checks/measure-batchs-checks-values-ext.component';
import { MeasureBatchsChecksValuesComponent } from '../checks/measure-batchs-checks-values.component';
import { judgePoints } from '../checks/judge-points';
import type { ValuesRow } from '../checks/values-row';
import { TargetFormula } from '../formula/measure-codes';
import { MeasureFormulaService } from '../formula/measure-formula.service';
import { targetResult } from '../formula/target-result';
import type { BatchSelection } from '../select/batch-selection.model';

/** The rows and the keyboard of a check panel, with the least that a panel does for them. */
@Component({
  selector: 'check-rows-sample',
  imports: [
    CheckKeyboardComponent,
    IonContent,
    IonFooter,
    KeyboardComponent,
    MeasureBatchsCheckForms,
    MeasureBatchsChecksToggleComponent,
    MeasureBatchsChecksValuesComponent,
    MeasureBatchsChecksValuesExtComponent,
    PageHeader,
  ],
  templateUrl: './check-rows-sample.page.html',
  styles: `
    .measure-batchs-checks {
      height: 100%;
      overflow-y: auto;
    }
  `,
})
export default class CheckRowsSamplePage {
  local!: LocalMeasure;
  data!: BatchSelection;
  /** The measured rows have their switch. */
  hasSwitch = false;
  layout: CheckKeyboardComponent['layout'] = 'numbers';

  /** What has the keyboard. */
  field?: LibraryExtendField;
  row?: ValuesRow;

  readonly Formula = TargetFormula;
  readonly dialogs = inject(Dialogs);
  @ViewChildren('values') readonly rows!: QueryList<ValuesRow>;
  private readonly formulas = inject(MeasureFormulaService);
  private isFirstKey = true;

  editField(field: LibraryExtendField): void {
    this.row = undefined;
    // A field with a list of values gets no keyboard, and choosing it also closes one that is
    // open.
    this.field = field.values?.length ? undefined : field;
  }

  editPoint(row: ValuesRow | undefined, index: number): void {
    this.field = undefined;
    // A row without points gets no keyboard, though it is still scrolled to below.
    this.row = row?.value.values.length ? row : undefined;
    if (!row) return;
    // An index of -1, as for "not found", becomes the first point.
    row.valueIndex = Math.max(0, index);
    row.scroll();
    // Set on each move, so the first key at a point starts its value anew instead of adding to
    // what is there.
    this.isFirstKey = true;
  }

  onFieldKey(field: LibraryExtendField, key: string | null): void {
    // A null key ends the input and closes the keyboard.
    if (key === null) this.field = undefined;
    else field.value = typeKey(String(field.value ?? ''), key);
  }

  onKey(row: ValuesRow, key: string | null): void {
    const { value, target, valueIndex } = row;
    const point = value.values[valueIndex];
    // Without a row, editPoint just clears both targets, which hides the keyboard.
    if (key === 'hide' || !point) return this.editPoint(undefined, -1);
    // Goes to the first point of the next row. After the last row get yields undefined, and the
    // keyboard closes.
    if (key === null) return this.editPoint(this.rows.get(this.rows.toArray().indexOf(row) + 1), 0);
    // Stays in the row and wraps around: with three points, index 2 leads to (2 + 1) % 3 = 0.
    if (key === 'next') return this.editPoint(row, (valueIndex + 1) % value.values.length);
    if (key === 'position') return this.showPosition();

    if (key === 'qualified' || key === 'unQualified') {
      // These two keys set the text and the result together, without passing through typeKey.
      row.setValue(valueIndex, key === 'qualified' ? '合格' : '不合格');
      point.result = key === 'qualified' ? PointResult.Pass : PointResult.Fail;
    } else {
      row.setValue(valueIndex, typeKey(point.values[0] ?? '', key, this.isFirstKey));
    }
    // Has to follow the change above, so that the new value is the one judged.
    judgePoints(this.formulas, target, value);
    this.isFirstKey = false;
    // Comes last and merges the target's result into the same value object, which the row goes on
    // using.
    Object.assign(value, targetResult(value.values, target.qualifiedRate));
  }

  showPosition(): void {
    this.dialogs.toast('位置由验收页面在图纸上标记');
  }
}
