/*
 * Runs PagedReport against servers held in memory. Those of `reportOf` answer synchronously, so a
 * test can check the state right after each call; the last test uses Subjects to choose the order
 * of the answers.
 */
import { Subject, of, throwError } from 'rxjs';
import { VelmorEvent } from '@app/core/velmor-event';
import { PagedReport, type ReportAnswer } from './paged-report';

new VelmorEvent();
const owner = { onDestroy: () => () => undefined };

/** A server whose rows are their own numbers. */
function reportOf(total: number) {
  // Read anew at each request, so a test can change the total or cut the server off between calls.
  const server = { total, isDown: false, skips: [] as number[] };
  const report = new PagedReport<number>(
    (skip, limit) => {
      server.skips.push(skip);
      const items = Array.from({ length: server.total }, (_, row) => row).slice(skip, skip + limit);
      return server.isDown ? throwError(() => ({ status: 0 })) : of({ items, totalNum: server.total });
    },
    100,
    owner,
  );
  report.load();
  return { server, report };
}

// At 100 rows a page, 100 rows fill exactly one page and 101 need a second, which starts at row
// 100.
it.each([
  [0, [0]],
  [100, [0]],
  [101, [0, 100]],
])('asks for no page beyond either end of %i rows', (total, skips) => {
  const { server, report } = reportOf(total);
  report.turnTo(-1);
  for (let taps = 0; taps < 3; taps++) report.turnTo(report.page + 1);
  expect(server.skips).toEqual(skips);
});

// Page 3 of 150 rows skips 300 and comes back empty, so the report asks again for the last page,
// 1, whose first row is 100.
it.each([
  { keepsPage: false, total: 450, page: 0, first: 0 },
  { keepsPage: true, total: 450, page: 3, first: 300 },
  { keepsPage: true, total: 150, page: 1, first: 100 },
  { keepsPage: true, total: 0, page: 0, first: undefined },
])('goes from the fourth page to page $page of a new range with $total rows', ({ keepsPage, total, page, first }) => {
  const { server, report } = reportOf(500);
  report.turnTo(3);
  server.total = total;
  report.load({ keepsPage });
  expect([report.page, report.value[0]]).toEqual([page, first]);
});

it('keeps rows and number together when a page fails, and tries that page again', () => {
  const { server, report } = reportOf(300);
  server.isDown = true;
  report.turnTo(2);
  // The number falls back to the page still shown, while the failed one is remembered for `retry`.
  expect([report.isFailed, report.page, report.value[0]]).toEqual([true, 0, 0]);
  server.isDown = false;
  report.retry();
  expect([report.page, report.value[0]]).toEqual([2, 200]);
});

it('counts quick taps on from the page on its way, and drops its late rows', () => {
  const answers: Subject<ReportAnswer<string>>[] = [];
  const report = new PagedReport((skip) => (answers[skip / 20] = new Subject()), 20, owner);
  report.load();
  // Needed first: until a total is known there are no pages, and `turnTo` does nothing.
  answers[0].next({ items: ['first'], total: 60 });
  report.turnTo(report.page + 1);
  report.turnTo(report.page + 1);
  answers[2].next({ items: ['third'], total: 60 });
  // Answers a request that the second tap has replaced.
  answers[1].next({ items: ['second'], total: 60 });
  expect([report.page, report.value]).toEqual([2, ['third']]);
});
