/*
 * Puts the problems of quality checks together anew on each request: a matter's points that did
 * not pass are joined with the rectifications stored under the same id, and the last action among
 * the records decides the status. The queries filter that computed list. Posting rectification
 * records writes to the rectifications table alone, and the next query shows the effect. The links
 * between matters and regions are kept apart, in a table of their own.
 */
import dayjs from 'dayjs';
import { PointResult, type MatterRegion } from '../../src/api/v2/batch.model';
import { PartnerType } from '../../src/api/v2/partner.model';
import {
  RectifyAction,
  RectifyStatus,
  type ProblemResult,
  type RectifyRecord,
  type RectifySubmission,
} from '../../src/api/v2/problem.model';
import { now } from '../dates';
import { answers } from '../handlers';
import { Refusal } from '../refusal';
import { md5 } from '../secrets';
import type { Site } from '../site';
import { matters, rectifications, type Matter } from '../site/batches';
import { libraries } from '../site/libraries';
import { unitsOf } from '../site/organisation';
import { membershipOf } from '../site/people';
import { regions } from '../site/regions';
import { Table } from '../table';

/**
 * A single bit, so that a status mask can ask for it through has; the count of problems per region
 * leaves it out.
 */
const CLOSED = 128;

/**
 * The status that follows from the last action. Raise leads to Open here, but problemsOf overrides
 * that as long as no unit answers for the problem.
 */
const statusAfter: Record<number, number> = {
  [RectifyAction.Raise]: RectifyStatus.Open,
  [RectifyAction.Submit]: RectifyStatus.Submitted,
  [RectifyAction.Reject]: RectifyStatus.Working,
  [RectifyAction.Unable]: RectifyStatus.Unable,
  [RectifyAction.WrongUnit]: RectifyStatus.Undivided,
  [RectifyAction.Divide]: RectifyStatus.Open,
  [RectifyAction.Close]: CLOSED,
  [RectifyAction.ConfirmUnable]: CLOSED,
  [RectifyAction.ConfirmDone]: CLOSED,
};

/** A check's failed points are its problems. */
function problemsOf(site: Site, matter: Matter): ProblemResult[] {
  // A matter without a check date takes the time of the request, for its first record and its
  // deadline alike.
  const { batchType, roleType, checkedDate = now(), checkedUser, creatorUserId } = matter;
  return (matter.libraries ?? []).flatMap(({ targets }) =>
    targets.flatMap(({ values, ...value }) => {
      const library = site.get(libraries).find(value.libraryId);
      const target = library?.targets.find(({ id }) => id === value.targetId);
      return values
        .filter(({ result }) => result !== PointResult.Pass)
        .map((point) => {
          // Hashed from matter, target and point, so the same point gets the same id on each
          // request and finds its rectifications again. With other parts or another order the
          // stored records would no longer match their problem.
          const id = md5(`${matter.id}-${value.targetId}-${point.id}`);
          // The records are taken out here because the rest is spread into the problem; they join
          // its list after the first one.
          const { records = [], ...change } = site.get(rectifications).find(id) ?? {};
          // The raising is never stored but made from the check itself, so the list of records has
          // at least one entry and a last action can be read from it.
          const raised: RectifyRecord = {
            status: RectifyAction.Raise,
            values: point.values.join(','),
            groupId: point.groupId,
            remark: point.description ?? '',
            creationTime: checkedDate,
            creatorUserId,
            creatorUserName: checkedUser,
          };
          // Seven days unless the point sets its own limit: a check of 2024-03-01T08:00:00 is then
          // due on 2024-03-08T08:00:00.
          const timeLimit = Number(point.timeLimit ?? 7);
          // Later entries win: the point over its target's value, and the stored change over both,
          // so that a unit assigned during rectification replaces the one named in the check. The
          // fields written out below prevail over all three.
          const problem = {
            ...value,
            ...point,
            ...change,
            id,
            batchType,
            roleType,
            timeLimit,
            regionName: site.get(regions).find(value.regionId)?.fullName ?? '',
            targetName: target?.name ?? value.targetId,
            tag_Formula: target?.formula,
            libraryName: library?.name,
            lib_CategoryId: library?.categoryId,
            values: point.values.join(','),
            problemLevel: point.problemLevel ?? 1,
            creationTime: checkedDate,
            rectificationTimeLimit: dayjs(checkedDate).add(timeLimit, 'day').format('YYYY-MM-DDTHH:mm:ss'),
            rectifyRecords: [raised, ...records],
          };
          const last = problem.rectifyRecords.at(-1)!.status!;
          // A problem that has merely been raised stays undivided until a unit is named. After any
          // other last action the table above decides, with or without a unit.
          const isDivided = last !== RectifyAction.Raise || problem.accountabilityUnitId;
          return { ...problem, rectifyStatus: isDivided ? statusAfter[last] : RectifyStatus.Undivided };
        });
    }),
  );
}

const allProblems = (site: Site) =>
  site
    .get(matters)
    .all()
    .flatMap((matter) => problemsOf(site, matter));

/**
 * The mask is a decimal number sent as text. "6" lets 2 and 4 through but not 1, since 6 & 1 is 0;
 * an empty or absent mask lets everything through, whereas "0" lets nothing through.
 */
const has = (mask: string | undefined, bits: number) => !mask || !!(Number(mask) & bits);

/** A contractor sees what he answers for, everybody else sees all problems. */
function isShownTo(unitId: string | undefined, { accountabilityUnitId }: ProblemResult): boolean {
  // An absent or unknown unit leaves this without a result, and then nothing is hidden.
  const unit = unitId && unitsOf(unitId.slice(0, 5)).find(({ id }) => id === unitId);
  return !unit || unit.type !== PartnerType.Construction || !!accountabilityUnitId?.includes(unit.id);
}

/**
 * Handed to site.get like the imported tables; the posting and the querying handler have to name
 * the same one to meet in the same data.
 */
const matterRegions = () => new Table<MatterRegion>();

export default answers({
  'batchs.batchResults': ({ enterpriseId, type, result, rectifyStatus, fields = '', regionId, unitId }, { site }) =>
    allProblems(site)
      .filter(
        (problem) =>
          problem.regionId.startsWith(regionId || enterpriseId.slice(0, 5)) &&
          has(type, problem.batchType) &&
          has(result, problem.result) &&
          has(rectifyStatus, problem.rectifyStatus) &&
          isShownTo(unitId, problem),
      )
      .map(({ rectifyRecords, ...problem }) =>
        fields.includes('rectifyRecords') ? { ...problem, rectifyRecords } : problem,
      ),

  'batchs.batchResultsGet': ({ id }, { site }) => {
    // The id is a hash that does not lead back to its matter, so the problems have to be built
    // before one can be found.
    const problem = allProblems(site).find((one) => one.id === id);
    if (!problem) throw new Refusal(404, '问题不存在');
    return problem;
  },

  'batchs.rectifyRecordsPost': ({ enterpriseId: code, body }, { site, user }) => {
    const { id: enterpriseId, name: enterpriseName } = membershipOf(code.slice(0, 5), user);
    for (const { id, accountabilityUnitId, accountabilityUnitName, teamId, records } of body as RectifySubmission[]) {
      const before = site.get(rectifications).find(id);
      // The action is stored as the status, which is where problemsOf looks for it. Time, author
      // and enterprise come after the spread, so they replace whatever the sender put there.
      const added = records.map(({ action, ...record }) => ({
        ...record,
        status: action,
        creationTime: now(),
        creatorUserId: String(user.id),
        creatorUserName: user.name,
        enterpriseId,
        enterpriseName,
      }));
      // Without a unit in the submission the fields are left out altogether; as undefined values
      // they would wipe the earlier unit in the spread below.
      const unit = accountabilityUnitId ? { accountabilityUnitId, accountabilityUnitName, teamId } : {};
      // New records go behind the earlier ones, because the last one sets the status.
      site.get(rectifications).put([{ ...before, ...unit, id, records: [...(before?.records ?? []), ...added] }]);
    }
    return true;
  },

  'batchs.queryCoreBatchsRectifyRecord': ({ resultId = '' }, { site }) =>
    (allProblems(site).find(({ id }) => id === resultId)?.rectifyRecords ?? []).map((record) => ({
      ...record,
      resultId,
      status: record.status!,
      creationTime: record.creationTime!,
      creatorUserName: record.creatorUserName!,
      enterpriseName: record.enterpriseName ?? '',
      enterpriceType: PartnerType.Construction,
    })),

  'regions.problemNum': ({ parentId = '', batchType }, { site }) => {
    const found = allProblems(site).filter(
      (problem) =>
        problem.regionId.startsWith(parentId) && has(batchType, problem.batchType) && problem.rectifyStatus !== CLOSED,
    );
    return [{ num: found.length }];
  },

  'batchs.postMatterAndRegion': ({ body }, { site }) => {
    site.get(matterRegions).put(body);
    return true;
  },

  'batchs.queryMatterAndRegion': ({ matterId }, { site }) =>
    site.get(matterRegions).all((one) => one.matterId === matterId),
});
