/*
 * Builds the starting safety acceptances of two sorts that share one batch type. Equipment
 * acceptances are full batches with a matter, targets and a filled form, while those of building
 * parts are plain status records per floor and sub-item. Where matters of both sorts meet, they
 * are told apart by whether the matter's id equals its batch's id. Plans and states refer to
 * buildings, floors and sub-items by position, so they depend on the order in which the site lists
 * them.
 */
import { enterpriseOf } from '../../../src/api/region-ids';
import { BatchType, PointKind, PointResult, type MatterRecord } from '../../../src/api/v2/checks/batch.model';
import { EnterpriseType } from '../../../src/api/v2/organisation/enterprise.model';
import { RegionType } from '../../../src/api/v2/organisation/region.model';
import { AcceptanceStatus, type SafetyAcceptanceRecord } from '../../../src/api/v2/reports/safety-report.model';
import type { EquipmentBatch, RegisteredMachine } from '../../../src/api/v2/safety/hoisting.model';
import { daysFromNow } from '../../dates';
import { md5 } from '../../secrets';
import type { Site } from '../../site';
import { idOn, onEachSite, regionsOn } from '../base/each-site';
import { categories, libraries } from '../base/libraries';
import { unitsOf } from '../base/organisation';
import type { Matter } from '../quality/check-records';

const batchType = BatchType.SafetyAcceptance;

/** Both roads send checks of one type. That of a machine has the id of its batch. */
export const isEquipmentAcceptance = (matter: MatterRecord) =>
  matter.batchType === batchType && matter.id === matter.batchId;
/**
 * The exact counterpart of isEquipmentAcceptance: a matter of this batch type satisfies one of the
 * two and never both.
 */
export const isPartAcceptance = (matter: MatterRecord) =>
  matter.batchType === batchType && matter.id !== matter.batchId;

/**
 * The id is a hash of the machine number, so two machines must not share a number.
 */
const machine = (machineNumber: string, libCategoryName: string, value: string, name: string): RegisteredMachine => ({
  id: md5(machineNumber),
  machineNumber,
  libCategoryName,
  details: [{ value }],
  name,
});

export const standingMachines = [
  machine('临A-T02317', '塔式起重机', 'QTZ80(TC6012)', '1#塔吊'),
  machine('临A-T02452', '塔式起重机', 'QTZ63(TC5610)', '2#塔吊'),
  machine('临A-S01186', '施工升降机', 'SC200/200', '1#施工电梯'),
];

/**
 * building is a position among the site's buildings, so the last plan needs at least six. days is
 * negative for the past. Scaffolds have no machine.
 */
const plans = [
  { library: '塔式起重机安装验收', building: 0, days: -2, machine: standingMachines[0] },
  { library: '施工升降机安装验收', building: 0, days: -4, machine: standingMachines[2] },
  { library: '落地式脚手架验收', building: 1, days: -5, fails: true },
  { library: '塔式起重机安装验收', building: 2, days: -19, machine: standingMachines[1] },
  { library: '落地式脚手架验收', building: 5, days: -48 },
];

/** The equipment that the contractor has accepted so far, each with the group of its photos. */
export const firstAcceptances = onEachSite(acceptancesOn);

function acceptancesOn(site: Site, code: string): { batch: EquipmentBatch; matters: Matter[]; group: string }[] {
  const buildings = regionsOn(site, code, RegionType.Building);
  return plans.map((plan, index) => {
    // One id serves both the batch and its matter. isEquipmentAcceptance relies on this equality,
    // so giving the matter an id of its own would turn it into a part acceptance.
    const id = md5(idOn(code, `equipment-${index}`));
    const regionId = buildings[plan.building].id;
    // The name must match a library of this type exactly, or reading library.id fails.
    const [library] = site.get(libraries).all(({ name, type }) => type === batchType && name === plan.library);
    const [unit] = unitsOf(code);
    const checkedDate = daysFromNow(plan.days, '10:20');
    const responsible = { accountabilityUnitId: unit.id, accountabilityUnitName: unit.aliasName };
    const place = { batchId: id, matterId: id, regionId, libraryId: library.id, ...responsible };
    const targets = library.targets.map(({ id: targetId, measurementsNumber }, position) => {
      // In a failing plan just the second target fails, and the others pass.
      const result = plan.fails && position === 1 ? PointResult.Burst : PointResult.Pass;
      // A measured target gets as many readings as it asks for, at most three: a
      // measurementsNumber of 2 gives '2' and '3'. Others get a single value, the result itself as
      // text.
      const texts = measurementsNumber ? ['2', '3', '1'].slice(0, measurementsNumber) : [String(result)];
      // order is part of the hash because several readings of one target would otherwise share an
      // id.
      const values = texts.map((text, order) => ({
        ...place,
        ...{ id: md5(id + targetId + order), targetId, values: [text], result },
        ...{ geomeryPointId: '', groupId: '', dataType: PointKind.Values, groupIndex: 1, recordType: 1 },
      }));
      // The rate is 1 for a pass and 0 for a failure.
      return { ...place, targetId, result, rate: Number(result === PointResult.Pass), resultDescribe: '', values };
    });
    const answers = ['42', checkedDate.slice(0, 10), '首次安装'];
    // Fields of the library's form are answered by position. A fourth field would get undefined,
    // which JSON.stringify leaves out of the remark. A library without a form gives an empty list.
    const form = JSON.parse(library.customizeJSON ?? '[]').map((field: object, at: number) => ({
      ...field,
      value: answers[at],
    }));
    // The machine travels in the projectLast fields: its number, category, model and name, in that
    // order. For a scaffold they stay undefined.
    const batch: EquipmentBatch = {
      ...{ id, batchType, regionId, enterpriseId: enterpriseOf(regionId), name: '', batchNo: 1, tags: '1' },
      ...{ libraryId: library.id, libraryName: library.name },
      ...responsible,
      projectLastUser: plan.machine?.machineNumber,
      projectLastUserName: plan.machine?.libCategoryName,
      projectLastResult: plan.machine?.details[0].value,
      projectLastResultStatusDescription: plan.machine?.name,
    };
    const matter: Matter = {
      ...{ id, batchId: id, batchType, regionId, checkedDate, remark: JSON.stringify(form) },
      ...{ roleType: EnterpriseType.Construction, checkedUser: '刘大伟', creatorUserId: '1011' },
      libraries: [{ ...place, targets }],
    };
    // The group name starts with the batch id, which ties the photos to this acceptance.
    return { batch, matters: [matter], group: `${id}-scurity-524288` };
  });
}

const { Accepted, Open, Overdue, Submitted } = AcceptanceStatus;

/** For each sub-item of the parts, how the floors of each building stand, from the lowest. */
const earlierStates = [
  [
    [Accepted, Accepted, Accepted, Submitted, Open],
    [Accepted, Overdue, Accepted],
    [Accepted, Open],
  ],
  [[Accepted, Accepted, Accepted, Accepted], [Accepted, Submitted], []],
];

/** How the parts of the first stage stood before anything was uploaded. */
export const earlierParts = onEachSite(partsOn);

/**
 * Unfolds the three levels of earlierStates into flat records: sub-item, then building, then
 * floor. The second row under the first sub-item, for example, covers the lowest three floors of
 * the second building. An empty row adds nothing, and floors beyond the end of a row get no
 * record. A row longer than the building's list of floors would fail.
 */
function partsOn(site: Site, code: string): SafetyAcceptanceRecord[] {
  const buildings = regionsOn(site, code, RegionType.Building);
  // Takes the first category of this type alone, and its children are the sub-items that
  // earlierStates counts.
  const [{ children: subItems }] = site.get(categories).all(({ type }) => type === batchType);
  return earlierStates.flatMap((ofItem, item) =>
    ofItem.flatMap((floors, building) =>
      floors.map((rectifyStatus, floor) => ({
        regionid: buildings[building].children[floor].id,
        categoryId: subItems[item].id,
        rectifyStatus,
      })),
    ),
  );
}
