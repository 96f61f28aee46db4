import { BatchType } from '@app/api/v2/checks/batch.model';
import { PartnerType, type PartnerUnit } from '@app/api/v2/organisation/partner.model';
import type { RegionExtension } from '@app/api/v2/organisation/region.model';
import {
  EngineeringType,
  type EvaluationMember,
  type EvaluationTaskRecord,
} from '@app/api/v2/safety/safety-evaluation.model';
import { PlanStatus } from '@app/api/v2/safety/special-check.model';
import { firstMissing } from '@app/widgets/form/first-missing';

/** A unit or a person, known by its name. */
export interface Party {
  id: string;
  name: string;
  /** A unit's partner id. */
  sourceId?: string;
}

export interface SuperviseBody {
  id: string | number;
  name: string;
  /** The tenant of its own deployment. */
  identitys?: string;
  /** The code of its district. */
  label?: string;
}

/** What is chosen for a task. */
export interface EvaluationSetupRecord {
  region?: { id: string; name: string; parent?: { id: string; name: string; extend?: RegionExtension } };
  /** 监督机构 */
  jg?: SuperviseBody;
  engineeringType: number | '';
  /** 建设单位, 施工单位, 项目经理, 监理单位, 项目总监 */
  jsdw?: Party;
  sgdw?: Party;
  xmjl?: Party;
  jldw?: Party;
  xmzj?: Party;
  members: EvaluationMember[];
}

export type UnitRole = 'jsdw' | 'sgdw' | 'jldw';

/** The ids of the city's own stations, by the works that each oversees. */
const CITY_STATIONS: Record<number, number | undefined> = {
  [EngineeringType.Municipal]: 1,
  [EngineeringType.Building]: 2,
};

export const party = (name: string, sourceId?: string): Party => ({ id: name, name, sourceId });

/** The body that oversees a project: a station of the city, or that of the project's district. */
export function bodyFor(bodies: SuperviseBody[], project?: RegionExtension): SuperviseBody | undefined {
  const station = CITY_STATIONS[project?.extends ?? 0];
  if (station) return bodies.find(({ id }) => Number(id) === station);
  return bodies.find(({ label }) => label && label === project?.id?.slice(0, 5));
}

export function candidateUnits(partners: PartnerUnit[], builders: PartnerUnit[]): Record<UnitRole, Party[]> {
  const ofType = (kind: number) => partners.filter(({ type }) => type === kind);
  return {
    jsdw: builders.map(({ id, name }) => party(name, id)),
    sgdw: ofType(PartnerType.Construction).map(({ id, name, aliasName }) => party(aliasName || name, id)),
    jldw: ofType(PartnerType.Supervision).map(({ id, name }) => party(name, id)),
  };
}

export function setupOf(task: EvaluationTaskRecord): EvaluationSetupRecord {
  return {
    region: { id: task.engineeringId, name: task.engineeringName },
    jg: { id: task.superviseQuarterId, name: task.superviseQuarterName },
    engineeringType: task.engineeringType,
    jsdw: party(task.buildUnitName),
    sgdw: party(task.mainUnitName),
    xmjl: party(task.projectManagerName),
    jldw: party(task.superUnitName),
    xmzj: party(task.supervisorName),
    members: (task.members ?? []).map((member) => ({ ...member })),
  };
}

export function missingChoice(setup: EvaluationSetupRecord, month?: string): string | undefined {
  return firstMissing([
    [setup.region, '请选择工程名称'],
    [month, '请选择评价时间'],
    [setup.jg, '请选择监督机构'],
    [setup.jsdw?.name, '请输入建设单位'],
    [setup.sgdw?.name, '请输入施工单位'],
    [setup.xmjl?.name, '请输入项目经理'],
    [setup.jldw?.name, '请输入监理单位'],
    [setup.xmzj?.name, '请输入项目总监'],
    [setup.members.length, '请选择检查组人员'],
  ]);
}

/** Of a setup in which nothing is missing. */
export function taskOf(setup: EvaluationSetupRecord, month: string, enterpriseId: string): EvaluationTaskRecord {
  const { region, jg, engineeringType, jsdw, sgdw, xmjl, jldw, xmzj, members } =
    setup as Required<EvaluationSetupRecord>;
  return {
    taskName: region.name + month,
    evaluationQuarter: month,
    superviseQuarterId: jg.id,
    superviseQuarterName: jg.name,
    engineeringId: region.id,
    engineeringName: region.name,
    engineeringType,
    buildUnitName: jsdw.name,
    mainUnitName: sgdw.name,
    projectManagerName: xmjl.name,
    superUnitName: jldw.name,
    supervisorName: xmzj.name,
    status: PlanStatus.Open,
    enterpriseId,
    batchType: BatchType.SafetyEvaluation,
    userId: members.map(({ userId }) => userId).join(),
    userName: members.map(({ userName }) => userName).join(),
    members,
  };
}
