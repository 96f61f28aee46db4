/*
 * Supplies the gallery entries of the check task pages, each with a page that is imported on
 * demand. Where a page needs a record, `params` fetches it through the API: `firstTask` finds one
 * task, and `problemIn` adds a problem of that task in the wanted state. Three entries share one
 * form page and differ in the state of the problem or in the user.
 */
import { inject } from '@angular/core';
import { concatMap, last, map } from 'rxjs';
import { Api } from '@app/api/api';
import { CheckTaskProblemState as State, CheckTaskState } from '@app/api/v2/safety/check-task.model';
import { Velmor } from '@app/core/velmor';
import { entry } from '@app/gallery/gallery-entry';
import { CheckTaskApi } from './check-task-api';

/**
 * Both `inject` calls run before any request, so this needs an injection context. An empty list
 * gives a `task` of undefined, and no error.
 */
function firstTask() {
  const service = inject(CheckTaskApi);
  const query = { skip: 0, limit: 1, state: CheckTaskState.Rectifying, engineeringName: '' };
  return inject(Api)
    .enterprises.getBindEngineeringSourceId(Velmor.enterpriseId, 1)
    .pipe(
      concatMap((engSourceId) => service.tasks({ ...query, engSourceId })),
      map(({ items: [task] }) => ({ task })),
    );
}

function problemIn(state: number) {
  const service = inject(CheckTaskApi);
  // `problem` is undefined when no problem of the task has the state. `last` waits for completion,
  // so earlier answers are passed over.
  return firstTask().pipe(
    concatMap(({ task }) =>
      service.problems(task).pipe(map((all) => ({ task, problem: all.find((one) => one.state === state) }))),
    ),
    last(),
  );
}

const form = () => import('./check-task-problem-detail.page');

export default [
  entry({ name: 'check-tasks', page: () => import('./check-task-list.page') }),
  entry({ name: 'check-task-problems', page: () => import('./check-task-problem-list.page'), params: firstTask }),
  entry({ name: 'check-task-reply', page: form, params: () => problemIn(State.Planned) }),
  entry({ name: 'check-task-plan-review', page: form, params: () => problemIn(State.Planned), user: 'jianli' }),
  entry({ name: 'check-task-review', page: form, params: () => problemIn(State.ToConfirm), user: 'jianli' }),
  entry({
    name: 'check-task-detail',
    page: () => import('./check-task-rectify-detail.page'),
    params: () => problemIn(State.ToAccept),
  }),
  entry({
    name: 'check-task-log',
    page: () => import('./check-task-problem-log.page'),
    params: () => problemIn(State.Accepted).pipe(map(({ problem }) => ({ problem }))),
  }),
];
