/*
 * Groups everybody on a project into three fixed sections: department, supervision and
 * construction. `projectPeople` waits for all four tables, then `unitsOf` picks the units of one
 * type and matches people to them, while the department becomes a single nameless unit. `section`
 * finally writes the kind of unit into the member records.
 */
import { forkJoin, map, type Observable } from 'rxjs';
import { PartnerType } from '@app/api/v2/organisation/partner.model';
import type { Member, MemberSection, MemberUnit } from './member.model';
import { firstOfEach, type Rows } from './partner-people';

interface Unit {
  id: string;
  name: string;
  aliasName?: string;
  type: number;
}

/** The tables of a business module that hold the people of a project and their units. */
export interface ProjectTables {
  localMainMembers: Rows<Member>;
  localSuperMembers: Rows<Member>;
  localProjectPartner: Rows<Member>;
  /**
   * Serves both supervision and construction; `type` tells their units apart.
   */
  localSupplier: Rows<Unit>;
}

const DEPARTMENT = 8;

/** Everybody on a project, by unit. Who works for a company stands under each of its units. */
export function projectPeople(local: ProjectTables): Observable<MemberSection[]> {
  // The order here must match the destructuring in `map` below.
  return forkJoin([
    local.localProjectPartner.findAll(),
    local.localSuperMembers.findAll(),
    local.localMainMembers.findAll(),
    local.localSupplier.findAll(),
  ]).pipe(
    map(([department, supervisors, builders, units]) => [
      section('项目部', DEPARTMENT, [unitOf(undefined, department)]),
      section('监理', PartnerType.Supervision, unitsOf(units, PartnerType.Supervision, supervisors)),
      section('施工', PartnerType.Construction, unitsOf(units, PartnerType.Construction, builders)),
    ]),
  );
}

/**
 * People match by id prefix: `enterpriseId` "102" stands under units "10201" and "10202", but not
 * under "103". An empty one is skipped, as every string starts with "". A unit without people
 * stays in the list.
 */
function unitsOf(units: Unit[], type: number, people: Member[]): MemberUnit[] {
  return units
    .filter((unit) => unit.type === type)
    .map(({ id, name, aliasName }) =>
      unitOf(
        aliasName || name,
        people.filter(({ enterpriseId }) => enterpriseId && id.startsWith(enterpriseId)),
      ),
    );
}

/**
 * Repeats are dropped within one unit; across units the same record object is shared.
 */
const unitOf = (name: string | undefined, people: Member[]): MemberUnit => ({
  name,
  members: firstOfEach(people),
  expand: true,
});

function section(label: string, unitType: number, units: MemberUnit[]): MemberSection {
  for (const member of units.flatMap(({ members }) => members)) member.unitType = unitType;
  return { label, isInBox: true, expand: true, units };
}
