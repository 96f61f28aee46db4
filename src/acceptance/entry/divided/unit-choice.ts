import type { Responsibility } from '@app/api/v2/checks/batch.model';
import type { Division, TeamDivision, UnitDivision } from '@app/api/v2/organisation/partner.model';

export interface Named {
  id: string;
  name: string;
}

type Crew = Omit<TeamDivision, 'divisions'>;

/** Where a batch is. Without a library, whoever has any work in the region counts. */
export interface WorkPlace {
  regionId: string;
  libraryId?: string;
}

/** The unit and team that answer for a batch, out of those to which the package gives its place. */
export class UnitChoice {
  singleUnit?: Named;
  singleCon?: Crew;

  private constructor(
    readonly construtorUnits: Named[],
    private readonly teams: Crew[],
    proposed?: Named,
  ) {
    this.chooseUnit(proposed);
  }

  static ofTeams(rows: TeamDivision[], place: WorkPlace): UnitChoice {
    const teams = rows.filter(({ divisions }) => worksAt(divisions, place));
    const units = distinct(teams.map(({ unitId, unitName }) => ({ id: unitId, name: unitName })));
    return new UnitChoice(units, teams, units[0]);
  }

  /** Units without teams. One that works there is proposed, also where all are offered. */
  static ofPartners(rows: UnitDivision[], place: WorkPlace, offered: 'all' | 'working'): UnitChoice {
    const working = rows.filter(({ division }) => worksAt(division, place));
    const units = distinct(offered === 'all' ? rows : working);
    const proposed = units.find(({ id }) => id === working[0]?.id);
    return new UnitChoice(units, [], proposed);
  }

  /** The teams of the chosen unit. */
  get construtorList(): Crew[] {
    return this.teams.filter(({ unitId }) => unitId === this.singleUnit?.id);
  }

  get responsibility(): Responsibility {
    const { singleUnit: unit, singleCon: team } = this;
    return {
      accountabilityUnitId: unit?.id ?? '',
      accountabilityUnitName: unit?.name ?? '',
      teamId: team?.id,
      teamName: team?.name,
    };
  }

  /** With its first team. */
  chooseUnit(unit?: Named): void {
    this.singleUnit = unit;
    [this.singleCon] = this.construtorList;
  }

  /** Offers a batch's unit and team, though the package may have given its place to others since. */
  admit({ accountabilityUnitId: unitId, accountabilityUnitName: unitName, teamId, teamName }: Responsibility): void {
    if (!unitId || !unitName) return;
    if (!this.construtorUnits.some(({ id }) => id === unitId))
      this.construtorUnits.push({ id: unitId, name: unitName });
    if (teamId && teamName && !this.teams.some(({ id }) => id === teamId))
      this.teams.push({ id: teamId, name: teamName, unitId, unitName });
  }

  /** Chooses what a batch names; what is not offered stays open. */
  restore({ accountabilityUnitId, teamId }: Responsibility): void {
    if (accountabilityUnitId) this.chooseUnit(this.construtorUnits.find(({ id }) => id === accountabilityUnitId));
    if (teamId) this.singleCon = this.construtorList.find(({ id }) => id === teamId);
  }
}

function worksAt(divisions: Division[] | undefined, { regionId, libraryId }: WorkPlace): boolean {
  return !!divisions?.some((one) => regionId.startsWith(one.regionId) && (!libraryId || one.libraryId === libraryId));
}

function distinct(units: Named[]): Named[] {
  return units.filter((unit, index) => units.findIndex(({ id }) => id === unit.id) === index);
}
