/*
 * Extends DividedPanel with drawing marks, a time limit and a keyboard that suits the target in
 * hand. Opening a batch settles whether marks can be asked for, then restores the unit and the
 * days. Submitting works out the result first, because the search for missing marks depends on it,
 * and then stops at the first obstacle with a message. The time limit travels with the unit in
 * answering.
 */
import { Component, ViewChild, outputBinding, type Binding } from '@angular/core';
import { PointResult, type TargetValueRecord } from '@app/api/v2/checks/batch.model';
import type { LibraryTarget } from '@app/api/v2/checks/library.model';
import { toast } from '@app/core/toast';
import type { Answering, BatchEntry } from '@app/measure/checks/batch/batch-entry.model';
import { hasValue } from '@app/measure/checks/batch/checked-result';
import { PANEL_RULES } from '@app/measure/checks/batch/panel-rules';
import { CheckKeyboardComponent } from '@app/measure/checks/check-keyboard.component';
import type { CheckItem } from '@app/measure/checks/panel/check-panel';
import { canMark } from '@app/measure/checks/panel/mark-position';
import { DaysSelectComponent } from '@app/widgets/filter/days-select.component';
import { AcceptanceStandardTipsComponent } from '../choosers/acceptance-standard-tips.component';
import { PartyBatchsChecksListComponent } from '../lists/party-batchs-checks-list.component';
import { DIVIDED_PARTS, DividedPanel } from './divided-panel';

/**
 * Stands in wherever a batch brings no usable number of days.
 */
const USUAL_DAYS = 7;

/** Accepts batches for the units that the package names. What fails is marked on the drawing and gets a time limit. */
@Component({
  selector: 'measure-batchs-checks-unit',
  imports: [
    AcceptanceStandardTipsComponent,
    CheckKeyboardComponent,
    DIVIDED_PARTS,
    DaysSelectComponent,
    PartyBatchsChecksListComponent,
  ],
  templateUrl: './measure-batchs-checks-unit.component.html',
  styleUrl: '../../../measure/checks/panel/check-panel.css',
})
export class MeasureBatchsChecksUnitComponent extends DividedPanel {
  /** The days to put a fault right. */
  timeLimit = USUAL_DAYS;
  /** The target whose standard is shown. */
  tip?: LibraryTarget;

  protected readonly rules = PANEL_RULES.unit;
  private canMark = true;
  @ViewChild(DaysSelectComponent) private readonly days!: DaysSelectComponent;

  /**
   * Strictly false, so a batch without a result yet does not count as failed.
   */
  get hasUnq(): boolean {
    return this.checkedResult?.result === false;
  }

  get keyboardLayout(): CheckKeyboardComponent['layout'] {
    return this.isByEye ? 'pass-fail' : 'numbers';
  }

  override get canChooseRange(): boolean {
    return !!this.local.config.position && !this.isReview;
  }

  /**
   * Adds to the base bindings, which the row still needs, a listener that keeps the target whose
   * standard was asked for.
   */
  override rowBindings(item: CheckItem): Binding[] {
    return [...super.rowBindings(item), outputBinding<LibraryTarget>('showTips', (target) => (this.tip = target))];
  }

  /**
   * The sheet hands back its selection in a form that needs Number before it can be kept as days.
   */
  chooseTimeLimit(): void {
    this.days.open(this.timeLimit, '整改期限').subscribe(({ selected }) => (this.timeLimit = Number(selected)));
  }

  submit(): void {
    // Runs before the checks below, as lacksMark goes by the result of each record.
    this.checkResult();
    if (!this.units.singleUnit) return toast('请选择责任单位');
    // Control items are searched from the end, so with several unmarked ones the message names the
    // last.
    const unmarked = this.controlItems.findLast(({ value }) => this.lacksMark(value));
    if (unmarked) return askForMark(unmarked.target);

    const isEmpty = ({ values }: TargetValueRecord) => !values.some(hasValue);
    // Unchecked rows are passed over. A checked row stops the submit when it has no value at all,
    // or when it failed without a mark.
    const row = this.values.find(({ checked, value }) => checked && (isEmpty(value) || this.lacksMark(value)));
    if (row) {
      if (isEmpty(row.value)) toast('未去勾的必须录入指标值！');
      else askForMark(row.target);
      // Takes the user to the first cell of the row that the message is about.
      return this.focus(row, 0);
    }

    if (this.imageNumber < 1) return toast('请拍摄验收照片');
    this.store();
  }

  /**
   * Builds a new object on each read, so later changes to the unit or the days are picked up.
   */
  protected get answering(): Answering {
    return { ...this.units.responsibility, timeLimit: this.timeLimit };
  }

  protected async initUnit(entry: BatchEntry): Promise<void> {
    this.canMark = await canMark(this.local, entry.selection);
    const units = await this.readUnits(this.placeOf(entry), 'all');
    // In a review the batch's unit is added to the offer before restore looks for it; otherwise a
    // unit that is no longer offered would be left open and submit would refuse. An empty offer
    // stays empty.
    if (entry.isReview && units.construtorUnits.length) units.admit(entry.core);
    units.restore(entry.core);
    this.units = units;
    // A missing limit, text that is no number and 0 all end up as 7, while '3' gives 3.
    this.timeLimit = Number(entry.answering?.timeLimit) || USUAL_DAYS;
  }

  /** Where the business has no places on drawings, or the region no drawing, no mark can be asked for. */
  private lacksMark({ result, values }: TargetValueRecord): boolean {
    // A record without values has not failed, whatever its result says.
    const isFailed = values.length > 0 && result !== PointResult.Pass;
    // One point with a position is enough: of three points in a failed record, a single one with a
    // lat satisfies this.
    return isFailed && this.canMark && !!this.local.config.position && !values.some(({ lat }) => lat);
  }
}

const askForMark = ({ name }: LibraryTarget) => toast(`指标:${name}没有原位标注`);
