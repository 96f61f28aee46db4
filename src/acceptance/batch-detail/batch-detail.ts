import type { AcceptanceBatch, AcceptanceMatter, AcceptanceTarget } from '@app/api/v2/checks/acceptance-batch.model';
import { TargetKind } from '@app/api/v2/checks/library.model';
import { EnterpriseType } from '@app/api/v2/organisation/enterprise.model';
import { partyCheck, percentText, verdictOf } from '@app/measure/checks/party-fields';
import { UPPER_LEVELS, foldRole, photoGroups } from '../records/photo-groups';
import { describeTarget, rateOf, targetsOf } from '../records/target-rows';

/** The roles whose views the detail offers, with the fields that each reads and the date that it prefers. */
export const detailRoles = [
  { role: EnterpriseType.Construction, party: 'main', preferredDate: 'First' },
  { role: EnterpriseType.Supervision, party: 'super', preferredDate: 'Last' },
  { role: EnterpriseType.Developer, party: 'partyA', preferredDate: 'First' },
  { role: UPPER_LEVELS, party: 'third', preferredDate: 'Last' },
] as const;

/** One target as one role has checked it. A first value is given only beside that of a re-check. */
export interface TargetLine {
  /** Of the role's last check. Missing where the role hasn't checked the target. */
  record?: AcceptanceTarget;
  name: string;
  result: string;
  firstResult: string;
  rate: string;
  firstRate: string;
  groups: string[];
}

/** A batch as one role has checked it. */
export interface RoleView {
  userName?: string;
  date?: string;
  /** Of the control items (主控项目) and of the general items (一般项目). */
  zkResult: string;
  zkRate: string;
  ybResult: string;
  ybRate: string;
  totalResult: string;
  zktargets: TargetLine[];
  ybtargets: TargetLine[];
  /** Of the role's attachments. */
  groups: string[];
}

export interface BatchDetail {
  data: AcceptanceBatch;
  unitName?: string;
  views: Record<number, RoleView>;
}

export function batchDetail(data: AcceptanceBatch): BatchDetail {
  return {
    data,
    unitName: data.matters?.[0]?.librarys?.[0]?.accountabilityUnitName,
    views: Object.fromEntries(detailRoles.map((role) => [role.role, roleView(data, role)])),
  };
}

/** The checks of the role, and of those that count as the same. */
export const mattersOfRole = ({ matters }: AcceptanceBatch, roleType: number) =>
  matters?.filter((matter) => foldRole(Number(matter.roleType)) === foldRole(roleType)) ?? [];

export const isControl = (target: AcceptanceTarget) => describeTarget(target).target === String(TargetKind.Control);

function roleView(batch: AcceptanceBatch, { role, party, preferredDate }: (typeof detailRoles)[number]): RoleView {
  // The fields of the developer's upper levels are also the third party's.
  const roles: number[] = role === UPPER_LEVELS ? [role, EnterpriseType.ThirdParty] : [role];
  const matters = (batch.matters ?? []).filter(({ roleType }) => roles.includes(foldRole(Number(roleType))));
  const check = partyCheck(batch, party, preferredDate);
  const listed = (batch.matters ?? []).flatMap(targetsOf);
  const targets = listed.filter((one) => one === listed.find(({ targetId }) => targetId === one.targetId));
  const lineOf = (target: AcceptanceTarget) => targetLine(batch.id, target, matters);
  const zktargets = targets.filter(isControl).map(lineOf);
  const zkResult = together(zktargets.map(({ result }) => result));
  const ybtargets = targets.filter((target) => !isControl(target)).map(lineOf);
  // The batch also fails by a control item.
  const ybResult = together(ybtargets.map(({ result }) => result)) || verdictOf(check.result);
  return {
    userName: check.userName,
    date: check.date,
    zkResult,
    zkRate: twoDecimals(check.controlRate),
    ybResult,
    ybRate: twoDecimals(check.rate),
    totalResult: together([zkResult, ybResult]),
    zktargets,
    ybtargets,
    groups: matters.flatMap((matter) => photoGroups(batch.id, matter)),
  };
}

/** Of the last of the matters that lists the target. */
const recordOf = (matters: AcceptanceMatter[], { targetId }: AcceptanceTarget) =>
  matters.flatMap(targetsOf).findLast((one) => one.targetId === targetId);

/** One refusal decides; what has no verdict doesn't count. */
const together = (verdicts: string[]) => ['不合格', '合格'].find((verdict) => verdicts.includes(verdict)) ?? '';

const twoDecimals = (rate?: number) => (rate ? `${(rate * 100).toFixed(2)}%` : '');

function targetLine(batchId: string, target: AcceptanceTarget, matters: AcceptanceMatter[]): TargetLine {
  const { first, again } = checksOf(matters, target);
  const [result, firstResult] = latestAndFirst(verdictOf(again?.result), verdictOf(first?.result));
  const described = describeTarget(target);
  const rateText = (found: Finding = {}) => percentText(rateOf(described, found));
  const [rate, firstRate] = latestAndFirst(rateText(again), rateText(first));
  const groups = matters.flatMap((matter) => targetGroups(batchId, matter, target));
  return {
    record: recordOf(matters, target),
    name: described.name,
    result,
    firstResult,
    rate,
    firstRate,
    groups: [...new Set(groups)],
  };
}

type Finding = Pick<AcceptanceTarget, 'result' | 'rate'>;

/** A server tells of a re-check within the target's record, or by a further matter of the very same role. */
function checksOf(matters: AcceptanceMatter[], target: AcceptanceTarget): { first?: Finding; again?: Finding } {
  const listing = matters.filter((matter) => recordOf([matter], target));
  const records = listing
    .filter(({ roleType }) => roleType === listing.at(-1)!.roleType)
    .map((matter) => recordOf([matter], target)!);
  const last = records.at(-1);
  if (records.length > 1 && !verdictOf(last!.to_Result)) return { first: records[0], again: last };
  return { first: last, again: { result: last?.to_Result, rate: last?.to_Rate } };
}

const latestAndFirst = (again: string, first: string) => [again || first || '-', (again && first) || '-'];

/** Where the rows of a panel keep a target's photos, and where its points say that they lie. */
function targetGroups(batchId: string, matter: AcceptanceMatter, target: AcceptanceTarget): string[] {
  const record = recordOf([matter], target);
  if (!record) return [];
  const named = record.values?.find(({ groupId }) => groupId)?.groupId;
  return [...photoGroups(batchId, matter, target.targetId), ...(named ? [named.split('-').slice(0, 5).join('-')] : [])];
}
