import { RectifyAction, type RectifyRecord } from '@app/api/v2/problem.model';
import { rectifyPageLabel, recordViewLabel } from '@app/core/problems/problem-labels';
import { recordGroup } from '@app/core/problems/problem-photos';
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
export function viewLine(record: Step): RecordLine {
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
