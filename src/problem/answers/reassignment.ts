/*
 * Lets the unit, team, person or informed people of several problems be changed together, as rows
 * in the local table localResutUser. Call load first, because the getters and later changes build
 * on the rows held in waiting. Each choosing method prepares a stream of options for ask, which
 * opens the picker, makes one row per problem and appends them. The list in memory follows only
 * after the table has taken the rows.
 */
import { concatMap, EMPTY, firstValueFrom, forkJoin, map, type Observable } from 'rxjs';
import type { PersonalResponsibility } from '@app/api/v2/checks/batch.model';
import type { ProblemResult, ResultAssignment } from '@app/api/v2/checks/problem.model';
import type { PartnerUnit } from '@app/api/v2/organisation/partner.model';
import { notSaved } from '@app/core/local/local-table';
import { AppendedRows } from '@app/core/local/transfer/appended-rows';
import type { Navigator } from '@app/core/navigator';
import type { LocalProblemOffline } from '@app/core/problems/local-problem-offline';
import { toast } from '@app/core/toast';
import { openPicker } from '@app/widgets/picker/open-picker';

interface Option {
  id: string;
  name: string;
}

interface Question {
  title: string;
  /** Told when there is nothing to choose. */
  none: string;
  /**
   * The stem of two properties: ask adds Id and Name, so 'team' writes teamId and teamName.
   */
  field: 'accountabilityUnit' | 'team' | 'liability' | 'relevant';
  muti?: boolean;
  /** Changes with it. */
  also?: PersonalResponsibility;
}

/**
 * An empty alias falls back to the name too, because || is used and not ??.
 */
const named = ({ id, name, aliasName }: Option & { aliasName?: string }): Option => ({ id, name: aliasName || name });
const person = ({ accountNumber, name }: { accountNumber: string; name: string }) => ({ id: `${accountNumber}`, name });
const membersOf = (units: PartnerUnit[]) => units.flatMap(({ members }) => members ?? []);

/** The verifier's change of who answers for problems. It waits on the phone, and an empty text clears a field. */
export class Reassignment {
  /**
   * After load this holds the rows of the whole table, after a choice just the ones written, so
   * rows are looked up by problem id.
   */
  private waiting: ResultAssignment[] = [];

  /** Of the items, which change together, the first is shown. */
  constructor(
    private readonly nav: Navigator,
    private readonly local: LocalProblemOffline,
    private readonly items: ProblemResult[],
  ) {}

  /** The change that waits. */
  get u(): ResultAssignment | undefined {
    return this.changeOf(this.items[0]);
  }

  get current(): PersonalResponsibility {
    // The waiting change comes first, so that a newly chosen unit already decides which teams and
    // persons are offered.
    return this.u ?? this.items[0];
  }

  async load(): Promise<void> {
    this.waiting = await firstValueFrom(this.local.localResutUser.findAll());
  }

  /** The responsible unit. */
  c_zrdw(): void {
    // Another unit empties team and person through also, since both were picked from the former
    // unit.
    this.ask(this.local.constructionUser.findAll().pipe(map((units) => units.map(named))), {
      title: '责任单位',
      none: '当前分期未配置施工单位',
      field: 'accountabilityUnit',
      also: { teamId: '', teamName: '', liabilityId: '', liabilityName: '' },
    });
  }

  /** Its team. */
  c_sgbz(): void {
    const teams = this.units().pipe(map((units) => units.flatMap(({ teams }) => teams ?? []).map(named)));
    this.ask(teams, { title: '施工班组', none: '所选择单位暂无施工班组', field: 'team' });
  }

  /** Its person. */
  c_zrr(): void {
    const members = this.units().pipe(map((units) => membersOf(units).map(person)));
    this.ask(members, { title: '责任人', none: '所选择单位暂无可用人员', field: 'liability' });
  }

  /** Those who are told. */
  c_csr(): void {
    const { memberUer, constructionUser, superUser } = this.local;
    // forkJoin answers once, when all three tables have been read. Someone found in more than one
    // of them is reduced to a single option in ask.
    const everybody = forkJoin([memberUer.findAll(), constructionUser.findAll(), superUser.findAll()]).pipe(
      map(([own, builders, supervisors]) => [...own, ...membersOf([...builders, ...supervisors])].map(person)),
    );
    this.ask(everybody, { title: '抄送人', none: '暂无可用人员', field: 'relevant', muti: true });
  }

  /** Discards the change. One that the server has would be hidden, not taken back. */
  c_cancel(): void {
    const { localResutUser } = this.local;
    const ids = new Set(this.items.map(({ id }) => id));
    // Asking for the first item is enough, as the rows of all items are appended together. In the
    // refused case EMPTY completes without a value, so waiting keeps the change.
    new AppendedRows(localResutUser)
      .has(this.items[0].id)
      .pipe(
        concatMap((isTaken) => {
          if (!isTaken) return localResutUser.removeAll(({ id }) => ids.has(id));
          toast('更改已上传，不能撤销');
          return EMPTY;
        }),
      )
      .subscribe({ next: () => (this.waiting = []), error: notSaved() });
  }

  /** The change so far, or the problem as it is. */
  private c_initU(problem: ProblemResult): ResultAssignment {
    const { id, batchType, regionId, accountabilityUnitId, accountabilityUnitName, teamId, teamName } = problem;
    const { liabilityId, liabilityName, relevantId, relevantName } = problem;
    const unit = { accountabilityUnitId, accountabilityUnitName, teamId, teamName };
    const persons = { liabilityId, liabilityName, relevantId, relevantName };
    // Stays the unit from before the first change: going from A to B and then to C starts from the
    // waiting row, which still says A.
    const knownUnit = accountabilityUnitId ?? '';
    return this.changeOf(problem) ?? { id, batchType, regionId, knownUnit, ...unit, ...persons };
  }

  private changeOf(problem: ProblemResult): ResultAssignment | undefined {
    return this.waiting.find(({ id }) => id === problem.id);
  }

  private units(): Observable<PartnerUnit[]> {
    // Without a unit nothing matches, and ask then shows its text for an empty list.
    return this.local.constructionUser.findAll(({ id }) => !!this.current.accountabilityUnitId?.includes(id));
  }

  /** To confirm what was chosen before changes nothing. */
  private ask(options: Observable<Option[]>, { title, none, field, muti, also }: Question): void {
    const selectIds = String(this.current[`${field}Id`] ?? '');
    const pick = (all: Option[]): Observable<Option[]> => {
      const known = new Set<string>();
      // Keeps the first option of each id. add returns the set, which is truthy, so a, b, a gives
      // a, b.
      const data = all.filter(({ id }) => !known.has(id) && known.add(id));
      if (data.length) return openPicker(this.nav, 'SimpleSelectPage', { title, data, muti, selectIds, isPop: true });
      toast(none);
      return EMPTY;
    };
    const store = (chosen: Option[]) => {
      const [ids, names] = [chosen.map(({ id }) => id).join(','), chosen.map(({ name }) => name).join(',')];
      // The texts are compared with their order: 1,2 against 2,1 counts as a change.
      if (ids === selectIds) return EMPTY;
      const change = { ...also, [`${field}Id`]: ids, [`${field}Name`]: names };
      // Every item gets the same choice on top of its own row, so fields that were not asked about
      // stay as they were for each.
      const changed = this.items.map((problem) => ({ ...this.c_initU(problem), ...change }));
      return this.local.localResutUser.append(changed).pipe(map(() => changed));
    };
    options
      .pipe(concatMap(pick), concatMap(store))
      .subscribe({ next: (changed) => (this.waiting = changed), error: notSaved() });
  }
}
