/*
 * Runs the filter pages as plain classes, without rendering their templates, and checks what they
 * pass to the close method of a mocked Navigator. The helper open builds a page, assigns its
 * parameters and initialises it. The mock is shared by the tests and cleared before each, so
 * answer reads the last close of the current test.
 */
import type { Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';
import { AppConfig } from '@app/core/app-config';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { VelmorEvent } from '@app/core/velmor-event';
import ClosedStateFilterPage from './closed-state-filter.page';
import FilterPage, { type DisplaySelection } from './filter.page';
import ProblemFilterPage from './problem-filter.page';
import ReportDaysFilterPage from './report-days-filter.page';
import ReportStatusFilterPage from './report-status-filter.page';
import ReportTimeFilterPage from './report-time-filter.page';

new VelmorEvent();
const project = { id: 'p', name: '滨江花园' };
/**
 * The modal answers synchronously with one region, so a test can go on without waiting.
 */
const nav = { close: vi.fn(), modal: () => of({ region: [[project]] }) };
/**
 * Undefined as long as no page has closed, which the test of the scores relies on.
 */
const answer = () => nav.close.mock.lastCall?.[0];

function open<Page extends { ngOnInit(): void }>(kind: Type<Page>, params: Partial<Page> = {}): Page {
  // The pages call inject while they are built, which throws outside an injection context. The
  // parameters must be there before ngOnInit, which reads them.
  const page = Object.assign(
    TestBed.runInInjectionContext(() => new kind()),
    params,
  );
  page.ngOnInit();
  return page;
}

beforeEach(() => {
  nav.close.mockClear();
  TestBed.configureTestingModule({ providers: [{ provide: Navigator, useValue: nav }] });
});

// 重置 cuts the tie to the record, so the first answer is a new object without the region picked
// before. Without it the answer is the record itself, now with the region in it.
it("changes the opener's record with 确定 only, and never after 重置", () => {
  const filterData = { oneself: 1, targets: [[project]], filterDate: { startDate: '2024-01-01' } };
  const before = structuredClone(filterData);
  const page = open(ReportDaysFilterPage, { filterData });
  page.goTo(1, 'SortSelectComponent');
  page.cancel();
  page.sure();
  expect(answer()).toEqual({ filterDate: { startDate: null, endDate: null } });
  expect(filterData).toEqual(before);

  const again = open(ReportDaysFilterPage, { filterData });
  again.goTo(1, 'SortSelectComponent');
  again.sure();
  expect(answer()).toBe(filterData);
  expect(filterData).toEqual({ ...before, region: [[project]] });
});

// Batch type 3 has the bits of types 1 and 2 but not the 4 within 6, so 1 + 2 = 3 is answered.
// Neither 8 nor a missing type covers one, and the sum 0 becomes null.
it.each([
  [3, 3],
  [8, null],
  [undefined, null],
])('answers the problem types within %s as %s', (batchType, ticked) => {
  Velmor.config = new AppConfig();
  Velmor.config.set({ All_PROBLEMS_TYPE_MAPPING: [1, 2, 6].map((value) => ({ value, name: '' })) });
  open(ProblemFilterPage, { batchType }).sure();
  expect(answer().batchType).toBe(ticked);
});

const lastFilter = { fd: '2024-01-01', td: '2024-01-31', dateType: 2, ysjg: '1', xm: [project] };

// Each case confirms twice and expects a single event, as a pushed filter answers once. toEqual
// takes an undefined td for an absent one.
it.each<[string, (page: ClosedStateFilterPage) => void, object]>([
  ['nothing', () => undefined, { ...lastFilter, oneself: 1 }],
  ['重置', (page) => page.reset(), { xm: [], dateType: 1 }],
  ['a cleared date', (page) => (page.dates.toDate = undefined), { ...lastFilter, td: undefined, oneself: 1 }],
])('answers the closed-state filter once after %s', (_, act, result) => {
  const heard = vi.fn();
  const stop = Velmor.events.on('filterData', heard);
  const page = open(ClosedStateFilterPage, { selecteds: lastFilter });
  act(page);
  page.confirm();
  page.confirm();
  stop?.();
  expect(answer()).toEqual(result);
  expect(heard.mock.calls.map(([payload]) => payload)).toEqual([result]);
});

// Passing on the same project keeps its unit; an empty list of projects must leave none.
it.each([
  [[project], 1],
  [[], 0],
])('keeps the units only with their projects: %j', (projects, units) => {
  const page = open(ReportTimeFilterPage, { selecteds: { xm: [project], dw: [{ id: 'u', name: '宏筑建筑' }] } });
  page.xmFilter(projects);
  page.confirm();
  expect(answer().dw).toHaveLength(units);
});

// A refused range leaves the page open, so there is no answer. One end may be open and 0 and 100
// are taken, but 101 or a lower score above the upper is not.
it.each([
  [80, null, true],
  [0, 100, true],
  [80, 60, false],
  [null, 101, false],
])('takes the scores from %s to %s: %s', (lower, upper, isTaken) => {
  open(ReportStatusFilterPage, { selecteds: { structure: { lower, upper } } }).confirm();
  expect(!!answer()).toBe(isTaken);
});

// The opener ticks code 2. With bursts apart that is 不合格 alone; otherwise the joined row holds 2 |
// 4, and both codes are answered.
it.each([
  [true, ['合格', '不合格', '爆点', '已修复'], [2]],
  [false, ['合格', '不合格', '已修复'], [2, 4]],
])(
  'offers the results of the legend (bursts apart: %s), and answers every code of the ticked ones',
  (tellsBursts, names, codes) => {
    const filterData: DisplaySelection = [{ type: 'state', val: [{ status: 2 }] }];
    const page = open(FilterPage, { tellsBursts, filterData });
    expect(page.state.map(({ name }) => name)).toEqual(names);
    page.selParam();
    expect((answer() as DisplaySelection)[1].val).toMatchObject(codes.map((status) => ({ status })));
  },
);
