/*
 * Builds the starting hazard sources and patrols of one site as demo data. A patrol plan points at
 * a device by position, and the device supplies the region, the responsible unit and the library
 * that the patrol's records carry. A problem found becomes one point inside a matter, and the
 * plan's steps become rectification records tied to it by a shared problem id. Ids are hashes of
 * fixed words and a position, so they stay the same from run to run, while dates are counted back
 * from today.
 */
import { BatchType, PointKind, PointResult, type BatchRecord } from '../../../src/api/v2/checks/batch.model';
import { RectifyAction } from '../../../src/api/v2/checks/problem.model';
import { EnterpriseType } from '../../../src/api/v2/organisation/enterprise.model';
import { PatrolKind, type SafetyDevice } from '../../../src/api/v2/safety/safety-patrol.model';
import { daysFromNow } from '../../dates';
import { md5 } from '../../secrets';
import type { Site } from '../../site';
import { Table } from '../../table';
import { libraries } from '../base/libraries';
import { unitsOf } from '../base/organisation';
import { people } from '../base/people';
import { regions } from '../base/regions';
import { problemId, rectifyRecord, type Matter, type Rectification, type Step } from '../quality/check-records';

const SITE = 'MIRNA';
const STAGE = 'MIRNA010010000100001';
const batchType = BatchType.HazardSource;

/**
 * Takes the first hazard-source library of that name. Without a match it gives undefined, and the
 * callers read its fields at once, so names used below must exist in the libraries.
 */
const typeNamed = (site: Site, name: string) =>
  site.get(libraries).all((library) => library.type === batchType && library.name === name)[0];

/** The hazard sources of 青溪湾家园's first stage. Their chips are 1001 and so on, their codes WXY1 and so on. */
export function devices(site: Site) {
  const [unit] = unitsOf(SITE);
  const sources: [name: string, type: string, building: number][] = [
    ['1号塔吊', '塔式起重机', 1],
    ['2号塔吊', '塔式起重机', 3],
    ['1号施工电梯', '施工升降机', 1],
    ['1#楼二级配电箱', '配电箱', 1],
    ['2#楼二级配电箱', '配电箱', 2],
  ];
  return new Table<SafetyDevice>(
    sources.map(([name, type, building], index) => {
      // The region id is the stage id, four zeros and the building number, so building 3 ends in
      // 00003. The pattern fits numbers of one digit.
      const region = site.get(regions).find(`${STAGE}0000${building}`)!;
      const { id: libraryId, categoryId } = typeNamed(site, type);
      return {
        ...{ id: md5(`device-${index}`), name, chipId: String(1001 + index), qrCode: `WXY${index + 1}` },
        ...{ regionId: region.id, regionName: region.name, partnerID: unit.id, partnerName: unit.aliasName },
        ...{ libraryId, libraryName: type, categoryId, categoryName: '危险源隐患', state: 2, checkStatus: 0 },
      };
    }),
  );
}

/**
 * Ids of people. They are looked up as numbers, but written into the records as strings.
 */
const [CONTRACTOR, OWNER] = [1001, 1003];
const { Submit, Reject, Close } = RectifyAction;

interface Plan {
  /**
   * A position in the rows of devices, so reordering the sources there moves the patrols to other
   * devices.
   */
  device: number;
  daysAgo: number;
  /** A target of the device's type, or what a dynamic patrol has described. */
  found?: string;
  timeLimit?: number;
  /** One a day. */
  steps?: Step[];
}

const plans: Plan[] = [
  {
    device: 0,
    daysAgo: 20,
    found: '吊钩防脱装置损坏',
    timeLimit: 1,
    steps: [
      [Submit, CONTRACTOR, '已更换防脱钩'],
      [Close, OWNER, '复查合格'],
    ],
  },
  { device: 1, daysAgo: 6 },
  {
    device: 3,
    daysAgo: 4,
    found: '一闸多机',
    timeLimit: 3,
    steps: [
      [Submit, CONTRACTOR, '已加装开关箱'],
      [Reject, OWNER, '仍有两台设备共用'],
    ],
  },
  { device: 2, daysAgo: 2, found: '未挂限载标志', timeLimit: 7 },
  { device: 4, daysAgo: 1 },
  { device: 0, daysAgo: 3, found: '基坑边防护栏杆被拆除', timeLimit: 1, steps: [[Submit, CONTRACTOR, '已恢复栏杆']] },
  { device: 4, daysAgo: 1, found: '二层外架脚手板未满铺', timeLimit: 3 },
];

/** The patrols that the owner has made so far. */
export function firstPatrols(site: Site) {
  const person = (id: number) => site.get(people).find(id)!;
  return plans.map(({ device, daysAgo, found, timeLimit, steps = [] }, index) => {
    const source = site.get(devices).all()[device];
    const target = typeNamed(site, source.libraryName).targets.find(({ name }) => name === found);
    // A text that matches no target of the device's type makes the patrol dynamic. When nothing
    // was found this is undefined, and the patrol counts as fixed.
    const isDynamic = found && !target;
    // The ids depend on the position in plans. A plan inserted in the middle changes the ids of
    // those after it, so new ones are better added at the end.
    const [batchId, matterId, pointId] = ['batch', 'matter', 'point'].map((kind) => md5(`patrol-${kind}-${index}`));
    const { regionId, id: bid } = source;
    const unit = { accountabilityUnitId: source.partnerID, accountabilityUnitName: source.partnerName };
    // A dynamic problem has no target in the device's library, so it is filed under the library
    // 其他, and its own text stands in for the target id.
    const libraryId = isDynamic ? typeNamed(site, '其他').id : source.libraryId;
    const place = { batchId, matterId, regionId, libraryId, ...unit };
    const value = { ...place, targetId: target?.id ?? found ?? '', result: PointResult.Burst };
    const groupId = `patrol-${matterId}`;
    const point = {
      ...value,
      ...{ id: pointId, geomeryPointId: pointId, dataType: PointKind.Record, values: ['1'], timeLimit },
      ...{ liabilityId: String(CONTRACTOR), liabilityName: person(CONTRACTOR).name },
      ...{ groupId, groupIndex: 1, recordType: 1 },
    };
    const batch: BatchRecord = { id: batchId, enterpriseId: SITE, batchType, name: source.chipId!, regionId, bid };
    // A patrol that found nothing still gets a batch and a matter, but its libraries stay empty.
    const matter: Matter = {
      ...{ id: matterId, batchId, batchType, regionId, bid, roleType: 16, enterpriseType: EnterpriseType.Developer },
      tags: String(isDynamic ? PatrolKind.Dynamic : PatrolKind.Fixed),
      checkedDate: daysFromNow(-daysAgo, '10:20'),
      checkedUser: person(OWNER).name,
      creatorUserId: String(OWNER),
      libraries: found ? [{ ...place, targets: [{ ...value, rate: 0, resultDescribe: '', values: [point] }] }] : [],
    };
    const id = problemId(matterId, value.targetId, pointId);
    // The first step falls one day after the patrol. With daysAgo 20, the two steps land 19 and 18
    // days ago. A plan with more steps than daysAgo would reach into the future.
    const records = steps.map((one, step) =>
      rectifyRecord(site, SITE, id, step, one, daysFromNow(step + 1 - daysAgo, '14:05')),
    );
    const rectification: Rectification = { id, records };
    // The photo groups are that of the problem and those of the rectification records.
    return { batch, matters: [matter], steps: rectification, groups: [groupId, ...records.map((one) => one.groupId)] };
  });
}
