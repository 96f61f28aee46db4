/*
 * Keeps the groups of scoring tasks and answers for their lists, sums and exports. The plain list
 * and the paged sum both go through `tasksOf`, while patching and exporting look up a single task
 * and refuse an unknown one. Scores come from `scoredTask` and `scoredSheet`, which get the site
 * and the ids asked for.
 */
import { siteOf } from '../../../src/api/region-ids';
import type { SpecialTaskGroup } from '../../../src/api/v2/safety/special-check.model';
import { answers } from '../../handlers';
import { Refusal } from '../../refusal';
import type { Site } from '../../site';
import { files } from '../../site/files';
import { scoredSheet, scoredTask, specialTaskGroups } from '../../site/safety/scoring';

/**
 * Returns the found object itself, and the patch handler writes its changes straight into it.
 */
function task(site: Site, id: unknown): SpecialTaskGroup {
  const found = site.get(specialTaskGroups).find(id);
  if (!found) throw new Refusal(404, '任务不存在');
  return found;
}

/** The newest month first. */
const tasksOf = (site: Site, enterpriseId: string, type?: string, status?: string) =>
  site
    .get(specialTaskGroups)
    .all((one) => one.regionId.startsWith(siteOf(enterpriseId)) && one.batchType === Number(type))
    .filter((one) => !status || one.status === Number(status))
    .sort((one, other) => (other.missionTime ?? '').localeCompare(one.missionTime ?? ''));

/**
 * The content is the same file for each export; only the name differs.
 */
const exported = (site: Site, name: string) => ({ ...site.get(files).find('safety-manual.pdf')!, name: `${name}.pdf` });

export default answers({
  'safe.querySpecialTaskGroups': ({ enterpriseId, batchType, status }, { site }) =>
    tasksOf(site, enterpriseId, batchType, status),

  'safe.postSpecialTaskGroups': ({ body }, { site, user }) => {
    // The creator is set after the body and so cannot be chosen by the client.
    site.get(specialTaskGroups).put([{ ...body, creatorUserId: user.id }]);
    return true;
  },

  'safe.patchSpecialTaskGroups': ({ id, body }, { site }) => !!Object.assign(task(site, id), body),

  'safe.deleteSpecialTaskGroups': ({ id }, { site }) => {
    // Unlike a patch, this does not look up the task first.
    site.get(specialTaskGroups).delete([id]);
    return true;
  },

  'reports.querySafeCheckSum': (asked, { site }) => {
    const { enterpriseId, BatchType, Status, RegionIds = '', MissionTime, Skip = 0, Limit = 30 } = asked;
    // Empty `RegionIds` split into one empty text, with which every id begins, so no region is
    // left out. `MissionTime` may list several months, each of which must match exactly.
    const all = tasksOf(site, enterpriseId, BatchType, Status)
      .filter(({ regionId }) => RegionIds.split(',').some((id) => regionId.startsWith(id)))
      .filter(({ missionTime = '' }) => !MissionTime || MissionTime.split(',').includes(missionTime));
    // The total is that of the filtered tasks, before skip and limit.
    return { items: all.slice(Number(Skip)).slice(0, Number(Limit)), totalNum: all.length };
  },

  'reports.querySafeCheckSumCategoryDetail': ({ TaskId }, { site }) => scoredTask(site, TaskId),

  'reports.querySafeCheckSumLibraryDetail': ({ TaskId, CategoryId }, { site }) => scoredSheet(site, TaskId, CategoryId),

  'reports.querySafeCheckSumLibraryDetailWord': ({ TaskId }, { site }) =>
    exported(site, `${task(site, TaskId).taskName}评分表`),

  'reports.buildingSafetySummaryExportWord': ({ TaskId }, { site }) =>
    exported(site, `${task(site, TaskId).taskName}汇总表`),
});
