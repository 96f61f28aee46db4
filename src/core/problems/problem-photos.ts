import type { ProblemResult, RectifyRecord } from '@app/api/v2/checks/problem.model';
import { Velmor } from '../velmor';

export const recordGroup = (record?: RectifyRecord): string => record?.groupId || record?.GroupId || '';

/** The photos that were taken when the problem was raised. */
export const problemGroup = ({ groupId, rectifyRecords }: ProblemResult): string =>
  groupId || recordGroup(rectifyRecords?.[0]);

/** The photos of the user's next step; of a step that is recorded already, those that it names. */
export function replyGroup({ id, rectifyRecords }: ProblemResult, pending?: { records: RectifyRecord[] }): string {
  return (
    recordGroup(pending?.records[0]) || `corebatch-result-log-${id}-${rectifyRecords?.length ?? 0}_${Velmor.user?.id}`
  );
}

/** The groups of a problem and of all its steps. */
export function photoGroups({ groupId, rectifyRecords }: Pick<Partial<ProblemResult>, 'groupId' | 'rectifyRecords'>) {
  return [groupId ?? '', ...(rectifyRecords ?? []).map(recordGroup)].filter(Boolean);
}
