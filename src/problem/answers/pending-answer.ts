import { firstValueFrom } from 'rxjs';
import {
  NOT_MEASURED,
  RectifyAction,
  type LocalActionRecord,
  type ProblemResult,
} from '@app/api/v2/checks/problem.model';
import { AppendedRows } from '@app/core/local/transfer/appended-rows';
import { forgetRefusals } from '@app/core/local/transfer/upload-outcome';
import type { LocalProblemOffline } from '@app/core/problems/local-problem-offline';
import { knownOf } from '@app/core/problems/local-problem-rectify-records';
import { noteBegunAnswers, replyGroup } from '@app/core/problems/problem-photos';

/** What a page adds to the record of an item; its `values` take the place of the typed ones. */
export type Addition = Pick<
  LocalActionRecord,
  'accountabilityUnitId' | 'accountabilityUnitName' | 'rate' | 'result'
> & {
  values?: string;
};

/**
 * The answer to the problems of one target at one place: what the user types, and the action that waits on the phone
 * for the upload. All items are written in one step.
 */
export class PendingAnswer {
  /** The recorded action of the problem that is shown. */
  value?: LocalActionRecord;
  /** One cell for each value of the problem, or for each item when there are several. */
  values: string[];
  remark = '';
  isLoaded = false;
  /** The server has the action already, but what it made of it has not come yet. It can't be changed any more. */
  isTaken = false;

  /** What the answer said when it was last read or written. */
  private stored = '';

  constructor(
    private readonly local: Pick<LocalProblemOffline, 'localRecord' | 'files' | 'resetStatus' | 'checkDeletion'>,
    private readonly problem: ProblemResult,
    private readonly items: ProblemResult[],
    private readonly additionTo: (item: ProblemResult) => Addition = () => ({}),
  ) {
    const cells = items.length > 1 ? items : (problem.values?.replace(/[()]/g, '').split(',') ?? []);
    this.values = items.length > 1 || problem.values ? cells.map(() => '') : [];
  }

  get action(): number | undefined {
    return this.value?.records[0]?.action;
  }

  /** Whether something was typed that no action takes along. */
  get isUnrecorded(): boolean {
    return this.isLoaded && !this.action && this.typed() !== this.stored;
  }

  /** The group of the answer's photos. */
  get groupId(): string {
    return replyGroup(this.problem, this.value);
  }

  /** Reads what is recorded. Typed values stay. */
  async load(): Promise<void> {
    const pending = await firstValueFrom(this.local.localRecord.findAll());
    for (const item of [this.problem, ...this.items]) this.local.resetStatus(item, pending);
    const recordOf = (item: ProblemResult) => pending.find(({ id }) => id === item.id);
    this.value = recordOf(this.problem);
    this.remark = this.value?.records[0]?.remark ?? '';
    if (!this.values.some(Boolean)) {
      const valuesOf = (item: ProblemResult) => recordOf(item)?.records[0]?.values ?? '';
      const recorded = this.items.length > 1 ? this.items.map(valuesOf) : valuesOf(this.problem).split(',');
      if (recorded.some(Boolean)) this.values = Object.assign([...this.values], recorded);
    }
    await this.checkTaken();
    this.isLoaded = true;
    this.markStored();
  }

  /** An upload may have broken off after the server took the action. */
  async checkTaken(): Promise<void> {
    this.isTaken = await firstValueFrom(new AppendedRows(this.local.localRecord).has(this.problem.id));
  }

  /** Whether the recorded action is no longer on the phone: the server has it, and has told what it made of it. */
  async hasLeft(): Promise<boolean> {
    return !!this.value && !(await firstValueFrom(this.local.localRecord.get(this.problem.id)));
  }

  /** What the page shows now is what is recorded. */
  markStored(): void {
    this.stored = this.typed();
  }

  async record(action: number): Promise<void> {
    await firstValueFrom(this.local.localRecord.append(this.rows(action)));
    await this.load();
  }

  /** Fails to do so once the server has the action: the phone would show, and ask for, what is done. */
  async undo(): Promise<void> {
    await this.checkTaken();
    if (this.isTaken) return;
    const ids = new Set([this.problem, ...this.items].map(({ id }) => id));
    await this.local.checkDeletion([...ids]);
    // Its photos wait for the next answer, also where another step has come between.
    const { groupId } = this;
    await firstValueFrom(this.local.files.recall(groupId));
    noteBegunAnswers([this.problem], await firstValueFrom(this.local.files.query(groupId)));
    await firstValueFrom(this.local.localRecord.removeAll(({ id }) => ids.has(id)));
    await firstValueFrom(forgetRefusals([...ids]));
    await this.load();
  }

  async reportWrongUnit(remark: string): Promise<void> {
    await firstValueFrom(this.local.localRecord.append(this.reports(remark)));
    await this.load();
  }

  /** Adds what was typed after the action. It never brings back a record that has been uploaded meanwhile. */
  async flush(): Promise<void> {
    const { action, value, remark } = this;
    const typed = this.typed();
    if (!value || !action || typed === this.stored) return;
    await this.checkTaken();
    if (this.isTaken) return;
    const rows = action === RectifyAction.WrongUnit ? this.reports(remark) : this.rows(action);
    const renewed = (old: LocalActionRecord) =>
      rows.find(({ id }) => id === old.id && old.records[0]?.action === action) ?? old;
    await firstValueFrom(this.local.localRecord.local.edit((all) => all.map(renewed)));
    this.stored = typed;
  }

  /** The photos that were taken for an answer go along. */
  private reports(remark: string): LocalActionRecord[] {
    const records = [{ action: RectifyAction.WrongUnit, groupId: this.groupId, remark, values: '' }];
    return this.items.map((item) => {
      const { id, batchType, regionId } = item;
      const { knownUnit, problemName } = knownOf(item);
      return { id, batchType, regionId, knownUnit, problemName, records };
    });
  }

  private typed(): string {
    return JSON.stringify(this.rows(0));
  }

  private rows(action: number): LocalActionRecord[] {
    const { groupId, remark, values: cells } = this;
    return this.items.map((item, index) => {
      const { id, targetId, batchType, regionId } = item;
      const typed = this.items.length > 1 ? cells[index] : cells.some(Boolean) ? cells.join(',') : '';
      const { values = typed, ...added } = this.additionTo(item);
      const records = [{ action, groupId, remark, values }];
      const row = { id, targetId, batchType, regionId, rate: NOT_MEASURED, result: NOT_MEASURED, ...knownOf(item) };
      return { ...row, ...added, records };
    });
  }
}
