import type { ProblemResult, RectifyRecord } from '@app/api/v2/checks/problem.model';
import type { FileRecord } from '@app/api/v2/files/file.model';
import { Velmor } from '../velmor';

export const recordGroup = (record?: RectifyRecord): string => record?.groupId || record?.GroupId || '';

/** The photos that were taken when the problem was raised. */
export const problemGroup = ({ groupId, rectifyRecords }: ProblemResult): string =>
  groupId || recordGroup(rectifyRecords?.[0]);

/** The photos of the user's next step; of a step that is recorded already, those that it names. */
export function replyGroup(
  { id, rectifyRecords, answerGroup }: ProblemResult,
  pending?: { records: RectifyRecord[] },
): string {
  return (
    recordGroup(pending?.records[0]) ||
    answerGroup ||
    `corebatch-result-log-${id}-${rectifyRecords?.length ?? 0}_${Velmor.user?.id}`
  );
}

/**
 * Finds the photos that the user has taken for his next step, and notes their group. They keep it when another step
 * comes between, which would give them another number.
 */
export function noteBegunAnswers(problems: ProblemResult[], unsent: Pick<FileRecord, 'group'>[]): void {
  const begun = new Map(
    unsent.flatMap(({ group }) => {
      const [, id, userId] = /^corebatch-result-log-(.+)-\d+_(.+)$/.exec(group) ?? [];
      return userId === String(Velmor.user?.id) ? [[id, group] as const] : [];
    }),
  );
  for (const problem of begun.size ? problems : []) {
    const group = begun.get(problem.id);
    if (group && !photoGroups(problem).includes(group)) problem.answerGroup = group;
  }
}

/** The groups of a problem and of all its steps. */
export function photoGroups({ groupId, rectifyRecords }: Pick<Partial<ProblemResult>, 'groupId' | 'rectifyRecords'>) {
  return [groupId ?? '', ...(rectifyRecords ?? []).map(recordGroup)].filter(Boolean);
}
