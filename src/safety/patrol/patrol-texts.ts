import { RectifyAction, type RectifyLogEntry } from '@app/api/v2/checks/problem.model';
import type { PatrolRecord } from '@app/api/v2/safety/safety-patrol.model';

const isClear = ({ situation }: PatrolRecord) => String(situation) === '0';

export const situationText = (record: PatrolRecord) => (isClear(record) ? '查无问题' : record.situation);

/** What can be said only of a patrol that found a problem. */
export const whenFound = (record: PatrolRecord, text?: string) => (isClear(record) ? '/' : text);

export const actionLabels: Record<number, string | undefined> = {
  [RectifyAction.Submit]: '提交整改',
  [RectifyAction.Reject]: '退回整改',
  [RectifyAction.Close]: '关闭问题',
  [RectifyAction.Unable]: '无法整改',
  [RectifyAction.WrongUnit]: '反馈错误',
  [RectifyAction.Divide]: '分工配置',
  [RectifyAction.ConfirmDone]: '确认整改',
  [RectifyAction.Raise]: '问题创建',
};

/** Each action once, as the server lists it first; the oldest leads. */
export function firstOfEachAction(records: RectifyLogEntry[]): RectifyLogEntry[] {
  return records
    .filter((record) => record === records.find(({ status }) => status === record.status))
    .sort((one, other) => (one.creationTime ?? '').localeCompare(other.creationTime ?? ''));
}
