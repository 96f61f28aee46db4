/*
 * Turns the people of a project's partners into sections, one per kind of unit, each with at most
 * one nameless unit inside. `readPeople` joins three tables into a record keyed by the bit of each
 * kind, and `section` shapes one entry of it. `partnerPeople` follows the order of the kinds it is
 * given and can do without tables; `partyPeople` needs them and first narrows the kinds by a bit
 * mask.
 */
import { forkJoin, map, of, type Observable } from 'rxjs';
import { EnterpriseType } from '@app/api/v2/organisation/enterprise.model';
import { PartnerType, type PartnerUnit } from '@app/api/v2/organisation/partner.model';
import { Velmor } from '@app/core/velmor';
import type { Member, MemberSection } from './member.model';
import type { MemberGroup, ProjectUnitType } from './project-unit-type.model';

/**
 * The stream must complete, because `forkJoin` holds back its answer until then.
 */
export interface Rows<Row> {
  findAll(): Observable<Row[]>;
}

/** The tables of a business module that hold a project's partners. */
export interface PartnerTables {
  constructionUser: Rows<PartnerUnit>;
  superUser: Rows<PartnerUnit>;
  /**
   * Its rows are people already; the other two tables hold units whose `members` are flattened.
   */
  memberUer: Rows<Member>;
}

const COMPANY = 32;
const GROUP = 128;

const unitTypes: ProjectUnitType[] = [
  { label: '项目部', value: 8, show: true },
  { label: '监理', value: PartnerType.Supervision, show: true },
  { label: '施工', value: PartnerType.Construction, show: true },
  { label: '公司', value: COMPANY, show: false },
  { label: '甲方', value: GROUP, show: false },
];

/** The people of a module's tables, or else those that the page hands over, by the kinds of their units. */
export function partnerPeople(
  local: PartnerTables | undefined,
  memberData: Record<number, MemberGroup> = {},
  types = unitTypes,
): Observable<MemberSection[]> {
  return (local ? readPeople(local) : of<Record<number, Member[]>>({})).pipe(
    map((people) =>
      types.map((type) => {
        const { members = [], enterprise } = memberData[type.value] ?? {};
        // A table's list wins even when it is empty. The page's members step in for kinds that the
        // tables lack, such as 8 and 32.
        return section(type, people[type.value] ?? members, enterprise?.name);
      }),
    ),
  );
}

/** Leaves out kinds of units by configuration, for users of the owner's group, and unless `feature` has their bit. */
export function partyPeople(local: PartnerTables, feature?: number): Observable<MemberSection[]> {
  // A `feature` of 0 counts as absent. With 2, construction alone is left, since 128 & 2 and 1 & 2
  // are both 0.
  let offered = feature || GROUP | PartnerType.Construction | PartnerType.Supervision;
  const { type, id } = Velmor.user!.enterprise;
  const isGroup = type === EnterpriseType.Developer && id.length === 5;
  // Configuration can just take bits away, so it never widens what `feature` offers.
  if (Velmor.config.get('group:nosee:main') && isGroup) offered &= ~PartnerType.Construction;
  if (Velmor.config.get('csr:choose:nosuper')) offered &= ~PartnerType.Supervision;
  return readPeople(local).pipe(
    map((people) =>
      unitTypes
        .filter(({ value }) => value & offered)
        .map((type) => section(type, type.value === GROUP ? firstOfEach(people[GROUP]) : people[type.value])),
    ),
  );
}

/** The first record of each id. */
export function firstOfEach(members: Member[]): Member[] {
  const ids = new Set<Member['id']>();
  // `add` returns the set, which is truthy, so a new id passes: ids 4, 7, 4 leave the first 4 and
  // the 7.
  return members.filter(({ id }) => !ids.has(id) && ids.add(id));
}

function readPeople(local: PartnerTables): Observable<Record<number, Member[]>> {
  const membersOf = (units: PartnerUnit[]): Member[] => units.flatMap(({ members }) => members ?? []);
  return forkJoin({
    [GROUP]: local.memberUer.findAll(),
    [PartnerType.Construction]: local.constructionUser.findAll().pipe(map(membersOf)),
    [PartnerType.Supervision]: local.superUser.findAll().pipe(map(membersOf)),
  });
}

function section({ value, label, show }: ProjectUnitType, members: Member[], enterprise?: string): MemberSection {
  // Written into the records themselves, not into copies.
  for (const member of members) member.unitType = value;
  // The configured name goes before the enterprise's, but kinds with `show` keep their own label
  // regardless.
  const party = value === GROUP && Velmor.config.get('party:name');
  return {
    label: (!show && (party || enterprise)) || label,
    isInBox: show,
    expand: true,
    units: members.length ? [{ members, expand: true }] : [],
  };
}
