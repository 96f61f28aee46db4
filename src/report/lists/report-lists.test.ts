/*
 * Runs the report pages without rendering them and checks what they ask of the API. One mock,
 * `ask`, stands behind almost all report calls, so the tests compare the arguments of its last
 * call, whichever page made it. `open` creates a page and starts it as Angular would; the tests
 * then call the methods that the screen would call. Pages answer synchronously through `of`, so no
 * test has to wait.
 */
import type { Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';
import { Api } from '@app/api/api';
import type { BatchTab } from '@app/api/v2/checks/batch.model';
import { AppConfig } from '@app/core/app-config';
import { Dialogs } from '@app/core/dialogs';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import MeasureReportDetailPage from '../details/measure-report-detail.page';
import CheckSummaryReportPage from '../panel-lists/check-summary-report.page';
import ExcellentReportPage from '../panel-lists/excellent-report.page';
import ProblemReportPage from '../problem-counts/problem-report.page';
import ReportTablePage from './report-table.page';
import ReprotPage from './reprot.page';
import RoutingInspectionReportPage from './routing-inspection-report.page';

const ask = vi.fn();
const nav = { close: vi.fn(), modal: vi.fn() };
const batchs = { procedureAcceptanceBatch: vi.fn(() => of<BatchTab[]>([])), measureReport: ask };
/** What was sent last after the enterprise. */
const asked = () => ask.mock.lastCall!.slice(1);
/**
 * Nests the ids as a selection path, one level for each, with an empty level at the end: the
 * request must find the deepest chosen id before that.
 */
const path = (...ids: string[]) => [...ids.map((id) => [{ id, name: id }]), []];

/**
 * The parameters are set before `ngOnInit`, because that sends the first request and must already
 * see them. The constructor runs in an injection context for the sake of the fields that call
 * `inject`.
 */
function open<Page extends { ngOnInit(): void }>(kind: Type<Page>, params: Partial<Page> = {}): Page {
  const page = Object.assign(
    TestBed.runInInjectionContext(() => new kind()),
    params,
  );
  page.ngOnInit();
  return page;
}

// Only `Date` is faked, at 20 May 2024 (months count from 0), so expected dates are fixed while
// real timers go on. Clearing the mocks forgets their calls; the default answer of `ask` is set
// again for each test, since one of them replaces it for good.
beforeEach(() => {
  vi.useFakeTimers({ now: new Date(2024, 4, 20, 15), toFake: ['Date'] });
  vi.clearAllMocks();
  ask.mockImplementation(() => of({ items: [{}], totalNum: 250 }));
  Velmor.config = new AppConfig();
  const reports = {
    coreBatchsReoprt: ask,
    checkSummaryLibrarys: ask,
    excellentPractice: ask,
    queryRoutineExamination: ask,
    problemOffStatistics: ask,
  };
  TestBed.configureTestingModule({
    providers: [
      { provide: Api, useValue: { reports, batchs } },
      { provide: Navigator, useValue: nav },
      { provide: Dialogs, useValue: {} },
    ],
  });
});
afterEach(() => vi.useRealTimers());

it('keeps the page for other dates, and takes each answer of the filter as a whole', () => {
  const page = open(ReprotPage);
  // Business 1, no place, no item, the first 100 rows, the last 7 days, and `oneself` 1 at the
  // end, which this page sends while no filter is in force.
  const first = [1, '', '', 0, 100, '2024-05-13', '2024-05-20', null, null, 1];
  expect(asked()).toEqual(first);
  page.report.turnTo(2);
  page.dates.selectTime(3);
  page.datesChanged();
  // Pages count from 0, so page 2 skips 200 rows, and choosing other dates does not go back to the
  // first. Code 3 is the range of 90 days, from 20 February.
  expect(asked().slice(3, 6)).toEqual([200, 100, '2024-02-20']);

  const member = [[{ id: 'm', accountNumber: '1002' }]];
  page.filter({ region: path('company', 'project'), member, filterDate: {} });
  // The filter starts again at row 0, and its empty `filterDate` removes both dates. `oneself` is
  // now null, because the answer replaces the page's default instead of adding to it.
  expect(asked()).toEqual([1, 'project', '', 0, 100, undefined, undefined, '1002', null, null]);
  page.filter({ targets: path('concrete'), oneself: 1 });
  // The place and the member of the previous filter are gone, since this answer does not name
  // them.
  expect(asked().slice(1, 3)).toEqual(['', 'concrete']);
  expect(asked().slice(7)).toEqual([null, null, 1]);
  page.clear();
  expect(asked()).toEqual(first);
});

const person = [[{ id: 'm', accountNumber: '1002' }]];
const chip = (id: string) => [{ id, name: id }];

it.each<[Type<any>, object]>([
  [ReprotPage, { region: path('project'), targets: path('concrete'), member: person, oneself: 0 }],
  [ReportTablePage, { region: path('project'), member: person }],
  [ProblemReportPage, { region: path('project'), targets: path('concrete'), batchType: 2 }],
  [RoutingInspectionReportPage, { region: chip('project'), targets: chip('concrete'), member: person, roleType: 2 }],
])('asks the same again when the user only looks into the filter of %o', (kind, filter) => {
  // Stands for a user who confirms the modal unchanged: it answers with just what it was opened
  // with. Anything a page fails to pass in would be missing from the next request.
  nav.modal.mockImplementation((_, { batchType, filterData }) => of({ batchType, ...filterData }));
  const page = open(kind);
  page.filter(filter);
  page.dates.set({ startDate: '2024-01-02' });
  // Not all of these pages have `datesChanged` or a `list`, hence the optional calls.
  page.datesChanged?.();
  page.list?.load();
  const before = asked();
  // Makes sure that filter and date did reach the request; otherwise two equally empty requests
  // would pass the comparison below.
  expect(before).toEqual(expect.arrayContaining(['project', '2024-01-02']));
  page.presentPopover();
  expect(asked()).toEqual(before);
});

// The first answer has only a supervision rate of 0, the second only a contractor rate. The
// supervision stays on the second page, and the contractor comes before it. The first two columns,
// place and item, are cut off.
it('shows a party as soon as any answer has a rate of it, be it 0', () => {
  ask.mockReturnValueOnce(of({ items: [{ superLastResultPercent: 0 }], totalNum: 250 }));
  const page = open(ReportTablePage);
  const parties = () => page.columns.slice(2).map(({ title }) => title);
  expect(parties()).toEqual(['监理单位']);
  ask.mockReturnValueOnce(of({ items: [{ mainFirstResultPercent: 0.9 }], totalNum: 250 }));
  page.report.turnTo(1);
  expect(parties()).toEqual(['施工单位', '监理单位']);
});

it('turns the pages of a summary with the dates of the rows on screen', () => {
  const page = open(CheckSummaryReportPage, { item: { regionId: 'floor', libraryId: 'rebar', notime: true } });
  // With `notime` the page begins without dates. Once a range is chosen, the next page must carry
  // it along.
  expect(asked()).toEqual(['floor', 'rebar', undefined, undefined, 0, 100]);
  page.dates.selectTime(0);
  page.datesChanged();
  page.report.turnTo(1);
  expect(asked()).toEqual(['floor', 'rebar', '2000-01-01', '2024-05-20', 100, 100]);
});

it('asks nothing for an empty panel, unless that ends a filter', () => {
  const page = open(ExcellentReportPage);
  page.filter({ types: null });
  // The one call is that of opening the page; the empty filter has added none.
  expect(ask).toHaveBeenCalledTimes(1);
  page.filter({ types: 3 });
  expect(asked()[0]).toBe(3);
  page.filter({ types: null });
  expect([asked()[0], page.isClear]).toEqual([undefined, false]);
});

it("lists only the supervision's targets, each batch of a place, and closes where there is none", () => {
  const items = { batchType: 1, regionId: 'room', libraryId: 'concrete' };
  // Holds for all later calls in this test, so each opened page gets one row of each role.
  ask.mockReturnValue(of({ resultItems: [{ roleType: 2 }, { roleType: 1 }] }));
  expect(open(MeasureReportDetailPage, { items: { ...items, id: 'batch' } }).rows.value).toEqual([{ roleType: 1 }]);
  expect(nav.close).not.toHaveBeenCalled();
  // Without an `id` the page looks up the batches of the place. The default mock finds none, so it
  // closes.
  open(MeasureReportDetailPage, { items });
  expect(nav.close).toHaveBeenCalled();

  const batches = ['first', 'second'].map((batchid) => ({ batchid, name: '' }));
  batchs.procedureAcceptanceBatch.mockReturnValueOnce(of(batches));
  const page = open(MeasureReportDetailPage, { items });
  expect([page.batches, asked()[0]]).toEqual([batches, 'first']);
  page.changeBatch(batches[1]);
  expect(asked()[0]).toBe('second');
});
