/*
 * Serves the standard plans, their tasks and periods, and sums up for each enterprise how many
 * running projects keep to their plan. Lists of plans leave out the tasks, which are fetched by
 * plan id.
 */
import { ProjectStatus } from '../../../src/api/v2/organisation/region.model';
import { answers } from '../../handlers';
import { enterpriseTree } from '../../site/base/organisation';
import { projectsOf, regions } from '../../site/base/regions';
import { hasLostNode, plans } from '../../site/progress/plans';

export default answers({
  'standardPlans.query': ({ ProjectId = '', PeriodId = '' }, { site }) =>
    site
      .get(plans)
      .all(({ periodId }) => periodId.startsWith(ProjectId) && periodId.startsWith(PeriodId))
      .map(({ tasks, ...plan }) => plan),

  'standardPlans.tasksQuery': ({ id }, { site }) => site.get(plans).find(id)?.tasks ?? [],

  'standardPlans.periodQuery': ({ projectId }, { site }) =>
    site
      .get(plans)
      .all((plan) => plan.projectId === projectId)
      .map(({ periodId }) => ({ periodId, periodName: site.get(regions).find(periodId)!.name })),

  /** Of the enterprises right below; one that has none answers for itself. */
  'reports.panelProjectPlanSummary': ({ enterpriseId }, { site }) => {
    let own = enterpriseTree(enterpriseId);
    // The tree may begin above the enterprise asked for. Following the first child until the ids
    // are equally long reaches it, provided the tree has a single branch down to there.
    while (own.id.length < enterpriseId.length && own.children.length) [own] = own.children;
    return (own.children.length ? own.children : [own]).map(({ id, name, aliasName }) => {
      const built = projectsOf(site.get(regions), id).filter(
        ({ status }) => status === ProjectStatus.UnderConstruction,
      );
      // A project counts once, however many nodes it has lost: of 5 under construction, 2 with a
      // lost node leave 3 normal.
      const notNormalNumber = built.filter((project) => hasLostNode(site, project.id)).length;
      const figures = { projects: built.length, normalNumber: built.length - notNormalNumber, notNormalNumber };
      return { enterpriseId: id, enterpriseName: aliasName || name, ...figures };
    });
  },
});
