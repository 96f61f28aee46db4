/*
 * Reports on a special inspection task and provides its record sheet. The report takes the checks
 * whose matter carries the task's id as `bid`, groups them by library into check items, and gives
 * each item its totals together with its points. The task itself is looked up in
 * `specialTaskGroups`, apart from the checks.
 */
import type { SpecialExaminationPoint } from '../../../src/api/v2/safety/special-check.model';
import { groupedBy } from '../../../src/core/values/grouped-by';
import { answers } from '../../handlers';
import { Refusal } from '../../refusal';
import type { Site } from '../../site';
import { files } from '../../site/files';
import { targetOf } from '../../site/quality/batch-checks';
import { checksIn, tally, type Check } from '../../site/reports/report-figures';
import { specialTaskGroups } from '../../site/safety/scoring';

/**
 * Refuses an unknown id with a 404, so a caller can use the result without testing it.
 */
function taskOf(site: Site, id: unknown) {
  const task = site.get(specialTaskGroups).find(id);
  if (!task) throw new Refusal(404, '任务不存在');
  return task;
}

/**
 * Flattens a check into its points and adds what a point needs outside its check. The matter must
 * have a `bid`, which holds here because the report has already selected the checks by it. A
 * target without a name leaves the point its own.
 */
const pointsOf = (site: Site, { matter, targets, batchType, regionName }: Check): SpecialExaminationPoint[] =>
  targets.flatMap((value) =>
    value.values.map((point) => ({
      ...point,
      batchType,
      regionName,
      bid: matter.bid!,
      targetName: targetOf(site, value).name ?? point.targetName,
    })),
  );

/**
 * The two queries treat an unknown task differently: the report refuses it through `taskOf`, while
 * the export falls back to a general name. The export spreads the stored file into a new object,
 * so the new name does not reach the stored one.
 */
export default answers({
  /** A check item is a library, under the id of its category. */
  'safe.specialExaminationReport': ({ enterpriseId, batchType, id }, { site }) => {
    // The scope cannot express the task, so the checks of the batch type are fetched first and
    // then narrowed by `bid`.
    const checks = checksIn(site, { enterpriseId, batchType }).filter(({ matter }) => matter.bid === id);
    // A known task without checks gives an empty list of items and no refusal. Checks without a
    // library get the category '0' and a general label. Two checks of one library with 5 and 7
    // points form one item with a `totalNum` of 12.
    return {
      specialExaminationInfo: { regionId: taskOf(site, id).regionId },
      inspectionStatistics: groupedBy(checks, ({ libraryId }) => libraryId).map((group) => ({
        categoryId: group[0].library?.categoryId ?? '0',
        categoryName: group[0].libraryName || '自定义',
        totalNum: tally(group).total,
        passNum: tally(group).passed,
        targetValues: group.flatMap((check) => pointsOf(site, check)),
      })),
    };
  },

  /** Every record sheet is the same sample document. */
  'safe.specialExaminationExportWord': ({ id }, { site }) => ({
    ...site.get(files).find('safety-manual.pdf')!,
    name: `${site.get(specialTaskGroups).find(id)?.taskName ?? '专项检查'}记录表.pdf`,
  }),
});
