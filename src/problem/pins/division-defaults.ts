import { onOnePath } from '@app/api/region-ids';
import type { PartnerUnit, ProfessionDivision, RegionDivision, Team } from '@app/api/v2/organisation/partner.model';
import { ANSWERING_UNIT } from '@app/measure/store/accountability';

const TEAM = 2;

/** How the work is divided among the construction units. */
export interface Divisions {
  professions: ProfessionDivision[];
  regions: RegionDivision[];
  units: PartnerUnit[];
}

/** Where a problem lies, and the professions that it concerns. */
interface Work {
  regionId: string;
  professionId?: string | string[];
}

const does = (division: ProfessionDivision, { professionId }: Work) =>
  !professionId?.length || professionId.includes(division.professionId);

const named = (division?: ProfessionDivision) => division && { id: division.divideId, name: division.divideName };

/** The unit that does the work there, or else the first. */
export function defaultUnit(work: Work, { professions, regions, units }: Divisions): Team | undefined {
  const division = professions.find(
    (one) =>
      does(one, work) &&
      units.some(({ id, partnerType }) => id === one.divideId && partnerType === ANSWERING_UNIT) &&
      regions.some(({ divideId, regionId }) => divideId === one.divideId && onOnePath(regionId, work.regionId)),
  );
  return named(division) ?? units[0];
}

/** The unit's team that does the work there, or else its first. */
export function defaultTeam(unitId: string, work: Work, { professions, units }: Divisions): Team | undefined {
  const teams = professions.filter(({ bId, divideType }) => bId === unitId && divideType === TEAM);
  const division = teams.find((one) => does(one, work) && onOnePath(one.regionId, work.regionId)) ?? teams[0];
  return named(division) ?? units.find(({ id }) => id === unitId)?.teams?.[0];
}
