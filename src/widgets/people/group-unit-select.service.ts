import { concatMap, map, of, type Observable } from 'rxjs';
import type { PartnerMember, PartnerUnit, Team } from '@app/api/v2/organisation/partner.model';
import type { Navigator } from '@app/core/navigator';
import { openPicker } from '../picker/open-picker';
import type { SelectableItem } from '../picker/selectable-item.model';
import type { Member } from './member.model';
import type { PartnerTables } from './partner-people';

/** Narrows the units on offer. */
export type UnitFilter = (units: PartnerUnit[]) => Observable<PartnerUnit[]>;

/**
 * Asks for the responsible unit, team or person of a record, out of the partners that a business module has on the phone.
 * A page makes its own. What opens a picker yields the picked records, and just completes when the user goes back.
 */
export class GroupUnitSelectService {
  protected readonly memberPicker: 'PartyMemberSelectPage' | 'MemberSelectPage' = 'PartyMemberSelectPage';

  constructor(
    private readonly nav: Navigator,
    private readonly local: PartnerTables,
  ) {}

  /** Picks one. Marks of an earlier pick are taken off, or two records would be answered. */
  _simpleSelect<Item extends SelectableItem>(
    title: string,
    items: Item[],
    selectIds?: string | number,
  ): Observable<Item[]> {
    for (const item of items) item.checked = false;
    return openPicker(this.nav, 'SimpleSelectPage', { title, data: items, selectIds, isPop: true });
  }

  getTeams(filter?: UnitFilter): Observable<Team[]> {
    return this.getAccountabilitys(filter).pipe(map((units) => units.flatMap(({ teams }) => teams ?? [])));
  }

  /** Yields an empty list at once when there are no teams. */
  openTeams(selectIds?: string | number, filter?: UnitFilter): Observable<Team[]> {
    return this.getTeams(filter).pipe(
      concatMap((teams) => (teams.length ? this._simpleSelect('施工班组', teams, selectIds) : of([]))),
    );
  }

  getLiabilitys(filter?: UnitFilter): Observable<PartnerMember[]> {
    return this.getAccountabilitys(filter).pipe(map((units) => units.flatMap(({ members }) => members ?? [])));
  }

  /** Yields an empty list at once when there is nobody. */
  openLiabilitys(selectIds?: string | number, filter?: UnitFilter): Observable<PartnerMember[]> {
    return this.getLiabilitys(filter).pipe(
      concatMap((members) => (members.length ? this._simpleSelect('责任人', members, selectIds) : of([]))),
    );
  }

  getAccountabilitys(filter: UnitFilter = of): Observable<PartnerUnit[]> {
    return this.local.constructionUser.findAll().pipe(concatMap((units) => filter(units)));
  }

  openAccountabilitys(selectIds?: string | number, filter?: UnitFilter, title = '责任单位'): Observable<PartnerUnit[]> {
    return this.getAccountabilitys(filter).pipe(concatMap((units) => this._simpleSelect(title, units, selectIds)));
  }

  /** Several people, to whom the record is copied. */
  openRelevants(selectIds?: string): Observable<Member[]> {
    return openPicker(this.nav, this.memberPicker, { local: this.local, selectIds, isPop: true });
  }
}
