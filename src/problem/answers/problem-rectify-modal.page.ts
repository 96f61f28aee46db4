/*
 * Adds to AnswerPage what the responsible unit can reply: finished or closed, or unable with a
 * reason. A choice enters through rectifyStatus, which notes it in curStatus and, inside the
 * inherited write, checks for a photo before act. The overrides additionTo and isComplete supply
 * the unit that is taken on and hold back an answer without its reason.
 */
import { Component, inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { PartyRoleType, RectifyAction } from '@app/api/v2/checks/problem.model';
import { AuthService } from '@app/core/user/auth-service';
import { Velmor } from '@app/core/velmor';
import { AnswerPage } from './answer-page';
import { ANSWER_PARTS } from './answer-parts';
import type { Addition } from './pending-answer';

const { Submit, Close, Unable, WrongUnit } = RectifyAction;

const NO_REASON = '无法整改需要录入原因';

/**
 * Unable has no entry, since recordedText falls back to its wording for an action that is missing
 * here.
 */
const recordedTexts: Record<number, string | undefined> = {
  [WrongUnit]: '分配责任单位错误',
  [Submit]: '已整改完成',
  [Close]: '已关闭',
};

/** The responsible unit answers a problem. */
@Component({
  selector: 'problem-rectify-modal',
  imports: [ANSWER_PARTS],
  templateUrl: './problem-rectify-modal.page.html',
})
export default class ProblemRectifyModalPage extends AnswerPage {
  /** The action that was asked for last. */
  curStatus?: number;
  /** A contractor who answers a problem that is nobody's takes it on. */
  passUnit = false;

  protected readonly UNABLE = Unable;
  private readonly auth = inject(AuthService);
  private readonly enterprise = this.auth.current()?.enterprise ?? this.auth.current()?.enterprises[0];

  override ngOnInit(): void {
    // Set before the base starts, so that whatever runs there already sees the final value.
    this.passUnit = !this.data.accountabilityUnitId && this.auth.getRoleType() === PartyRoleType.Construction;
    super.ngOnInit();
  }

  /** What a contractor has raised against himself needs no verifier. */
  get canAllowClose(): boolean {
    const { roleType, accountabilityUnitId } = this.data;
    // includes also finds the id inside a longer text, such as 'b' in 'a,b'.
    const isOwn = !!this.enterprise && (this.passUnit || !!accountabilityUnitId?.includes(this.enterprise.id));
    return isOwn && (roleType === PartyRoleType.Construction || roleType === PartyRoleType.Subcontractor);
  }

  get unitName(): string | undefined {
    return this.passUnit ? this.enterprise?.name : this.data.accountabilityUnitName;
  }

  get recordedText(): string | undefined {
    const { action } = this.answer;
    return action ? `该问题点${recordedTexts[action] ?? '无法整改'}` : undefined;
  }

  get choices(): string[] {
    return [this.canAllowClose ? '关闭问题' : '整改完成', '无法整改'];
  }

  rectifyStatus(action: number = this.canAllowClose ? Close : Submit): void {
    // An upload that runs would take it along before the reason is typed.
    if (action === Unable && this.progress && !this.answer.remark.trim()) return this.askFor(NO_REASON);
    // Must be set before write, as isComplete reads it while the answer has no action yet.
    this.curStatus = action;
    this.write(async () => ((await this.lacksPhoto()) ? this.askFor('请拍照') : this.act(action)));
  }

  protected override additionTo(): Addition {
    if (!this.passUnit) return {};
    return { accountabilityUnitId: this.enterprise?.id, accountabilityUnitName: this.enterprise?.name };
  }

  protected override isComplete(): boolean {
    // A recorded action outranks the one asked for last, and a remark of blanks alone counts as no
    // reason.
    const lacksReason = (this.answer.action ?? this.curStatus) === Unable && !this.answer.remark.trim();
    if (lacksReason) this.askFor(NO_REASON);
    return !lacksReason;
  }

  private async lacksPhoto(): Promise<boolean> {
    if (!Velmor.config.get('progress:new:report')) return false;
    return !(await firstValueFrom(this.local.files.query(this.answer.groupId))).length;
  }
}
