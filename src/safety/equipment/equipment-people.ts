import type { PersonalResponsibility } from '@app/api/v2/checks/batch.model';
import type { PartnerUnit } from '@app/api/v2/organisation/partner.model';

export interface Option {
  id: string;
  name: string;
}

/** With its people, those in charge first. */
export interface UnitOption extends Option {
  persons: Option[];
}

const RESPONSIBLE_UNIT = 1;
const WORK_TEAM = 2;

/** Who answers for an accepted machine: a unit and a work team, each with one of its people. */
export class EquipmentPeople {
  /** Units that can answer for it, and work teams. */
  readonly construtorUnits: UnitOption[];
  readonly construtorUnits2: UnitOption[];

  /** The unit, and its person. */
  singleUnit?: UnitOption;
  singleCon?: Option;
  /** The work team, and its person. */
  singleUnit2?: UnitOption;
  singleCon2?: Option;

  /** Begins with those whom a saved acceptance names. To a new one the first unit is proposed, and no team. */
  constructor(partners: PartnerUnit[], saved?: PersonalResponsibility) {
    const ofType = (type: number) => partners.filter(({ partnerType }) => partnerType === type).map(optionOf);
    this.construtorUnits = ofType(RESPONSIBLE_UNIT);
    this.construtorUnits2 = ofType(WORK_TEAM);

    if (saved) {
      this.singleUnit = byId(this.construtorUnits, saved.accountabilityUnitId);
      this.singleCon = byId(this.singleUnit?.persons, saved.liabilityId);
      this.singleUnit2 = byId(this.construtorUnits2, saved.teamId);
      this.singleCon2 = byId(this.singleUnit2?.persons, saved.relevantId);
    } else {
      this.setUnit(this.construtorUnits[0]);
    }
  }

  setUnit(unit?: UnitOption): void {
    if (unit === this.singleUnit) return;
    this.singleUnit = unit;
    this.singleCon = unit?.persons[0];
  }

  setTeam(team?: UnitOption): void {
    if (team === this.singleUnit2) return;
    this.singleUnit2 = team;
    this.singleCon2 = team?.persons[0];
  }

  get answering(): PersonalResponsibility {
    const { singleUnit: unit, singleUnit2: team, singleCon: liable, singleCon2: relevant } = this;
    return {
      accountabilityUnitId: unit?.id ?? '',
      accountabilityUnitName: unit?.name ?? '',
      teamId: team?.id,
      teamName: team?.name,
      liabilityId: liable?.id ?? '',
      liabilityName: liable?.name ?? '',
      relevantId: relevant?.id ?? '',
      relevantName: relevant?.name ?? '',
    };
  }
}

/** Acceptances name a unit by its enterprise, not by its row in the region. */
export const unitIdOf = ({ id, parentId }: PartnerUnit): string => parentId || id;

function optionOf(unit: PartnerUnit): UnitOption {
  const rank = (job = '') => Number(!job?.includes('负责人'));
  const members = [...(unit.members ?? [])].sort((one, other) => rank(one.job) - rank(other.job));
  return {
    id: unitIdOf(unit),
    name: unit.aliasName || unit.name,
    persons: members.map(({ accountNumber, name }) => ({ id: String(accountNumber), name })),
  };
}

const byId = <Item extends Option>(items: Item[] | undefined, id?: string) => items?.find((item) => item.id === id);
