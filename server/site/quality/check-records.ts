import { enterpriseOf } from '../../../src/api/region-ids';
import {
  PointResult,
  type BatchRecord,
  type MatterRecord,
  type PersonalResponsibility,
} from '../../../src/api/v2/checks/batch.model';
import type { RectifyRecord } from '../../../src/api/v2/checks/problem.model';
import { md5 } from '../../secrets';
import type { Site } from '../../site';
import type { Library } from '../base/libraries';
import { membershipOf, people } from '../base/people';

/* The parts of which the checks that the site begins with are made. */

/** A role's check of a batch, with the user who uploaded it. */
export type Matter = MatterRecord & { creatorUserId: string };

/** What was done about a problem, and who answers for it since. */
export interface Rectification extends PersonalResponsibility {
  id: string;
  records: RectifyRecord[];
}

interface Named<Id = string> {
  id: Id;
  name: string;
}

/** The unit, with its team, that answers for what was checked. */
export const answeredBy = (unit: Named, team?: Named) => ({
  accountabilityUnitId: unit.id,
  accountabilityUnitName: unit.name,
  ...(team && { teamId: team.id, teamName: team.name }),
});

/** The first batch of a library in a region. */
export const firstBatch = (id: string, region: Named, library: Library): BatchRecord => ({
  id,
  enterpriseId: enterpriseOf(region.id),
  batchType: library.type,
  name: region.name,
  regionId: region.id,
  libraryId: library.id,
  libraryName: library.name,
  batchNo: 1,
  tags: '1',
});

/** A role's first check of a batch, without its results. */
export const firstCheck = (
  batch: BatchRecord,
  id: string,
  roleType: number,
  author: Named<number>,
  checkedDate: string,
) => ({
  id,
  batchId: batch.id,
  batchType: batch.batchType,
  regionId: batch.regionId,
  roleType,
  enterpriseType: roleType,
  batchTimes: 1,
  checkedDate,
  checkedUser: author.name,
  creatorUserId: String(author.id),
});

/** What the measured points of a target come to: four of five must pass. */
export function verdictOn(points: { result: number }[]) {
  const rate = points.filter(({ result }) => result === PointResult.Pass).length / points.length;
  return { result: rate < 0.8 ? PointResult.Burst : PointResult.Pass, rate, resultDescribe: '' };
}

export const problemId = (matterId: string, targetId: string, pointId: string) =>
  md5(`${matterId}-${targetId}-${pointId}`);

/** What somebody does about a problem, and with which words. */
export type Step = [action: number, by: number, remark: string];

/** The step at that index in the history of a problem. */
export function rectifyRecord(
  site: Site,
  code: string,
  id: string,
  index: number,
  [status, by, remark]: Step,
  creationTime: string,
) {
  const person = site.get(people).find(by)!;
  const { id: enterpriseId, name: enterpriseName } = membershipOf(code, person);
  return {
    status,
    remark,
    values: '',
    groupId: `corebatch-result-log-${id}-${index + 1}_${by}`,
    creationTime,
    creatorUserId: String(by),
    creatorUserName: person.name,
    enterpriseId,
    enterpriseName,
  };
}
