/*
 * Lets a verifier decide on an answered problem: the status picks the verdicts on offer, and the
 * chosen one is written through the base page. For a daily safety check, points can be measured
 * again first. A key from the keypad changes the chosen point, the strip judges it and updates the
 * record of the points, and additionTo puts the outcome into the row that PendingAnswer stores. On
 * a later visit restorePoints turns that row back into points. The points and their record share
 * one array, so it is refilled in place.
 */
import { Component, ViewChild } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { BatchType, PointResult, type TargetValuePoint, type TargetValueRecord } from '@app/api/v2/checks/batch.model';
import { RectifyAction, RectifyStatus, type ProblemResult } from '@app/api/v2/checks/problem.model';
import { isValue } from '@app/core/local/modules/measured-matter';
import { awaitsVerifier } from '@app/core/problems/problem-state';
import { CheckKeyboardComponent } from '@app/measure/checks/check-keyboard.component';
import { isJudgedByEye } from '@app/measure/checks/judge-points';
import { TargetFormula } from '@app/measure/formula/measure-codes';
import { typeKey } from '@app/widgets/keyboard/keyboard-text';
import { AnswerPage, type TypedAnswer } from './answer-page';
import { ANSWER_PARTS } from './answer-parts';
import { TargetValueViewComponent, type ChosenPoint } from './parts/target-value-view.component';
import type { Addition } from './pending-answer';
import { formulaOf, isPassFail } from './problem-texts';
import { Reassignment } from './reassignment';

const { Reject, Close, ConfirmDone, ConfirmUnable, WrongUnit } = RectifyAction;

const reject = { action: Reject, text: '退回整改' };
const closing = [{ action: Close, text: '关闭问题' }];
/**
 * A status without an entry here gets the closing verdict.
 */
const verdictsOn: Record<number, { action: number; text: string }[] | undefined> = {
  [RectifyStatus.Submitted]: [reject, { action: ConfirmDone, text: '确认整改完成' }],
  [RectifyStatus.Unable]: [reject, { action: ConfirmUnable, text: '确认无法整改' }],
};

/**
 * Closing has no entry, since recordedText falls back to its word.
 */
const recordedTexts: Record<number, string | undefined> = {
  [Reject]: '退回整改',
  [ConfirmDone]: '整改完成',
  [ConfirmUnable]: '无法整改',
  [WrongUnit]: '反馈分配错误',
};

/**
 * Stored as the values of points that are judged by eye, and compared again in restorePoints, so a
 * new wording would no longer match records already on the phone.
 */
const [PASSED, FAILED] = ['合格', '不合格'];

/** The verifier accepts or refuses an answer, closes a problem, or gives it to somebody else. */
@Component({
  selector: 'problem-offline-rectify',
  imports: [ANSWER_PARTS, CheckKeyboardComponent, IonIcon, TargetValueViewComponent],
  templateUrl: './problem-offline-rectify.page.html',
  styles: `
    fieldset {
      min-width: 0;
      margin: 0;
      padding: 0;
      border: 0;
    }
    .sub-title ion-button[fill='outline'] {
      margin: 0;
    }
  `,
})
export default class ProblemOfflineRectifyPage extends AnswerPage {
  assignment!: Reassignment;
  /** The points that are measured again, and the record that holds them. */
  newValues: TargetValuePoint[] = [];
  newTarget!: TargetValueRecord;
  /** The point that is being typed. */
  eventData?: ChosenPoint;

  /**
   * Undefined while no strip is rendered, so its users check for it.
   */
  @ViewChild(TargetValueViewComponent) private readonly strip?: TargetValueViewComponent;

  override ngOnInit(): void {
    // The shown problem goes first and is filtered out of the others, so it isn't listed twice.
    const others = this.arrays?.filter(({ id }) => id !== this.data.id) ?? [];
    this.assignment = new Reassignment(this.nav, this.local, [this.data, ...others]);
    this.newTarget = this.problems.newTargetValue(this.data, this.newPoint());
    // The same array as in the record, not a copy. Assigning a new one later would cut the points
    // off from the record that gets their rate.
    this.newValues = this.newTarget.values;
    // Comes last, because the overridden setStatus and `typed` use the assignment and the points
    // made above.
    super.ngOnInit();
  }

  override get typed(): TypedAnswer {
    return { ...super.typed, points: this.newValues.map(({ values, result }) => ({ values, result })) };
  }

  /**
   * Getter and setter are overridden together, as an accessor defined with one half alone would
   * hide the other half of the base class.
   */
  override set typed(typed: TypedAnswer) {
    super.typed = typed;
    // Saved points hold just values and result; a new point supplies the remaining fields. Without
    // saved points the list becomes empty.
    this.newValues.splice(0, Infinity, ...(typed.points ?? []).map((point) => ({ ...this.newPoint(), ...point })));
  }

  get verdicts() {
    return verdictsOn[this.data.rectifyStatus] ?? closing;
  }

  get choices(): string[] {
    return this.verdicts.map(({ text }) => text);
  }

  get recordedText(): string | undefined {
    const { action } = this.answer;
    return action ? `该问题点已${recordedTexts[action] ?? '关闭'}` : undefined;
  }

  /** An answer to the daily safety check is verified with as many points as the verifier likes. */
  override get remeasures(): boolean {
    return this.isDailyCheck && this.takesValues && !isPassFail(this.data) && awaitsVerifier(this.data);
  }

  /**
   * The target of the chosen point decides; before one is chosen or found, the formula of the
   * problem does.
   */
  get isLogicKeyBoard(): boolean {
    return isJudgedByEye(this.eventData?.target?.formula ?? formulaOf(this.data));
  }

  rectifyStatus(action: number): void {
    this.write(() => this.act(action, action === ConfirmDone ? 'fb' : 'ok'));
  }

  /** The keypad goes to the chosen point. */
  showKeyBoard2(chosen: ChosenPoint): void {
    this.eventData = chosen;
    this.revealValues();
  }

  /** Goes on to the point after the one at that position. */
  newEvent(index: number): void {
    this.strip?.nextPoint(index + 1, this.newPoint());
  }

  newKeyBoard(key: string): void {
    const { strip, eventData } = this;
    if (!strip || !eventData || key === 'hide') return this.hideKeyboards();
    const { data: point, index } = eventData;
    // An empty point keeps the keypad, so `next` can't leave a row of empty points behind.
    if (key === 'next') return point.values[0] ? this.newEvent(index) : undefined;

    if (key === 'qualified' || key === 'unQualified') {
      point.values[0] = key === 'qualified' ? PASSED : FAILED;
      point.result = key === 'qualified' ? PointResult.Pass : PointResult.Fail;
    } else point.values[0] = typeKey(point.values[0], key, false, { replacesLoneMinus: true });

    // All points are judged first, and the rate follows in the callback, once the target is found.
    if (point.values[0]) strip.setValueResult(this.data, point, () => strip.checkResult());
    else strip.splic();
  }

  protected override async setStatus(): Promise<void> {
    await this.assignment.load();
    await super.setStatus();
    // Comes last, because it reads the recorded action of the answer.
    if (this.remeasures) this.restorePoints();
  }

  protected override additionTo(item: ProblemResult): Addition {
    // Without `values` in the addition, the row keeps what was typed into the cells; an empty
    // string would replace it.
    if (!this.remeasures) return {};
    const values = this.newValues.flatMap(({ values }) => values.filter(isValue)).join(',');
    const { rate, result } = this.newTarget;
    // Points judged by eye, such as `合格,不合格`, carry their rate and result. For measured ones, `12`
    // and `15` go as `12,15` alone, and the row keeps NOT_MEASURED for both.
    return values && result && isJudgedByEye(formulaOf(item)) ? { values, rate, result } : { values };
  }

  protected override admitsValues(): boolean {
    return super.admitsValues() || (this.isDailyCheck && formulaOf(this.data) === TargetFormula.PointPassFail);
  }

  protected override hideKeyboards(): void {
    this.eventData = undefined;
    // Set directly, because setValueIndex would emit the point as chosen again.
    if (this.strip) this.strip.valueIndex = -1;
    super.hideKeyboards();
  }

  private get isDailyCheck(): boolean {
    return this.data.batchType === BatchType.DailySafetyCheck;
  }

  private newPoint(): TargetValuePoint {
    return this.problems.newTargetValuePoint(this.data);
  }

  /** The points of a verdict from an earlier visit. */
  private restorePoints(): void {
    const { value } = this.answer;
    if (!value?.records[0]?.values) return;
    // A text other than the failing word starts as passed; a number keeps that until the strip
    // judges it.
    const points = value.records[0].values.split(',').map((text) => ({
      ...this.newPoint(),
      values: [text],
      result: text === FAILED ? PointResult.Fail : PointResult.Pass,
    }));
    this.newValues.splice(0, Infinity, ...points);
    // Without a positive recorded result, the new record keeps its own rate and result.
    if (value.result! > 0) Object.assign(this.newTarget, { rate: value.rate, result: value.result });
    // The restored points change what the answer would write. Without this mark, the next flush
    // would take them for new typing.
    this.answer.markStored();
  }
}
