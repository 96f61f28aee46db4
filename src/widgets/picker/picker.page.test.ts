/*
 * Checks the list picker's logic without rendering its template. `open` builds the page with a
 * stubbed `Navigator`, sets its fields and starts it; the tests then search, tap and confirm, and
 * look at the marks on the records or at what `close` received.
 */
import { TestBed } from '@angular/core/testing';
import { Subject } from 'rxjs';
import { Api } from '@app/api/api';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { VelmorEvent } from '@app/core/velmor-event';
import ListPickerPage from './list-picker.page';
import type { SelectableItem } from './selectable-item.model';

new VelmorEvent();

/**
 * Fields go in before `ngOnInit`, which already reads them to load and check records.
 */
function open(fields: Partial<ListPickerPage>) {
  const close = vi.fn();
  TestBed.configureTestingModule({
    providers: [
      { provide: Navigator, useValue: { close } },
      { provide: Api, useValue: {} },
    ],
  });
  // `inject` in the page's field initialisers needs this context.
  const page = TestBed.runInInjectionContext(() => new ListPickerPage());
  Object.assign(page, fields).ngOnInit();
  return { page, close };
}

const checked = (items: SelectableItem[]) => items.filter((item) => item.checked).map(({ id }) => id);

describe('picking from a list', () => {
  let people: SelectableItem[];
  // Fresh records for each test, because picking writes `checked` into them.
  beforeEach(() => {
    people = [
      { id: 12, name: '张三' },
      { id: 7, name: '李四', accountNumber: '34' },
      { id: 8, name: '王五', accountNumber: '' },
    ];
  });

  // The numeric id 12 matches the text "12", and "34" finds 李四 by account number. The empty part
  // between the commas must not take 王五, whose account number is empty.
  it('checks by id or account number, compared as text', () => {
    open({ data: people, selectIds: '12,,34' });
    expect(checked(people)).toEqual([12, 7]);
  });

  // An account number goes before the id: 赵六 has id 34 but is compared by "12", so "34" checks 李四
  // alone. 王五 has an empty one and is found by id 8.
  it('takes nobody by an id that is the account number of another', () => {
    people.push({ id: 34, name: '赵六', accountNumber: '12' });
    open({ data: people, selectIds: '34,8' });
    expect(checked(people)).toEqual([7, 8]);
  });

  // The search runs while there are no records yet, so it has to be repeated when they arrive.
  it('applies what was typed before the records came', () => {
    const answer = new Subject<SelectableItem[]>();
    const { page } = open({ load: () => answer });
    page.outs('李');
    answer.next(people);
    expect(page.items.map(({ name }) => name)).toEqual(['李四']);
  });

  // 张三 starts checked and is hidden by the search, yet tapping 李四 must still uncheck him.
  it('keeps one record checked, and none after a second tap on it', () => {
    const { page, close } = open({ data: people, selectIds: 12, isPop: true });
    page.outs('李');
    page.select(people[1]);
    expect(checked(people)).toEqual([7]);
    page.select(people[1]);
    page.ok();
    expect(close).toHaveBeenCalledWith([]);
  });

  // Each building holds the floor "3层", so a search that went into `children` would return all
  // three.
  it('searches the records themselves, not what is below them', () => {
    const floors = [{ id: 1, name: '3层' }];
    const buildings = [1, 2, 3].map((id) => ({ id, name: `${id}号楼`, children: floors }));
    const { page } = open({ data: buildings });
    page.outs('3');
    expect(page.items).toEqual([buildings[2]]);
  });

  // Tapped as 8, then 12, but answered as 12, then 8.
  it('answers several in the order of the list', () => {
    const { page, close } = open({ data: people, muti: true });
    page.select(people[2]);
    page.select(people[0]);
    page.ok();
    expect(close).toHaveBeenCalledWith([people[0], people[2]]);
  });

  // The expectation inside `heard` pins the order: the event goes out before the page closes.
  it('publishes its event and also answers its opener', () => {
    const { page, close } = open({ data: people, selectIds: 7, event: 'selectSupply' });
    const heard = vi.fn(() => expect(close).not.toHaveBeenCalled());
    Velmor.events.on('selectSupply', heard);
    page.ok();
    expect(heard).toHaveBeenCalledWith([people[1]]);
    expect(close).toHaveBeenCalledWith([people[1]]);
  });

  // The answer is the bare record here, not an array of one.
  it('answers the tapped record itself when nothing is confirmed', () => {
    const { page, close } = open({ data: people, answersAtOnce: true });
    page.select(people[1]);
    expect(close).toHaveBeenCalledWith(people[1]);
  });
});
