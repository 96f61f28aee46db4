import { DestroyRef, Directive, ElementRef, inject, type OnInit } from '@angular/core';
import { firstValueFrom, lastValueFrom } from 'rxjs';
import type { TargetValuePoint } from '@app/api/v2/checks/batch.model';
import { RectifyAction, type ProblemResult } from '@app/api/v2/checks/problem.model';
import { Dialogs } from '@app/core/dialogs';
import { whenKeeping } from '@app/core/local/kept-forms';
import { notSaved } from '@app/core/local/local-table';
import { Navigator } from '@app/core/navigator';
import type { LocalProblemOffline } from '@app/core/problems/local-problem-offline';
import { problemStatusLabel } from '@app/core/problems/problem-labels';
import { itemName } from '@app/core/problems/problem-names';
import { toast } from '@app/core/toast';
import { Velmor } from '@app/core/velmor';
import { TargetFormula } from '@app/measure/formula/measure-codes';
import { placeRemark } from '@app/media/camera/remark/photo-remark';
import { UnsavedChanges } from '@app/widgets/form/unsaved-changes';
import { typeKey } from '@app/widgets/keyboard/keyboard-text';
import { listen } from '@app/widgets/listen';
import { loader } from '@app/widgets/loading/loader';
import { failureText } from '@app/widgets/sender';
import { ProblemService } from '../problem.service';
import { StageUpload } from '../stage/stage-upload';
import { PendingAnswer, type Addition } from './pending-answer';
import { formulaOf, isMeasured } from './problem-texts';

/** An action or undo was recorded; a rectification was accepted; the stage was uploaded. */
export type AnswerOutcome = 'ok' | 'fb' | 'up';

/** All that the user types. */
export interface TypedAnswer {
  remark: string;
  values: string[];
  /** Those that are measured again. */
  points?: Pick<TargetValuePoint, 'values' | 'result'>[];
}

/** So that the tap ends on what it began on, before the page grows. */
const HIDE_DELAY = 200;

/** What the pages of the rectifier and of the verifier share: one action on a problem, its undo and its upload. */
@Directive({ host: { '(click)': 'tapped($event)', '(touchend)': 'tapped($event)' } })
export abstract class AnswerPage implements OnInit {
  data!: ProblemResult;
  /** The problems of the same target at the same place, which are answered together. */
  arrays?: ProblemResult[];
  local!: LocalProblemOffline;
  /** The `ProblemStatus` under which it was listed. */
  status?: number;
  stage?: { id: string };
  /** The message from which the user came. */
  init?: unknown;

  items: ProblemResult[] = [];
  answer!: PendingAnswer;
  /** The target's name, with the problem items that belong to it. */
  targetName1 = '';
  /** The caption of new photos. */
  remark = '';
  /** The cell that the keypad types into. */
  currentIndex?: number;
  backOp?: AnswerOutcome;

  protected readonly nav = inject(Navigator);
  protected readonly dialogs = inject(Dialogs);
  protected readonly problems = inject(ProblemService);
  private readonly uploads = inject(StageUpload);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  /** Of the words and values alone: the photos wait for the next visit in any case. */
  private readonly changes = new UnsavedChanges(() => this.local.files);
  private writing?: Promise<unknown>;
  /** The user has begun the upload here, and waits for it. */
  private isUploading = false;
  private hiding?: ReturnType<typeof setTimeout>;

  readonly recorded = loader(async () => {
    await this.setStatus();
    await this.keepTyped();
    return true;
  });

  constructor() {
    // An upload that began elsewhere may end now: an answer that has gone up could be undone and given again.
    listen('offline:refresh', async () => {
      if (!this.isUploading && (await this.answer.hasLeft())) this.nav.close('ok');
    });
    inject(DestroyRef).onDestroy(whenKeeping(() => this.flush()));
  }

  ngOnInit(): void {
    const { data, local } = this;
    this.items = this.arrays?.length ? this.arrays : [data];
    this.answer = new PendingAnswer(local, data, this.items, (item) => this.additionTo(item));
    this.remark = placeRemark(data.regionName);
    this.targetName1 = itemName(data);
    if (Velmor.config.get('bizgx:v2')) this.nameProblemItems();
    this.recorded.load();
  }

  get typed(): TypedAnswer {
    const { remark, values } = this.answer;
    return { remark, values };
  }

  set typed({ remark, values }: TypedAnswer) {
    Object.assign(this.answer, { remark, values });
  }

  get statusDes(): string {
    return problemStatusLabel(this.data.compareValue ?? this.status);
  }

  get progress(): string | undefined {
    return this.uploads.progress(this.local);
  }

  /** An upload takes along what is recorded before it comes to the answers. */
  get isOnItsWay(): boolean {
    return !!this.progress && !!this.answer.action;
  }

  /** What is on its way to the server, or there, can't be changed. */
  get isLocked(): boolean {
    return this.isOnItsWay || this.answer.isTaken;
  }

  /** The action that is recorded, in words. */
  abstract readonly recordedText: string | undefined;

  /** What can be answered, in words. */
  abstract readonly choices: string[];

  abstract rectifyStatus(action: number): void;

  get takesValues(): boolean {
    return !!Velmor.config.get('problemoff:inputnewvalue') && isMeasured(this.data) && this.admitsValues();
  }

  /** The values are points of their own, which the page itself shows. */
  get remeasures(): boolean {
    return false;
  }

  unitRemark(): void {
    const message = '该问题不属于本单位分工范围，是否反馈项目部经理进行更改？';
    this.dialogs
      .prompt([{ name: 'remark', placeholder: '请输入备注文字', value: this.answer.remark }], {
        header: '反馈分配错误',
        message,
        ok: '反馈',
      })
      .subscribe(({ remark }) => this.write(() => this.record(() => this.answer.reportWrongUnit(remark ?? ''))));
  }

  viewLog(): void {
    const { data: navData, items, local } = this;
    this.nav.modal(() => import('./problem-rectify-log.page'), { navData, items, local });
  }

  async upload(): Promise<void> {
    if (!(await this.finish())) return;
    if (!(await firstValueFrom(this.local.hasOffline()))) return this.askFor(`请先选择${this.choices.join('或')}`);
    this.isUploading = true;
    this.uploads.run(this.local, this.data.id).subscribe({
      next: () => this.nav.close('up'),
      complete: () => {
        this.isUploading = false;
        void this.answer.checkTaken();
      },
    });
  }

  async close(): Promise<void> {
    if (await this.finish()) this.nav.close(this.backOp);
  }

  /** Keeps what was typed after the action; tells whether it could. */
  flush(): Promise<boolean> {
    return this.answer.flush().then(
      () => true,
      (failure) => (notSaved()(failure), false),
    );
  }

  showKeyBorad(index: number): void {
    this.currentIndex = index;
    this.revealValues();
  }

  /** The key without a text leads to the next cell. */
  onKey(key: string | null): void {
    const { currentIndex: index, answer } = this;
    if (index === undefined) return;
    if (key !== null) answer.values[index] = typeKey(answer.values[index], key, false, { replacesLoneMinus: true });
    else if (index < answer.values.length - 1) this.showKeyBorad(index + 1);
    else this.hideKeyboards();
  }

  protected async setStatus(): Promise<void> {
    await this.answer.load();
  }

  protected abstract additionTo(item: ProblemResult): Addition;

  protected admitsValues(): boolean {
    const formula = formulaOf(this.data);
    return formula <= TargetFormula.SecondariesSpread || formula === TargetFormula.PointsSpreadRecheck;
  }

  /** Whether the answer may stay as it is; if not, the user is told why. */
  protected isComplete(): boolean {
    return true;
  }

  /** Records an action, or takes it back. */
  protected async act(action: number, outcome: AnswerOutcome = 'ok'): Promise<void> {
    const { answer } = this;
    await this.record(() => (action === RectifyAction.Undo ? answer.undo() : answer.record(action)));
    this.backOp = outcome;
  }

  /** One change at a time: a doubled tap makes one. */
  protected write(change: () => Promise<unknown>): void {
    const failed = (failure: unknown) => toast(failureText(failure, '未能保存到手机，请检查存储空间'));
    this.writing ??= change()
      .catch(Velmor.error(failed))
      .finally(() => (this.writing = undefined));
  }

  /** Keeps the values in sight above a keypad that has just come. */
  protected revealValues(): void {
    clearTimeout(this.hiding);
    setTimeout(() => this.host.querySelector('.typed')?.scrollIntoView({ block: 'nearest' }), 10);
  }

  /** Says what the answer lacks, and shows its fields, which lie below the first screen. */
  protected askFor(missing: string): void {
    toast(missing);
    this.host.querySelector('answer-fields')?.scrollIntoView({ block: 'end' });
  }

  protected hideKeyboards(): void {
    this.currentIndex = undefined;
    void this.flush();
  }

  protected tapped(event: Event): void {
    clearTimeout(this.hiding);
    const isInside = event.composedPath().some((part) => part instanceof Element && part.matches('.typed, .keys'));
    if (!isInside && this.host.querySelector('.keys')) this.hiding = setTimeout(() => this.hideKeyboards(), HIDE_DELAY);
  }

  private async record(change: () => Promise<void>): Promise<void> {
    await this.changes.keptBy(change);
    await this.keepTyped();
  }

  /** Until an action is recorded, which then takes the words itself. */
  private async keepTyped(): Promise<void> {
    const of = this.items.map(({ id }) => id).join();
    // What was meant for one step is no answer to the next.
    const stored = [this.typed, this.items.map(({ rectifyRecords }) => rectifyRecords?.length ?? 0)];
    if (!this.answer.isTaken) this.changes.keep(this, 'typed', { of, isNew: false, group: () => '', stored });
    if (this.answer.action) await this.changes.keptBy(() => this.answer.flush()).catch(notSaved());
  }

  private async finish(): Promise<boolean> {
    await this.writing;
    return this.isComplete() && (await this.mayDropTyped()) && this.flush();
  }

  /** Photos wait for the next visit, words and values don't. */
  private async mayDropTyped(): Promise<boolean> {
    if (!this.answer.isUnrecorded) return true;
    const question = { ok: '放弃', isDestructive: true };
    const drops = this.dialogs.confirm('尚未选择处理结果，所填内容不会保存，是否放弃？', question);
    return lastValueFrom(drops, { defaultValue: false });
  }

  private nameProblemItems(): void {
    this.problems.getProblems(
      this.local,
      ({ extend1 }) => extend1 === this.data.id,
      (found) => found.length && (this.targetName1 += `(${found.map(({ problemItem }) => problemItem).join(',')})`),
    );
  }
}
