import type { RectifyLogEntry } from '@app/api/v2/checks/problem.model';
import type { PatrolRecord } from '@app/api/v2/safety/safety-patrol.model';

const isClear = ({ situation }: PatrolRecord) => String(situation) === '0';

export const situationText = (record: PatrolRecord) => (isClear(record) ? '查无问题' : record.situation);

/** What can be said only of a patrol that found a problem. */
export const whenFound = (record: PatrolRecord, text?: string) => (isClear(record) ? '/' : text);

/** Each action once, as the server lists it first; the oldest leads. */
export function firstOfEachAction(records: RectifyLogEntry[]): RectifyLogEntry[] {
  return records
    .filter((record) => record === records.find(({ status }) => status === record.status))
    .sort((one, other) => (one.creationTime ?? '').localeCompare(other.creationTime ?? ''));
}
