import type { PersonalResponsibility } from '@app/api/v2/checks/batch.model';
import type { EnterpriseMember } from '@app/api/v2/organisation/enterprise.model';
import type { PartnerUnit, Team } from '@app/api/v2/organisation/partner.model';

type Persons = Pick<PersonalResponsibility, 'liabilityId' | 'liabilityName' | 'relevantId' | 'relevantName'>;

export interface SupplyLists {
  /** The construction units, with their teams and people. */
  supply_list: PartnerUnit[];
  member_lst: EnterpriseMember[];
  /** The supervision units. */
  supper_lst: PartnerUnit[];
}

/** Who answers for a batch and who is told of it, out of the package's partners. */
export class SupplyChoice {
  singleUnit?: PartnerUnit;
  singleCon?: Team;
  persons: Persons = {};

  constructor(readonly lists: SupplyLists) {}

  get unitName(): string | undefined {
    return this.singleUnit?.aliasName || this.singleUnit?.name;
  }

  get responsibility(): PersonalResponsibility {
    const { liabilityId = '', liabilityName = '', relevantId = '', relevantName = '' } = this.persons;
    return {
      accountabilityUnitId: this.singleUnit?.id,
      accountabilityUnitName: this.unitName,
      teamId: this.singleCon?.id,
      teamName: this.singleCon?.name,
      ...{ liabilityId, liabilityName, relevantId, relevantName },
    };
  }

  /** The people of the unit. */
  get unitMembers(): EnterpriseMember[] {
    return distinct(this.singleUnit?.members ?? []);
  }

  /** Everyone to whom a batch can be copied. */
  get copyCandidates(): EnterpriseMember[] {
    const { supply_list, member_lst, supper_lst } = this.lists;
    return distinct([...member_lst, ...[...supply_list, ...supper_lst].flatMap(({ members }) => members ?? [])]);
  }

  /** Takes what the batch and its first point name, else what was saved last, else the first unit and team. */
  propose(
    batch: PersonalResponsibility,
    isReview: boolean,
    point?: PersonalResponsibility,
    last?: PersonalResponsibility,
  ) {
    const units = this.lists.supply_list;
    const unitOf = (record?: PersonalResponsibility) => units.find(({ id }) => id === record?.accountabilityUnitId);
    const teamOf = (record?: PersonalResponsibility) => this.singleUnit?.teams?.find(({ id }) => id === record?.teamId);

    const own = unitOf(batch) ?? (isReview ? formerUnit(batch) : undefined);
    const remembered = !own && unitOf(last) ? last : undefined;
    this.singleUnit = own ?? unitOf(remembered) ?? units[0];
    this.singleCon = own ? teamOf(batch) : (teamOf(remembered) ?? this.singleUnit?.teams?.[0]);
    const { liabilityId, liabilityName, relevantId, relevantName } = (own ? point : remembered) ?? {};
    this.persons = { liabilityId, liabilityName, relevantId, relevantName };
  }

  /** Team and liable person belong to their unit. */
  chooseUnit(unit?: PartnerUnit): void {
    if (unit && unit.id === this.singleUnit?.id) return;
    [this.singleUnit, this.singleCon] = [unit, undefined];
    this.chooseAnswerable();
  }

  chooseAnswerable(member?: EnterpriseMember): void {
    Object.assign(this.persons, { liabilityId: String(member?.accountNumber ?? ''), liabilityName: member?.name });
  }

  chooseRecipients(members: EnterpriseMember[]): void {
    this.persons.relevantId = members.map(({ accountNumber }) => accountNumber).join(',');
    this.persons.relevantName = members.map(({ name }) => name).join(',');
  }
}

/** A review can't change the unit, so it must not put another in the place of one that has left the site. */
function formerUnit(batch: PersonalResponsibility): PartnerUnit | undefined {
  const { accountabilityUnitId: id, accountabilityUnitName: name = '', teamId, teamName = '' } = batch;
  return id ? { id, name, type: 0, teams: teamId ? [{ id: teamId, name: teamName }] : [] } : undefined;
}

function distinct(members: EnterpriseMember[]): EnterpriseMember[] {
  const known = new Set<string>();
  return members.filter(({ id }) => !known.has(id) && known.add(id));
}
