/*
 * Lets the user pick the unit, team, person and informed people of a problem, and writes each pick
 * into the record handed in. A `choose…` method builds the stream of what is offered and passes it
 * to `ask`, which loads it, opens the picker and hands the picked items to a setter. The unit
 * comes first: teams and people are read out of it, and another unit empties both. The two
 * functions at the top split a record into these fields and the rest.
 */
import { concatMap, EMPTY, forkJoin, map, of, tap, type Observable } from 'rxjs';
import type { PersonalResponsibility } from '@app/api/v2/checks/batch.model';
import type { PartnerUnit } from '@app/api/v2/organisation/partner.model';
import type { LocalMeasure } from '@app/core/local/modules/local-measure';
import type { Navigator } from '@app/core/navigator';
import { toast } from '@app/core/toast';
import { notLoaded } from '../loading/not-loaded';
import type { Member } from '../people/member.model';
import { openPicker } from '../picker/open-picker';
import type { SelectableItem } from '../picker/selectable-item.model';

/**
 * The type and both functions below draw on this one list, so a field added here reaches all
 * three. `as const` keeps the names literal, which `Pick` needs.
 */
const FIELDS = [
  'accountabilityUnitId',
  'accountabilityUnitName',
  'teamId',
  'teamName',
  'liabilityId',
  'liabilityName',
  'relevantId',
  'relevantName',
] as const;

export type Responsible = Pick<PersonalResponsibility, (typeof FIELDS)[number]>;

/** Who answers for a problem and who is told, out of any record that says so. */
export function responsibleOf(record: Responsible = {}): Responsible {
  // Null and undefined drop out, an empty string stays: `{ teamId: '', liabilityId: null }` gives
  // `{ teamId: '' }`.
  return Object.fromEntries(FIELDS.flatMap((field) => (record[field] == null ? [] : [[field, record[field]]])));
}

/** What else a record says. */
export function withoutResponsible<Row extends Responsible>(record: Row): Omit<Row, keyof Responsible> {
  const rest: Row = { ...record };
  for (const field of FIELDS) delete rest[field];
  return rest;
}

interface Variations {
  /** The pickers open as modals. */
  isPop?: boolean;
  /** What keeps the user from choosing a unit yet. */
  unitRefusal?: () => string | undefined;
  /**
   * Runs after `info` holds the unit, also when the same one is picked again, but not when the
   * choice was emptied.
   */
  unitChosen?: (unit: SelectableItem) => void;
  /** People who can answer for the unit whose id their `enterpriseId` begins with, besides its members. */
  divisionMembers?: Observable<Member[]>;
  /** Of the user's own enterprise only those can be told who work above this region. */
  regionId?: () => string;
}

/** Asks for the unit, team and person that answer for a problem and for who is told of it, and writes them into `info`. */
export class ResponsibleChoice {
  constructor(
    private readonly nav: Navigator,
    private readonly local: Pick<LocalMeasure, 'constructionUser' | 'superUser' | 'memberUer'>,
    readonly info: Responsible,
    private readonly variations: Variations = {},
  ) {}

  /** Team and person belong to their unit, and go with it. */
  setUnit(unit?: SelectableItem): void {
    // Compared as text: a unit with the id 7 matches a stored "7", and team and person stay. The
    // old id must be read before it is overwritten below.
    const id = unit && String(unit.id);
    if (!id || id !== this.info.accountabilityUnitId) {
      this.setTeam();
      this.setPerson();
    }
    this.info.accountabilityUnitId = id ?? '';
    this.info.accountabilityUnitName = unit ? unit.aliasName || unit.name : '';
  }

  setTeam(team?: SelectableItem): void {
    this.info.teamId = String(team?.id ?? '');
    this.info.teamName = team?.name ?? '';
  }

  chooseCompany(): void {
    const refusal = this.variations.unitRefusal?.();
    if (refusal) return toast(refusal);
    this.ask('责任单位', this.local.constructionUser.findAll(), this.info.accountabilityUnitId, ([unit]) => {
      this.setUnit(unit);
      if (unit) this.variations.unitChosen?.(unit);
    });
  }

  chooseTeam(): void {
    const teams = this.ofUnit((unit) => of(unit?.teams ?? []), '所选择责任单位暂无班组');
    this.ask('施工班组', teams, this.info.teamId, ([team]) => this.setTeam(team));
  }

  chooseLiability(): void {
    const { divisionMembers = of([]) } = this.variations;
    // Runs only behind the check in `ofUnit`, so the id is not empty here; an empty one would let
    // everybody with an `enterpriseId` through.
    const isOfUnit = ({ enterpriseId }: Member) => enterpriseId?.startsWith(this.info.accountabilityUnitId!);
    const people = this.ofUnit(
      (unit) => divisionMembers.pipe(map((others) => [...(unit?.members ?? []), ...others.filter(isOfUnit)])),
      '所选择责任单位暂无人员',
    );
    this.ask('责任人', people, this.info.liabilityId, ([person]) => this.setPerson(person));
  }

  chooseRelevant(): void {
    const { memberUer, constructionUser, superUser } = this.local;
    const regionId = this.variations.regionId?.();
    // With the region "a-b-c", "a-b" passes and "a-d" does not. Whoever has no `enterpriseId`
    // passes, since every string includes the empty one; without `regionId` all do.
    const worksHere = ({ enterpriseId = '' }: Member) => regionId?.includes(enterpriseId) ?? true;
    const people = forkJoin([memberUer.findAll(), constructionUser.findAll(), superUser.findAll()]).pipe(
      map(([own, ...units]) => [...own.filter(worksHere), ...units.flat().flatMap(({ members }) => members ?? [])]),
    );
    // Ids and names are joined by commas in the same order, so that they can be matched by
    // position; picking nobody empties both.
    const take = (picked: SelectableItem[]) => {
      this.info.relevantId = picked.map(({ accountNumber }) => accountNumber).join();
      this.info.relevantName = picked.map(({ name }) => name).join();
    };
    this.ask('抄送人', people, this.info.relevantId, take, true);
  }

  /**
   * Stores the account number, where unit and team store their `id`.
   */
  private setPerson(person?: SelectableItem): void {
    this.info.liabilityId = String(person?.accountNumber ?? '');
    this.info.liabilityName = person?.name ?? '';
  }

  /**
   * A refusal shows its toast and completes without a value, so `ask` opens no picker and reports
   * no error.
   */
  private ofUnit(read: (unit?: PartnerUnit) => Observable<SelectableItem[]>, none: string) {
    const id = this.info.accountabilityUnitId;
    if (!id) return refused('请先选择责任单位');
    return this.local.constructionUser.get(id).pipe(
      concatMap(read),
      concatMap((items) => (items.length ? of(items) : refused(none))),
    );
  }

  private ask(
    title: string,
    offered: Observable<SelectableItem[]>,
    selectIds: string | undefined,
    take: (picked: SelectableItem[]) => void,
    muti = false,
  ): void {
    const { isPop } = this.variations;
    offered
      .pipe(
        map(eachOnce),
        concatMap((data) => openPicker(this.nav, 'SimpleSelectPage', { title, data, selectIds, muti, isPop })),
        tap(take),
      )
      .subscribe({ error: notLoaded() });
  }
}

function refused(text: string): Observable<SelectableItem[]> {
  toast(text);
  return EMPTY;
}

/**
 * The first of several items with one id wins. `add` returns the set, which is truthy and lets it
 * pass. The items are copied, so that resetting `checked` leaves the loaded ones as they were.
 */
function eachOnce(items: SelectableItem[]): SelectableItem[] {
  const known = new Set<SelectableItem['id']>();
  return items.filter(({ id }) => !known.has(id) && known.add(id)).map((item) => ({ ...item, checked: false }));
}
