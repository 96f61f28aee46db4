import { onOnePath } from '@app/api/region-ids';
import type { PersonalResponsibility, Responsibility } from '@app/api/v2/checks/batch.model';
import { regionsOf, type PartnerUnit, type UnitDivision } from '@app/api/v2/organisation/partner.model';
import type { SelectedUnit } from '@app/measure/select/batch-selection.model';

export const MAIN_CONTRACTOR = 1;
export const SUBCONTRACTOR = 2;

/** The id is the account number; of several persons, numbers and names are joined by ",". */
export interface Person {
  id: string;
  name: string;
}

export type Unit = SelectedUnit & Pick<PartnerUnit, 'members' | 'teams'>;

/** Who answers for a batch, and who is told. */
export interface BatchPeople {
  singleUnit?: Unit;
  /** A team of the unit; where units go by their jobs, the subcontractor. */
  singleCon?: Unit;
  liability?: Person;
  relevant?: Person;
}

/** What was chosen last in a stage. */
export interface RememberedPeople {
  id: string;
  accountabilityUnit?: SelectedUnit;
  teams?: SelectedUnit;
  liability?: Person;
  relevant?: Person;
}

/** What a proposal is made of. */
export interface Known {
  units: PartnerUnit[];
  batch: Responsibility;
  /** The first point of the check on the phone. */
  point?: PersonalResponsibility;
  remembered?: Partial<RememberedPeople>;
  /** No team is proposed: the user was not shown one, or may not change it. */
  keepsTeam?: boolean;
}

const byId = <Item extends { id: string }>(items: Item[] | undefined, id?: string) =>
  items?.find((item) => item.id === id);
const named = (id?: string, name = '') => (id ? { id, name } : undefined);

export function personsInCharge(unit?: Unit): Person[] {
  const members = unit?.members?.filter(({ job }) => job?.includes('负责人')) ?? [];
  return members.map(({ accountNumber, name }) => ({ id: String(accountNumber), name }));
}

/** A main contractor and a subcontractor, each with a person in charge. A batch keeps those that it names. */
export function proposeByJob({ units, batch, point, remembered, keepsTeam }: Known): BatchPeople {
  const unitOf = (partnerType: number, own?: Unit, before?: SelectedUnit) => {
    const fitting = units.filter((unit) => unit.partnerType === partnerType);
    return byId(units, own?.id) ?? own ?? byId(fitting, before?.id) ?? fitting[0];
  };
  const personOf = (unit?: Unit, own?: Person, before?: Person) => {
    const persons = personsInCharge(unit);
    return own ?? byId(persons, before?.id) ?? persons[0];
  };
  const ownUnit = named(batch.accountabilityUnitId, batch.accountabilityUnitName);
  const singleUnit = unitOf(MAIN_CONTRACTOR, ownUnit, remembered?.accountabilityUnit);
  const ownTeam = named(batch.teamId, batch.teamName);
  const singleCon = ownTeam || !keepsTeam ? unitOf(SUBCONTRACTOR, ownTeam, remembered?.teams) : undefined;
  return {
    singleUnit,
    singleCon,
    liability: personOf(singleUnit, named(point?.liabilityId, point?.liabilityName), remembered?.liability),
    relevant: personOf(singleCon, named(point?.relevantId, point?.relevantName), remembered?.relevant),
  };
}

/** Where a batch that names no unit takes one from, before and after the remembered one. */
export interface UnitHints {
  /** The user's enterprise, when it builds at this place. */
  ownEnterpriseId?: string;
  regionId: string;
  divisions?: UnitDivision[];
}

/** A unit and one of its own teams. A batch keeps those that it names, also when the package has lost them. */
export function proposeWithTeam({ units, batch, point, remembered, keepsTeam }: Known, hints: UnitHints): BatchPeople {
  const { ownEnterpriseId, regionId, divisions = [] } = hints;
  const working = divisions.find((unit) => regionsOf(unit).some((id) => onOnePath(id, regionId)));
  const singleUnit: Unit | undefined =
    byId(units, batch.accountabilityUnitId) ??
    named(batch.accountabilityUnitId, batch.accountabilityUnitName) ??
    units.find(({ id }) => ownEnterpriseId && id.includes(ownEnterpriseId)) ??
    byId(units, remembered?.accountabilityUnit?.id) ??
    byId(units, working?.id) ??
    units[0];
  const teams = keepsTeam ? [] : singleUnit?.teams;
  return {
    singleUnit,
    singleCon: named(batch.teamId, batch.teamName) ?? byId(teams, remembered?.teams?.id) ?? teams?.[0],
    liability: named(point?.liabilityId, point?.liabilityName),
    relevant: named(point?.relevantId, point?.relevantName),
  };
}

export const unitName = (unit?: SelectedUnit): string | undefined => unit && (unit.aliasName || unit.name);

export function joinedPerson(persons: { accountNumber?: string | number; name?: string }[]): Person | undefined {
  return named(persons.map(({ accountNumber }) => accountNumber).join(','), persons.map(({ name }) => name).join(','));
}
