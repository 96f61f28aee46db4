import type { EngineeringPost, EngSourceEntry } from '../v2/organisation/engineering.model';

const UNIT_TYPES: Record<number, string> = { 1: '监理企业', 2: '施工企业', 4: '第三方', 8: '甲方', 32768: '建设单位' };

export const unitTypeName = (unitType: number): string => UNIT_TYPES[unitType] ?? '';

/** Puts a user's post into the form in which the supervision system asks for it. */
export function engSourceEntry({
  sourceId,
  enterpriseType,
  enterpriseName,
  jobNumber,
}: EngineeringPost): EngSourceEntry {
  return {
    sourceId,
    UnitType: enterpriseType,
    UnitTypeName: unitTypeName(enterpriseType),
    UnitName: enterpriseName,
    Position: jobNumber,
  };
}
