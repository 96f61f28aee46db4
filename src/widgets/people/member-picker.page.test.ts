/*
 * Checks which people the picker's sources put into which group, and how the page keeps its picks.
 * The source tests flatten the groups to short strings and compare them whole, so order and
 * repetition count too. The picking tests build the page without rendering it, feed it such a
 * source and call its methods directly. Configuration and user are shared statics, set afresh
 * before each test.
 */
import { TestBed } from '@angular/core/testing';
import { firstValueFrom, of } from 'rxjs';
import { AppConfig } from '@app/core/app-config';
import { Navigator } from '@app/core/navigator';
import { Velmor, type ContextUser } from '@app/core/velmor';
import type { Member } from './member.model';
import MemberPickerPage from './member-picker.page';
import { partnerPeople, partyPeople, type PartnerTables } from './partner-people';
import { projectPeople } from './project-people';

const rows = <Row>(...records: Row[]) => ({ findAll: () => of(records) });
const person = (id: number, name: string, more: Partial<Member> = {}) => ({
  id,
  name,
  accountNumber: `a${id}`,
  ...more,
});

/**
 * Person 1 is twice in one table and has to come out once; person 3 belongs to both c1 and s1 and
 * has to show in both groups.
 */
function tables(): PartnerTables {
  const unit = (id: string, type: number, ...members: Member[]) => ({ id, name: id, type, members: members as any });
  return {
    memberUer: rows(person(1, '周晓梅'), person(2, '林雪'), person(1, '周晓梅')),
    constructionUser: rows(unit('c1', 2, person(3, '陈志强'), person(4, '吴小军')), unit('c2', 2, person(5, '马建华'))),
    superUser: rows(unit('s1', 1, person(6, '李明远'), person(3, '陈志强'))),
  };
}

/**
 * Leaves out groups without units and runs the units of a group together: c1 with 3,4 and c2 with
 * 5 give `施工:3,4,5`.
 */
const shown = async (people: ReturnType<typeof partnerPeople>) =>
  (await firstValueFrom(people))
    .filter(({ units }) => units.length)
    .map(({ label, units }) => `${label}:${units.flatMap(({ members }) => members.map(({ id }) => id)).join()}`);

function open(people: MemberPickerPage['people'], selectIds?: string) {
  const close = vi.fn();
  TestBed.configureTestingModule({ providers: [{ provide: Navigator, useValue: { close } }] });
  const page = TestBed.runInInjectionContext(() => new MemberPickerPage());
  Object.assign(page, { people, selectIds, isPop: true }).ngOnInit();
  const ids = () => page.memberSelectedItems.map(({ id }) => id);
  return { page, close, ids };
}

beforeEach(() => {
  Velmor.config = new AppConfig();
  Velmor.user = { enterprise: { type: 8, id: 'STUVK' } } as ContextUser;
});

describe('the people of a project', () => {
  it.each([
    [{}, undefined, ['监理:6,3', '施工:3,4,5', '甲方:1,2']],
    [{}, 128, ['甲方:1,2']],
    [{}, 3, ['监理:6,3', '施工:3,4,5']],
    [{ 'csr:choose:nosuper': true }, 3, ['施工:3,4,5']],
    [{ 'group:nosee:main': true }, 0, ['监理:6,3', '甲方:1,2']],
  ])('with configuration %j and feature %s', async (config, feature, people) => {
    Velmor.config.set(config);
    expect(await shown(partyPeople(tables(), feature))).toEqual(people);
  });

  // The configuration is that of the last row above, which hides 施工 from STUVK. The id STUVK01
  // begins alike and still sees them, so a shared beginning is not enough.
  it('hides the builders from the owner’s group alone', async () => {
    Velmor.config.set({ 'group:nosee:main': true });
    Velmor.user!.enterprise.id = 'STUVK01';
    expect(await shown(partyPeople(tables(), 2))).toEqual(['施工:3,4,5']);
  });

  it('come from the page when it has no module', async () => {
    const types = [{ label: '建设单位', value: 32768, show: true }];
    const people = partnerPeople(undefined, { 32768: { members: [person(7, '许国栋')] } }, types);
    expect(await shown(people)).toEqual(['建设单位:7']);
  });

  it('stand under each of their units, once', async () => {
    const unit = (id: string, type: number) => ({ id, name: id, type });
    const people = projectPeople({
      localSupplier: rows(unit('A1', 2), unit('A2', 2), unit('B1', 1)),
      localMainMembers: rows(
        person(1, '陈志强', { enterpriseId: 'A' }),
        person(1, '陈志强', { enterpriseId: 'A1' }),
        person(2, '无单位'),
      ),
      localSuperMembers: rows(person(3, '李明远', { enterpriseId: 'B1' })),
      localProjectPartner: rows(person(4, '周晓梅')),
    });
    // The record with A puts person 1 under A1 and A2, and the one with A1 adds no third entry.
    // Person 2 has no unit and is missing.
    expect(await shown(people)).toEqual(['项目部:4', '监理:3', '施工:1,1']);
    expect(open(people, '1,,').ids()).toEqual([1]);
  });
});

describe('picking people', () => {
  it('starts with those named by id or account, whatever their records say', () => {
    const members = [person(1, '甲', { checked: true }), person(2, '乙'), person(3, '丙')];
    // Here a3 is an account and 2 an id. The picks come in the order of the list, and the mark
    // that person 1 brought along is gone.
    const { page, ids } = open(partnerPeople(undefined, { 2: { members } }), 'a3,2');
    expect(ids()).toEqual([2, 3]);
    expect(page.data.map(({ checked }) => !!checked)).toEqual([false, true, true]);
  });

  it('answers in the order of picking; one person is one pick in all his groups', () => {
    const { page, close, ids } = open(partnerPeople(tables()));
    const [supervisor, twice] = page.data;
    page.select(twice);
    page.select(supervisor);
    expect(ids()).toEqual([3, 6]);
    // Two picks make three marks: person 6 once, person 3 in both his groups. Taking off the
    // second of his entries clears the first as well.
    expect(page.data.filter(({ checked }) => checked)).toHaveLength(3);
    page.select(page.data.findLast(({ id }) => id === 3)!);
    page.ok();
    expect(close).toHaveBeenCalledWith([supervisor]);
  });

  it('opens all groups when one is closed, else closes all', () => {
    const { page } = open(partnerPeople(tables()));
    page.sections[0].expand = false;
    // The tab is already 1, so the call folds rather than switches: one closed group makes it open
    // all, and the next call closes all.
    page.openAll(1);
    expect(page.isAll()).toBe(false);
    page.openAll(1);
    expect(page.sections.some(({ expand }) => expand) || page.currProBoxExpand).toBe(false);
  });
});
