/*
 * Makes up the acceptance history of one building on each site from the plans table. acceptedOn
 * turns a row into a batch, and each visit of the row into a matter through matterOf, which fills
 * in the library's targets and takes their verdicts from verdictOn. photoGroups then gathers the
 * groups named in those matters. Record ids and measured values derive from md5 digests of region,
 * library, role and counters, so the same input gives the same records, apart from the dates.
 */
import {
  BatchType,
  PointKind,
  PointResult,
  type BatchRecord,
  type LibraryExtendForm,
  type TargetValueRecord,
} from '../../../src/api/v2/checks/batch.model';
import { TargetKind, type LibraryTarget } from '../../../src/api/v2/checks/library.model';
import { EnterpriseType } from '../../../src/api/v2/organisation/enterprise.model';
import { RegionType } from '../../../src/api/v2/organisation/region.model';
import { daysFromNow } from '../../dates';
import { md5 } from '../../secrets';
import type { Site } from '../../site';
import { onEachSite, regionsOn } from '../base/each-site';
import { libraries, type Library } from '../base/libraries';
import { teamsOf, unitsOf } from '../base/organisation';
import type { Region } from '../base/regions';
import { answeredBy, firstBatch, verdictOn, type Matter } from './check-records';

const contractor = { roleType: EnterpriseType.Construction, checkedUser: '陈志强', creatorUserId: '1001' };
const supervisor = { roleType: EnterpriseType.Supervision, checkedUser: '李明远', creatorUserId: '1002' };
const developer = { roleType: 16, checkedUser: '周晓梅', creatorUserId: '1003' };
const thirdParty = { roleType: EnterpriseType.ThirdParty, checkedUser: '郑浩然', creatorUserId: '1004' };

interface Visit {
  roleType: number;
  checkedUser: string;
  creatorUserId: string;
  /** Refuses the first control item. */
  refuses?: boolean;
}

const signed: Visit[] = [contractor, supervisor];
const refused: Visit[] = [contractor, { ...supervisor, refuses: true }];
/**
 * The supervisor comes twice, refusing first and accepting the next day, which makes the second
 * visit batchTimes 2.
 */
const byAll: Visit[] = [...refused, supervisor, developer, thirdParty];

/** Floor, library, team, the batch's name, the day of its first check, and who came to it one day after the other. */
const plans: [number, string, number, string, number, Visit[]][] = [
  [1, '模板安装', 1, '墙柱梁板', -24, signed],
  [1, '钢筋安装', 0, '墙柱梁板', -22, [...signed, developer]],
  [1, '混凝土浇筑', 2, '墙柱梁板', -20, signed],
  [1, '现浇结构', 2, '东段墙柱', -6, byAll],
  [1, '现浇结构', 2, '西段墙柱', -5, [...signed, thirdParty]],
  [1, '现浇结构', 2, '东段梁板', -4, signed],
  [1, '现浇结构', 2, '西段梁板', -3, refused],
  [1, '现浇结构', 2, '楼梯', -2, [contractor]],
  [2, '模板安装', 1, '墙柱梁板', -5, [...signed, developer]],
  [2, '钢筋安装', 0, '墙柱梁板', -3, refused],
  [3, '模板安装', 1, '墙柱', -1, [contractor]],
];

const formwork: LibraryExtendForm = {
  fields: [
    { name: '模板类型', type: 'field', value: '铝模板' },
    { name: '长(m)', type: 'number', value: 32 },
    { name: '宽(m)', type: 'number', value: 15 },
    { name: '面积(㎡)', type: 'number', value: 480 },
  ],
};

/** The acceptances of the last weeks in the first project's third building, with the groups that hold a photo. */
export const acceptedFloors = onEachSite(acceptedOn);

/**
 * Has to stay a function declaration: it is handed to onEachSite above while the module loads,
 * when a const would not be initialised yet.
 */
function acceptedOn(site: Site, code: string): { batch: BatchRecord; matters: Matter[]; groups: string[] }[] {
  const building = regionsOn(site, code, RegionType.Building)[2];
  const [unit] = unitsOf(code);
  return plans.map(([level, libraryName, team, name, day, visits], position) => {
    const floor = building.children[level - 1] as Region;
    const [library] = site
      .get(libraries)
      .all((one) => one.type === BatchType.ProcedureAcceptance && one.name === libraryName);
    // Counts the rows up to this one with the same floor and library, so 西段墙柱 is batch 2 and 楼梯
    // batch 5 of 现浇结构. The number goes into the id, hence a row of the same kind inserted earlier
    // changes the ids of those after it.
    const batchNo = plans.slice(0, position + 1).filter((plan) => plan[0] === level && plan[1] === libraryName).length;
    const id = md5(`biz16384-${floor.id}-${library.id}-${batchNo}`);
    const responsible = answeredBy(unit, teamsOf(unit.id)[team]);
    const batch: BatchRecord = { ...firstBatch(id, floor, library), ...responsible, name, batchNo };
    // One day passes per visit: the row that starts on day -6 with five visits ends on day -2. A
    // row's day plus its visits less one must stay below zero, or checks may lie ahead of now.
    const matters = visits.map((visit, turn) => {
      // Counts the visits of the same role so far. Without it, two visits of one role would share
      // the matter id that matterOf hashes.
      const batchTimes = visits.slice(0, turn + 1).filter(({ roleType }) => roleType === visit.roleType).length;
      return {
        ...matterOf(batch, library, visit, batchTimes),
        checkedDate: daysFromNow(day + turn, turn % 2 ? '10:05' : '15:20'),
      };
    });
    // Points of one target share a group, and so may two visits of one role, so names repeat
    // before the set.
    return { batch, matters, groups: [...new Set(matters.flatMap(photoGroups))] };
  });
}

const groupPrefix = (batchId: string, roleType: number) =>
  `biz16384-att-${batchId}-${Math.min(roleType, EnterpriseType.Developer)}`;

const photoGroups = ({ id, batchId, roleType, libraries: [{ targets }] }: Matter) => [
  `${groupPrefix(batchId, roleType)}-${id}`,
  ...targets.flatMap(({ values }) => values.map(({ groupId }) => groupId).filter(Boolean)),
];

function matterOf(batch: BatchRecord, library: Library, { refuses, ...who }: Visit, batchTimes: number): Matter {
  const { id: batchId, regionId, accountabilityUnitId, accountabilityUnitName, teamId, teamName } = batch;
  const matterId = md5(`${batchId}-${who.roleType}-${batchTimes}`);
  const responsibility = { accountabilityUnitId, accountabilityUnitName, teamId, teamName };
  const common = { batchId, matterId, regionId, libraryId: library.id, ...responsibility };
  const persons = {
    liabilityId: '1011',
    liabilityName: '刘大伟',
    relevantId: '1014,1016',
    relevantName: '何文静,林雪',
  };

  const targets = library.targets.map((target, order): TargetValueRecord => {
    const isRefused = refuses && order === 0;
    const hasPhoto = Number(target.target) === TargetKind.Control && order < 2;
    const photos = `${groupPrefix(batchId, who.roleType)}-${target.id}-${isRefused ? 'unquality' : '1-quality'}`;
    // Without a warpValue a target gets a single point and no values; Burst there makes its rate 0
    // and the target Burst too.
    const points = target.warpValue
      ? measured(target, md5(matterId + target.id))
      : [{ values: [], result: isRefused ? PointResult.Burst : PointResult.Pass }];
    const values = points.map((point, index) => ({
      ...common,
      ...persons,
      ...point,
      id: md5(`${matterId}-${target.id}-${index}`),
      targetId: target.id,
      dataType: target.warpValue ? PointKind.Values : PointKind.Record,
      groupId: hasPhoto ? photos : '',
      groupIndex: index + 1,
      recordType: 1,
      geomeryPointId: '',
      ...(target.warpValue && {
        geomeryPointId: `accepted-${order}-${index}`,
        lat: -(50 + order * 4 + Math.floor(index / 5) * 22),
        lng: 40 + (index % 5) * 40,
        drawingId: 'floor',
      }),
    }));
    // One failed point of five gives a rate of 0.8, which still passes; one of four gives 0.75,
    // and the target is Burst.
    return { ...common, targetId: target.id, ...verdictOn(values), values };
  });

  return {
    ...who,
    id: matterId,
    batchId,
    batchType: library.type,
    regionId,
    enterpriseType: Math.min(who.roleType, EnterpriseType.Developer),
    batchTimes,
    libraries: [{ ...common, targets, libraryExtends: library.form ? [formwork] : [] }],
  };
}

/** Values within the tolerance but, now and then, one. The digits of the digest stand in for chance. */
function measured({ warpValue, measurementsNumber = 5 }: LibraryTarget, digest: string) {
  const limit = Number(warpValue!.split(',').at(-1));
  // The digest has 32 hex digits, so measurementsNumber must not exceed 32. With limit 8 the digit
  // c is 12 and gives 12 % 9 = 3, while the point beyond gets 10.
  const chance = (index: number) => parseInt(digest[index], 16);
  // Digit 31 decides whether a point goes beyond, in 6 of 16 cases, and digit 30 which one; -1
  // matches no index.
  const beyond = chance(31) < 6 ? chance(30) % measurementsNumber : -1;
  return Array.from({ length: measurementsNumber }, (_, index) => ({
    values: [String(index === beyond ? limit + 2 : chance(index) % (limit + 1))],
    result: index === beyond ? PointResult.Fail : PointResult.Pass,
  }));
}
