/*
 * Turns a batch with the checks of its parties into what the record table shows. The checks are
 * first arranged by enterprise type, then their targets are gathered once each and split into
 * control and general rows. Verdicts, rates of agreement and photo groups are worked out from
 * these rows and from the last check of a party. The received batch is kept in the record for
 * further use.
 */
import type { AcceptanceBatch, AcceptanceMatter, AcceptanceTarget } from '@app/api/v2/checks/acceptance-batch.model';
import { PointResult } from '@app/api/v2/checks/batch.model';
import { TargetKind } from '@app/api/v2/checks/library.model';
import { EnterpriseType } from '@app/api/v2/organisation/enterprise.model';
import { partyCheck, verdictOf } from '@app/measure/checks/party-fields';
import { groupedBy } from '@app/core/values/grouped-by';
import { TargetFormula } from '@app/measure/formula/measure-codes';
import { developerLevel, foldRole, photoGroups, roleOf } from './photo-groups';
import {
  describeTarget,
  rateOf,
  targetRows,
  targetsOf,
  type MatterMap,
  type TargetDescriptor,
  type TargetMap,
  type TargetRow,
  type TargetRows,
} from './target-rows';

const { Construction, Supervision, ThirdParty, Developer } = EnterpriseType;

/** The order in which the parties check a batch. */
export const ROLE_ORDER: number[] = [Construction, Supervision, ThirdParty, Developer];

/** What the record table shows of one batch. */
export interface AcceptanceRecord {
  detailData: AcceptanceBatch;
  /** Whose date `acceptanceDelay` is. */
  roleType: '监理单位验收' | '施工单位检查';
  acceptanceDelay?: string;
  place: string;
  unitName?: string;
  partyAFirstUserName?: string;
  /**
   * Checks by enterprise type, in the order in which the batch lists them; the last one of a type
   * is the one that counts for the verdicts.
   */
  matterMap: MatterMap;
  /** Who made each of the developer's checks. */
  levels: string[];
  control: TargetRows;
  general: TargetRows;
  /** The supervisor's verdicts, and how far the third party agrees with him. */
  zkResult: string;
  /**
   * A percentage with two decimals, or empty if there is no item that both have passed.
   */
  zkRate: string;
  ybResult: string;
  ybRate: string;
  attachs: { party: string; groups: string[] }[];
}

export function acceptanceRecord(batch: AcceptanceBatch): AcceptanceRecord {
  const matters = batch.matters ?? [];
  const matterMap = matterMapOf(matters);
  const targets = gather(matterMap);
  // Kinds are compared as text. A target of another kind lands in neither list and so doesn't
  // influence verdicts or rates.
  const [control, general] = [TargetKind.Control, TargetKind.General].map((kind) =>
    targetRows(targets.filter(({ target }) => target === String(kind))),
  );
  // A party without a check gets an empty one, in which each item reads as unchecked.
  const supervisor = matterMap[Supervision]?.at(-1) ?? {};
  const third = matterMap[ThirdParty]?.at(-1) ?? {};
  const supervision = partyCheck(batch, 'super');
  const construction = partyCheck(batch, 'main');
  // Once the supervision has a result his last check decides on the general items, before that the
  // developer's.
  const checked = supervision.result ? supervisor : (matterMap[Developer]?.at(-1) ?? {});
  return {
    detailData: batch,
    roleType: !supervision.date && construction.date ? '施工单位检查' : '监理单位验收',
    acceptanceDelay: supervision.date || construction.date,
    place: `${(batch.regionName ?? '').replaceAll('>', '')}-${batch.name ?? ''}`,
    unitName: matters[0]?.librarys?.[0]?.accountabilityUnitName,
    partyAFirstUserName: matters.find((matter) => foldRole(roleOf(matter)) === Developer)?.checkedUser,
    matterMap,
    levels: matters.filter((matter) => typeOf(matter) === Developer).map(developerLevel),
    control,
    general,
    zkResult: itemsVerdict(control.rows, supervisor),
    zkRate: controlAgreement(control.rows, supervisor, third),
    // The batch also fails by a control item.
    ybResult:
      itemsVerdict(general.rows, checked) || verdictOf(supervision.result || partyCheck(batch, 'partyA').result),
    ybRate: generalAgreement(general.rows, supervisor, third),
    attachs: attachmentsOf(batch.id, matters),
  };
}

/**
 * A target that compares values but has no points was listed without being measured. It is dropped
 * before the maps are built, so it counts in no total.
 */
const isUnmeasured = (target: AcceptanceTarget) =>
  describeTarget(target).formula === TargetFormula.ValueCompare && !target.values?.length;

/**
 * A check stays in its list even if none of its targets remain, so the developer's checks keep the
 * same positions as `levels`. If a check names a target twice, the later entry wins.
 */
function matterMapOf(matters: AcceptanceMatter[]): MatterMap {
  const map: MatterMap = {};
  for (const matter of matters) {
    const targets = targetsOf(matter).filter((target) => !isUnmeasured(target));
    (map[matter.enterpriseType] ??= []).push(Object.fromEntries(targets.map((target) => [target.targetId, target])));
  }
  return map;
}

/** Every target once. An object's keys that are whole numbers come first and in ascending order: so do roles and ids here. */
function gather(matterMap: MatterMap): TargetDescriptor[] {
  const gathered = new Map<string, TargetDescriptor>();
  // The first description found is kept: with checks of types 2 and 1, a target in both is
  // described as in type 1.
  for (const check of Object.values(matterMap).flatMap((checks) => checks!))
    for (const [id, target] of Object.entries(check)) if (!gathered.has(id)) gathered.set(id, describeTarget(target!));
  return [...gathered.values()];
}

/**
 * Results come as text or number. A missing one becomes NaN, which equals no result code.
 */
const resultOf = (check: TargetMap, { id }: TargetRow) => Number(check[id]?.result);

/** The phone writes 4 for an item that was refused, other sources 2. */
function itemsVerdict(rows: TargetRow[], check: TargetMap): string {
  // A refusal outweighs any number of passes, and items without a result are passed over: pass and
  // missing give 合格, missing alone an empty text.
  const results = rows.map((row) => resultOf(check, row));
  if (results.includes(PointResult.Fail) || results.includes(PointResult.Burst)) return '不合格';
  return results.includes(PointResult.Pass) ? '合格' : '';
}

/** The share of the items that both have passed. */
function controlAgreement(rows: TargetRow[], ...checks: TargetMap[]): string {
  // The share is taken of all rows, including those that a party hasn't checked: 2 agreed of 3
  // rows give 66.67%.
  const agreed = rows.filter((row) => checks.every((check) => resultOf(check, row) === PointResult.Pass));
  return agreed.length ? `${((100 * agreed.length) / rows.length).toFixed(2)}%` : '';
}

/** The mean over the items that both have checked. */
function generalAgreement(rows: TargetRow[], supervisor: TargetMap, third: TargetMap): string {
  // Unlike with the control items, a row that one party lacks leaves the total as well. A rate
  // that isn't a number counts as 0.
  const agreements = rows
    .filter(({ id }) => supervisor[id] && third[id])
    .map(({ id, target }) => [supervisor, third].map((check) => Number(rateOf(target, check[id]!)) || 0))
    .map(([supervisor, third]) => agreementOf(supervisor, third));
  const sum = agreements.reduce((total, one) => total + one, 0);
  // Without shared items the sum is 0, and the empty text also avoids dividing by their number.
  // Strong deviations can make the mean negative, hence the lower bound.
  return sum ? `${Math.max(0, sum / agreements.length).toFixed(2)}%` : '';
}

/** Measured against the supervisor's rate; where that is 0, only another 0 agrees with it. */
function agreementOf(supervisor: number, third: number): number {
  if (!supervisor) return third ? 0 : 100;
  // The deviation is relative: 0.6 against 0.9 gives 1 - 0.3 / 0.9, or 66.67. A third party at
  // more than twice the supervisor's rate yields a negative value. Rounding happens here, before
  // the mean is taken.
  return Number((100 * (1 - Math.abs(supervisor - third) / supervisor)).toFixed(2));
}

/**
 * Converted because `indexOf` and `===` compare strictly and would miss a type that comes as text.
 */
const typeOf = ({ enterpriseType }: AcceptanceMatter) => Number(enterpriseType);

/**
 * The developer is left out on purpose of the lookup: his checks fall through to the name of their
 * level, which gives each level its own entry.
 */
const partyNames: Partial<Record<number, string>> = {
  [Supervision]: '监理单位',
  [Construction]: '施工单位',
  [ThirdParty]: '第三方单位',
};

function attachmentsOf(batchId: string, matters: AcceptanceMatter[]): AcceptanceRecord['attachs'] {
  const place = (matter: AcceptanceMatter) => ROLE_ORDER.indexOf(typeOf(matter));
  const partyOf = (matter: AcceptanceMatter) => partyNames[typeOf(matter)] ?? developerLevel(matter);
  // Sorts a copy, so the batch keeps its order. Checks of equal place stay in sequence, and a type
  // outside `ROLE_ORDER` has place -1 and goes to the front.
  const sorted = matters.toSorted((one, other) => place(one) - place(other));
  return groupedBy(sorted, partyOf).map((checks) => ({
    party: partyOf(checks[0]),
    groups: checks.flatMap((matter) => photoGroups(batchId, matter)),
  }));
}
