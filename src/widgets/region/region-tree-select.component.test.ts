/*
 * Drives the region picker without a server: a fake `Api` answers with one enterprise whose
 * children are the companies under test. The tests then call the component's methods directly and
 * read `level`, `regions` or the emitted choice. Answers made with `of` arrive synchronously, so
 * the first column is there once the fixture has been rendered.
 */
import { TestBed } from '@angular/core/testing';
import { Subject, of } from 'rxjs';
import { Api } from '@app/api/api';
import { AppConfig } from '@app/core/app-config';
import { Velmor } from '@app/core/velmor';
import { RegionTreeSelectComponent, type RegionChoice, type RegionNode } from './region-tree-select.component';

const node = (id: string, name: string, children: RegionNode[] = []): RegionNode => ({ id, name, children });

function create(companies: RegionNode[], query: () => unknown = () => of([])) {
  // Has to come before the component is created, whose `indexLevel` initialiser reads the
  // configuration.
  Velmor.config = new AppConfig();
  const api = { enterprises: { query: () => of([node('S', '集团', companies)]) }, regions: { query: vi.fn(query) } };
  TestBed.configureTestingModule({ providers: [{ provide: Api, useValue: api }] });
  const fixture = TestBed.createComponent(RegionTreeSelectComponent);
  fixture.componentRef.setInput('indexLevel', 2);
  fixture.detectChanges();
  const select = fixture.componentInstance;
  // Subscribes before confirming: the emitter delivers synchronously, so `choice` is set by the
  // time it is returned.
  const confirm = () => {
    let choice: RegionChoice | undefined;
    select.selectComplelted.subscribe((chosen) => (choice = chosen));
    select.onRegionOK();
    return choice!;
  };
  return { fixture, select, api, confirm };
}

it('counts regional companies as a level of their own, also after a reload', () => {
  const { fixture, select } = create([node('S01', '南部', [node('S01001', '一公司')])]);
  // The first company has a child company, which adds one to the level: 2 + 1 = 3, and 1 + 1 = 2
  // below.
  expect(select.level).toBe(3);
  fixture.componentRef.setInput('indexLevel', 1);
  fixture.detectChanges();
  expect(select.level).toBe(2);
});

it('names the regions by their way, and forgets those that the page has removed', () => {
  const garden = node('P1', '花园');
  const school = node('P2', '学校');
  const { select, confirm } = create([node('S01001', '一公司', [garden, school])]);
  select.onClickSection(0, select.regions[0][0]);
  select.toggle(school);
  select.toggle(garden);
  const first = confirm();
  expect(first).toEqual({ region: [school, garden], regionPath: ['一公司学校', '一公司花园'] });

  // The same `garden` object still carries the `fullName` that `toggle` wrote on it, so its path
  // survives without another tap.
  select.regionInit([garden]);
  expect(confirm().regionPath).toEqual(['一公司花园']);
  expect(first.region).toHaveLength(2);
});

it('drops children that arrive after a newer tap', () => {
  const answers = [new Subject<RegionNode[]>(), new Subject<RegionNode[]>()];
  let taps = 0;
  const { select } = create([node('C1', '一公司'), node('C2', '二公司')], () => answers[taps++]);
  select.onClickSection(0, select.regions[0][0]);
  select.onClickSection(0, select.regions[0][1]);
  // The second tap is answered first. The late answer to the first must not add or replace a
  // column.
  answers[1].next([node('P2', '学校')]);
  answers[0].next([node('P1', '花园')]);
  expect(select.regions[1].map(({ name }) => name)).toEqual(['学校']);
});
