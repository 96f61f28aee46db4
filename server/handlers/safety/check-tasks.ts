/*
 * Serves check tasks, their problems and the log of changes to them. A task's state is not read
 * from the task but derived from its problems each time it is asked for, so storing a problem is
 * enough to move its task on. Each change goes both to the log, as a copy, and to the stored
 * problems, which hold the current version.
 */
import {
  CheckTaskProblemState as State,
  CheckTaskState,
  type CheckTask,
  type CheckTaskProblem,
} from '../../../src/api/v2/safety/check-task.model';
import { now } from '../../dates';
import { outsideAnswers } from '../../handlers';
import { page } from '../../page';
import { Refusal } from '../../refusal';
import type { Site } from '../../site';
import { checkTaskLogs, checkTaskProblems, checkTasks } from '../../site/safety/check-tasks';

/**
 * Ids are compared as text, because the one from a request path is text whatever type the stored
 * one has.
 */
const problemsOf = (site: Site, id: CheckTask['id']) =>
  site.get(checkTaskProblems).all(({ taskId }) => String(taskId) === String(id));

/** A task is as far as the last of its problems. */
function stateOf(site: Site, { id }: CheckTask): number {
  // The lowest state decides, which relies on the states being numbered in the order of the work.
  // One problem still to be rectified holds back a task whose others are all accepted. Without
  // problems the minimum is Infinity, and the task counts as accepted.
  const least = Math.min(...problemsOf(site, id).map(({ state }) => state));
  if (least < State.ToAccept) return CheckTaskState.Rectifying;
  return least === State.ToAccept ? CheckTaskState.ToAccept : CheckTaskState.Accepted;
}

/**
 * In the search, `taskType` is matched by shared bits. The state is tested last because it needs
 * the task's problems, which are thus looked up only for tasks that pass the other tests.
 */
export default outsideAnswers({
  'POST /api/v2/enterprise/SOWLE/safe/CheckTask/QueryByEngineeringSourceId + body': ({ body }, { site }) =>
    page(
      site
        .get(checkTasks)
        .all(
          (task) =>
            body.engSourceId.includes(task.sourceId) &&
            task.engineeringName.includes(body.engineeringName) &&
            task.taskType & body.taskType &&
            stateOf(site, task) === body.state,
        ),
      body.skip,
      body.limit,
    ),

  'GET /api/v2/enterprise/SOWLE/safe/CheckTask/{taskId}/problem': ({ taskId }, { site }) => problemsOf(site, taskId),

  'POST /api/v2/enterprise/SOWLE/safe/CheckTask/{taskId}/problem/{id}/modify + body': ({ id, body }, { site }) => {
    // Both refusals come before the first write, so a refused change leaves no trace in the log.
    const stored = site.get(checkTaskProblems).find(id);
    if (!stored) throw new Refusal(404, '问题不存在');
    // Looks at the stored state, not at the one sent: from `ToAccept` onwards a problem can no
    // longer be modified.
    if (stored.state >= State.ToAccept) throw new Refusal(400, '该问题已确认，不能再修改');
    // The body is taken as the whole new problem and not merged with the stored one. `url` is
    // cleared on the way.
    const problem: CheckTaskProblem = { ...body, url: undefined };
    // The log entry is a copy that keeps the problem's id, by which the log query finds it, and
    // notes in `thenState` the state reached with this change.
    site.get(checkTaskLogs).push({ ...problem, thenState: problem.state, creationTime: now() });
    site.get(checkTaskProblems).put([problem]);
    return true;
  },

  'GET /api/v2/enterprise/SOWLE/safe/CheckTask/{taskId}/problem/{id}/CheckTaskProblemLog': ({ id }, { site }) =>
    site
      .get(checkTaskLogs)
      .filter((step) => String(step.id) === id)
      .reverse(),
});
