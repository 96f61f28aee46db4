import { from, map, mergeMap, toArray, type Observable } from 'rxjs';
import type { Api } from '@app/api/api';
import { CompleteType, type PlanTask, type StandardPlan } from '@app/api/v2/progress/plan.model';
import { listOf } from '@app/core/local/transfer/download-table';
import { Velmor } from '@app/core/velmor';

export interface Plan {
  projectId: string;
  planName: string;
  tasks: PlanTask[];
}

/** How many plans are asked for their tasks at once. */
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

/** Plans with their tasks. */
export function withTasks(api: Api, plans: StandardPlan[]): Observable<Plan[]> {
  const tasksOf = ({ id }: StandardPlan) => listOf(api.standardPlans.tasksQuery(Velmor.enterpriseId, id));
  const ask = (plan: StandardPlan) => tasksOf(plan).pipe(map((tasks) => [plan.id, tasks] as const));
  return from(plans).pipe(
    mergeMap(ask, REQUESTS),
    toArray(),
    map((answers) => new Map(answers)),
    map((tasks) => plans.map(({ id, name, projectId }) => ({ projectId, planName: name, tasks: tasks.get(id)! }))),
  );
}
