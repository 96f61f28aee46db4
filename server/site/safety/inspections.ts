/*
 * Builds the starting safety inspections for the second stage of a site, one batch with one matter
 * per plan. The kind of check decides the team and the party that inspects, and the libraries of
 * that kind become the inspected items. Each item is marked as not applicable, without a problem
 * or with one, and only a problem carries targets and a point. Ids are derived from the site code
 * and the plan's position, which keeps them apart between sites.
 */
import { enterpriseOf } from '../../../src/api/region-ids';
import { BatchType, PointKind, PointResult, type BatchRecord } from '../../../src/api/v2/checks/batch.model';
import { EnterpriseType } from '../../../src/api/v2/organisation/enterprise.model';
import { RegionType } from '../../../src/api/v2/organisation/region.model';
import { InspectionResult } from '../../../src/api/v2/reports/safety-report.model';
import type { InspectionLocation } from '../../../src/api/v2/safety/safety-patrol.model';
import { daysFromNow } from '../../dates';
import { md5 } from '../../secrets';
import type { Site } from '../../site';
import { Table } from '../../table';
import { idOn, onEachSite, regionsOn } from '../base/each-site';
import { libraries } from '../base/libraries';
import { unitsOf } from '../base/organisation';
import { answeredBy, type Matter } from '../quality/check-records';

/**
 * Starts without rows.
 */
export const inspectionLocations = () => new Table<InspectionLocation>();

/** By the type of the team. */
export const teamNames: Record<string, string> = { 1: '安全纠察一队', 2: '安全巡查一队' };

/** The type, how many days ago, and the item that had a problem. */
const plans: [type: number, days: number, failing?: string][] = [
  [BatchType.PicketCheck, 1, '配电箱'],
  [BatchType.PicketCheck, 4],
  [BatchType.PicketCheck, 16],
  [BatchType.Patrol, 2],
  [BatchType.Patrol, 5, '临边防护'],
  [BatchType.DailySafetyCheck, 1],
  [BatchType.WeeklySafetyCheck, 5],
  [BatchType.ContractorMonthlyCheck, 4],
  [BatchType.DeveloperMonthlyCheck, 3],
];

const { Construction, Developer } = EnterpriseType;
const contractor = { roleType: Construction, enterpriseType: Construction, userId: '1012', userName: '孙立平' };
const developer = { roleType: 16, enterpriseType: Developer, userId: '1017', userName: '许国栋' };

/** What has been inspected in the second stage of the first project. */
export const firstInspections = onEachSite(inspectionsOn);

function inspectionsOn(site: Site, code: string) {
  // Position 1 is the second stage, so a site with a single stage would fail when the stage's id
  // is read.
  const stage = regionsOn(site, code, RegionType.Stage)[1];
  const [unit] = unitsOf(code);
  return plans.map(([batchType, days, failing], index) => {
    const [batchId, matterId] = ['batch', 'matter'].map((kind) => md5(idOn(code, `inspection-${kind}-${index}`)));
    // Turns the kind of check into a key of teamNames: PicketCheck is at 0 and gives 1, Patrol is
    // at 1 and gives 2. Other kinds give -1 + 1 = 0, which has no name, so teamName is undefined.
    const teamName = teamNames[[BatchType.PicketCheck, BatchType.Patrol].findIndex((type) => type === batchType) + 1];
    // Splits off the user, because the matter stores those two under other names, while the rest
    // of the party is spread into it unchanged.
    const { userId, userName, ...party } = batchType === BatchType.DeveloperMonthlyCheck ? developer : contractor;
    const groupId = `biz${batchType}${batchId}${matterId}`;
    const problemGroup = `biz${batchType}_${matterId}`;
    const batch: BatchRecord = {
      id: batchId,
      enterpriseId: enterpriseOf(stage.id),
      batchType,
      name: stage.name,
      regionId: stage.id,
      teamName,
    };
    const results = site
      .get(libraries)
      .all(({ type }) => type === batchType)
      .map(({ id: libraryId, name, targets: [target] }) => {
        const place = { batchId, matterId, regionId: stage.id, libraryId };
        // This comes before the test for a failing item, so 基坑支护 stays not applicable even if a
        // plan names it as failing.
        if (name === '基坑支护') return { ...place, passStatus: InspectionResult.NotApplicable, targets: [] };
        if (name !== failing) return { ...place, passStatus: InspectionResult.NoProblem, targets: [] };
        const value = { ...place, ...answeredBy(unit), targetId: target.id };
        // The point borrows the matter's id. That stays unique as long as a plan names one failing
        // item and the item's name occurs once among the libraries of its kind.
        const point = {
          ...value,
          id: matterId,
          geomeryPointId: matterId,
          dataType: PointKind.Record,
          values: [],
          result: PointResult.Burst,
          groupId: problemGroup,
          groupIndex: 1,
          recordType: 1,
        };
        const targets = [{ ...value, result: 4, rate: 0, resultDescribe: '', values: [point] }];
        return { ...place, passStatus: InspectionResult.Problem, targets };
      });
    // Rounds by a team also get options and a time in tags, 90 minutes before checkedDate. Without
    // a team, spreading undefined adds nothing.
    const matter: Matter & { groupId: string } = {
      id: matterId,
      batchId,
      batchType,
      regionId: stage.id,
      ...party,
      ...(teamName && { options: '1', tags: daysFromNow(-days, '09:10') }),
      checkedDate: daysFromNow(-days, '10:40'),
      checkedUser: userName,
      creatorUserId: userId,
      attendUsers: [{ matterId, userId, userName }],
      groupId,
      libraries: results,
    };
    return { batch, matters: [matter], groups: [groupId, problemGroup] };
  });
}
