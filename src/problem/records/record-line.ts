import {
  RectifyAction,
  type ProblemResult,
  type RectifyLogEntry,
  type RectifyRecord,
} from '@app/api/v2/checks/problem.model';
import { rectifyPageLabel, recordViewLabel } from '@app/core/problems/problem-labels';
import { recordGroup } from '@app/core/problems/problem-photos';
import { TargetFormula } from '@app/measure/formula/measure-codes';
import { rectifyLog } from '@app/measure/point-records/rectify-log';
import { readRemark } from './remark';

/** One step of a history, as the timeline shows it. */
export interface RecordLine {
  time?: string;
  actor: string;
  label: string;
  /** The whole line, with its caption. */
  values?: string;
  /** The group of its photos. */
  group?: string;
  remark: string;
  isClosing: boolean;
}

type Step = Partial<RectifyRecord>;

/** In the record views, which show the note of every remark. */
function viewLine(record: Step): RecordLine {
  return {
    time: record.creationTime,
    actor: `${record.creatorUserName ?? ''}-${record.enterpriseName ?? ''}`,
    label: recordViewLabel(record.status),
    values: record.values ? `录入测量值：${record.values}` : undefined,
    group: recordGroup(record as RectifyRecord),
    remark: readRemark(record.remark).note,
    isClosing: record.status === RectifyAction.Close,
  };
}

/** In the logs, which leave out values and structured remarks. */
export function logLine(record: Step): RecordLine {
  const { note, isStructured } = readRemark(record.remark);
  const label = rectifyPageLabel(record.status);
  return { ...viewLine(record), label, values: undefined, remark: isStructured ? '' : note };
}

export function oldestFirst(records?: RectifyRecord[] | null): RectifyRecord[] {
  return [...(records ?? [])].sort((a, b) => (a.creationTime ?? '').localeCompare(b.creationTime ?? ''));
}

/** A problem's history in the record views. */
export function historyLines(problem?: Pick<ProblemResult, 'rectifyRecords' | 'tag_Formula'> | null): RecordLine[] {
  return oldestFirst(problem?.rectifyRecords).map((record) =>
    viewLine({ ...record, values: record.values && valueText(record.values, problem?.tag_Formula) }),
  );
}

/** What passes or fails is stored as the codes of its verdicts, or in words by who has verified it. All must pass. */
export function valueText(values: string, formula?: number | string): string {
  const judged: number[] = [TargetFormula.PassFail, TargetFormula.PointPassFail];
  if (!values || !judged.includes(Number(formula))) return values;
  return values.split(',').every((one) => one === '1' || one === '合格') ? '合格' : '不合格';
}

/** A measuring point's log: one line for each action, with the values of all its results. */
export function operationLines(entries: RectifyLogEntry[], formula?: number | string): RecordLine[] {
  return rectifyLog(entries).map((group) => {
    const caption = group.status === RectifyAction.Raise ? '录入测量值' : '更新测量值';
    return { ...viewLine(group), values: group.values ? `${caption}：${valueText(group.values, formula)}` : undefined };
  });
}
