import { onOnePath } from '@app/api/region-ids';
import type { Responsibility } from '@app/api/v2/checks/batch.model';
import type { LibraryRecord } from '@app/api/v2/checks/library.model';
import type { PartnerUnit, ProfessionDivision, RegionDivision } from '@app/api/v2/organisation/partner.model';

const UNIT = 1;
const TEAM = 2;
/** The `partnerType` of a construction unit that can answer for a batch. */
export const ANSWERING_UNIT = 1;

/** How the work of a package is divided. */
export interface WorkDivision {
  professions: ProfessionDivision[];
  regions: RegionDivision[];
  libraries: Pick<LibraryRecord, 'id' | 'professionId'>[];
  units: Pick<PartnerUnit, 'id' | 'partnerType'>[];
}

/** The unit and team that do a library's work at a place, as far as they are known. */
export function accountability(
  { libraryId, regionId }: { libraryId?: string; regionId: string },
  { professions, regions, libraries, units }: WorkDivision,
): Responsibility {
  const library = libraries.find(({ id }) => id === libraryId);
  const fitting = professions.filter(({ professionId }) => library?.professionId?.includes(professionId));
  const candidates = fitting.filter(
    ({ divideType, divideId }) =>
      divideType === UNIT && regions.some((one) => one.divideId === divideId && onOnePath(one.regionId, regionId)),
  );
  const answers = ({ divideId }: ProfessionDivision) =>
    units.some(({ id, partnerType }) => id === divideId && partnerType === ANSWERING_UNIT);
  const unit = candidates.find(answers) ?? candidates[0];
  if (!unit) return {};

  const team = fitting.find(
    (one) => one.divideType === TEAM && one.bId === unit.divideId && regionId.startsWith(one.regionId),
  );
  return {
    accountabilityUnitId: unit.divideId,
    accountabilityUnitName: unit.divideName,
    ...(team && { teamId: team.divideId, teamName: team.divideName }),
  };
}
