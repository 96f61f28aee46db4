import { concatMap, endWith, from, ignoreElements, map, mergeMap, tap, type Observable } from 'rxjs';
import type { Api } from '@app/api/api';
import { CompleteType, type PlanTask } from '@app/api/v2/progress/plan.model';
import { listOf } from '@app/core/local/transfer/download-table';
import { Velmor } from '@app/core/velmor';

export interface Plan {
  planName: string;
  tasks: PlanTask[];
}

const REQUESTS = 6;

export type Standing = 'onSchedule' | 'lagging' | 'neither';

export function standingOf({ isAuditing, completeType }: PlanTask): Standing {
  if (isAuditing || completeType === CompleteType.OnSchedule) return 'onSchedule';
  return completeType === CompleteType.Late || completeType === CompleteType.Overdue ? 'lagging' : 'neither';
}

/** The same, but "on schedule" only once that date is there or an audit has begun. */
export function provenStanding(task: PlanTask, proof: 'actualStartTime' | 'actualEndTime'): Standing {
  const standing = standingOf(task);
  return standing === 'onSchedule' && !task.isAuditing && !task[proof] ? 'neither' : standing;
}

/** The plans of a project or of one of its periods, each with its tasks. */
export function plansOf(
  api: Api,
  { projectId, periodId }: { projectId?: string; periodId?: string },
): Observable<Plan[]> {
  const { enterpriseId } = Velmor;
  return listOf(api.standardPlans.query(enterpriseId, null, null, null, null, projectId, periodId)).pipe(
    concatMap((plans) =>
      forEach(plans, ({ id, name }) =>
        listOf(api.standardPlans.tasksQuery(enterpriseId, id)).pipe(map((tasks) => ({ planName: name, tasks }))),
      ),
    ),
  );
}

/** Asks for a few at a time; the answers keep the order. */
export function forEach<Item, Answer>(items: Item[], ask: (item: Item) => Observable<Answer>): Observable<Answer[]> {
  const answers: Answer[] = [];
  return from(items).pipe(
    mergeMap((item, index) => ask(item).pipe(tap((answer) => (answers[index] = answer))), REQUESTS),
    ignoreElements(),
    endWith(answers),
  );
}
