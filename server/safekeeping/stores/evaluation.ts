/*
 * Saves either a rating or a problem for a new target of the current task, depending on the number
 * given, and returns the table that was used. Both kinds start from the same photo group of task
 * and target. `authors` therefore has to look through the results and the problems of every
 * evaluation on the site.
 */
import { firstValueFrom } from 'rxjs';
import type { EvaluationResultRecord } from '../../../src/api/v2/safety/safety-evaluation.model';
import { Velmor } from '../../../src/core/velmor';
import { checkPhotoGroup } from '../../../src/safety/evaluation/check-photo-group';
import type { LocalSafetyEvaluation } from '../../../src/safety/evaluation/local-safety-evaluation';
import { LocalSafetyEvaluationPackages } from '../../../src/safety/evaluation/local-safety-evaluation-packages';
import { evaluations } from '../../site/safety/evaluations';
import type { Store } from '../store.model';

/** Records ratings and problems by turns. */
export const evaluation: Store<LocalSafetyEvaluation> = {
  packages: (api, site) => new LocalSafetyEvaluationPackages(api, site),
  isOneRequest: true,

  async record(local, number) {
    const { taskId, loadSafetyEvaluationData: results, loadSafetyEvaluationProblem: problems } = local;
    const [id, target] = [Velmor.uuid(), { id: Velmor.uuid(), categoryId: 'C' }];
    const group = checkPhotoGroup(taskId, target.id);
    // The test's photos take numbers too.
    if (number % 4 < 2) {
      await firstValueFrom(results.addOrUpdate({ id, taskId, targetId: target.id } as EvaluationResultRecord));
      return { id, table: results, group };
    }
    // The problem's own id is appended to the group, which keeps its photos apart from those of
    // the target's rating.
    const problem = local._newTargetValuePoint({ id: local.regionId }, target, id, `${group}-${id}`);
    await firstValueFrom(problems.addOrUpdate(problem));
    return { id: problem.id, table: problems, group: problem.groupId };
  },

  // An evaluation that holds the id in neither list adds an empty array, which `flatMap` drops.
  authors: (site, id) =>
    site
      .get(evaluations)
      .all()
      .flatMap(({ results, problems }) => (results.find(id) ?? problems.find(id))?.creatorUserId ?? []),
};
