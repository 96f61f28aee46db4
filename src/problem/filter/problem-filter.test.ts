/*
 * Checks the problem filter's plain functions on small hand-made problems. A table runs `matches`
 * with one change to a new filter per row; the later cases follow how `offerChoices` and
 * `countTabs` alter a filter over repeated calls. Time is fixed by passing `now`, so the bounds of
 * the spans can be tested to the second.
 */
import dayjs from 'dayjs';
import { expect, it } from 'vitest';
import type { ProblemResult } from '@app/api/v2/checks/problem.model';
import { countTabs, matches, newProblemFilter, offerChoices, offeredNames, type ProblemFilter } from './problem-filter';

const now = dayjs('2026-03-20T12:00:00');
/**
 * By default a problem passes a new filter once business 256 is on, so each row needs to name only
 * the fields it is about.
 */
const problem = (fields: Partial<ProblemResult>) =>
  ({ batchType: 256, roleType: 1, creationTime: '2026-03-19T08:00:00', ...fields }) as ProblemResult;
/**
 * `matches` looks at the first record alone to tell who raised the problem.
 */
const raisedBy = (creatorUserId: string) => [{ creatorUserId, values: '', remark: '' }];

type Change = (filter: ProblemFilter) => unknown;
/**
 * Switches on the one option with that `val` and the others off. The dates go only to an option
 * that already has a `tag`; for the rest `Object.assign` gets undefined and skips it.
 */
const only =
  (list: 'times' | 'zgTimes' | 'problemLevel' | 'roles', val: string | number, fromDate = '', toDate = ''): Change =>
  (filter) => {
    for (const option of filter[list])
      Object.assign(option, { isFilter: option.val === val }, option.tag && { tag: { fromDate, toDate } });
  };
const mine: Change = (filter) => (filter.me = 'me');

// The bounds are exclusive. A week before `now` is 2026-03-13T12:00:00, so that very moment is
// out, while one second past the month's bound is in. A last day of 03-10 puts the bound at the
// start of 03-11, so 23:59 is in and midnight is out.
it.each<[string, Change, Partial<ProblemResult>, boolean]>([
  ['mine: raised by me', mine, { rectifyRecords: raisedBy('7') }, true],
  ['mine: assigned to me', mine, { rectifyRecords: raisedBy('8'), liabilityId: '7' }, true],
  ['mine: neither', mine, { rectifyRecords: raisedBy('8'), liabilityId: '77' }, false],
  ['mine: no history', mine, {}, true],
  ['undivided', (filter) => (filter.me = 'none'), { rectifyStatus: 4 }, false],
  ['a level of the developer', only('roles', 8), { roleType: 128 }, true],
  ['5 is a code, not 1 and 4', only('roles', 5), { roleType: 4 }, false],
  ['on the bound of a week', only('times', 'lastWeek'), { creationTime: '2026-03-13T12:00:00' }, false],
  ['within a month', only('times', 'month'), { creationTime: '2026-02-20T12:00:01' }, true],
  [
    'late on the last day',
    only('times', 'self', '2026-03-01', '2026-03-10'),
    { creationTime: '2026-03-10T23:59:00' },
    true,
  ],
  [
    'after the last day',
    only('times', 'self', '2026-03-01', '2026-03-10'),
    { creationTime: '2026-03-11T00:00:00' },
    false,
  ],
  ['only a first day', only('times', 'self', '2026-03-01'), {}, true],
  ['no level is common', only('problemLevel', 'commonly'), {}, true],
  ['no level is not urgent', only('problemLevel', 'urgent'), {}, false],
  ['due soon', only('zgTimes', 'threeDay'), { rectificationTimeLimit: '2026-03-23T11:00:00' }, true],
  ['due today', only('zgTimes', 'oneDay'), { rectificationTimeLimit: '2026-03-20' }, true],
  ['overdue is not due', only('zgTimes', 'threeDay'), { rectificationTimeLimit: '2026-03-19T23:00:00' }, false],
  ['no deadline is not due', only('zgTimes', 'oneDay'), {}, false],
  ['the unnamed library restricts nothing', (filter) => (filter.library = ''), { libraryName: '砌体' }, true],
  ['no business', (filter) => (filter.batchType = 0), {}, false],
])('%s', (_, change, fields, isKept) => {
  // A new filter has no business switched on and would keep nothing, hence the 256.
  const filter = { ...newProblemFilter(), batchType: 256 };
  change(filter);
  // The user id is the number 7 while the records hold strings: both sides are compared as whole
  // strings, so "77" does not match.
  expect(matches(filter, problem(fields), 7, now)).toBe(isKept);
});

it('offers the names of the businesses that are on, each once', () => {
  const filter = newProblemFilter();
  const named = (batchType: number, libraryName?: string) => problem({ batchType, libraryName });
  offerChoices(filter, [named(1, '砌体'), named(128, '砌体'), named(128, '钢筋'), named(1)]);
  // 1 | 128 = 129. The problem without a library name adds the empty name, and "砌体" appears once
  // though both businesses have it.
  expect([filter.batchType, offeredNames(filter, 'library')]).toEqual([129, ['砌体', '', '钢筋']]);
  filter.batchType = 1;
  expect(offeredNames(filter, 'library')).toEqual(['砌体', '']);
});

it('drops the library and the unit that another building lacks', () => {
  const filter = newProblemFilter();
  const here = { libraryName: '砌体', accountabilityUnitName: '宏筑' };
  offerChoices(filter, [problem(here)]);
  Object.assign(filter, { library: '砌体', unit: '宏筑' });
  offerChoices(filter, [problem({ ...here, libraryName: '钢筋' })]);
  // Only the library is missing from the second list, so only it is reset.
  expect([filter.library, filter.unit]).toEqual([null, '宏筑']);
});

it('shows a business that a later download brings, and keeps off what the user has switched off', () => {
  const filter = newProblemFilter();
  offerChoices(filter, [problem({ batchType: 1 }), problem({ batchType: 256 })]);
  // The first call gave 1 | 256 = 257, and the user then switches 1 off. The second call adds only
  // 512, which was not offered before: 256 | 512 = 768.
  filter.batchType = 256;
  offerChoices(filter, [problem({ batchType: 1 }), problem({ batchType: 256 }), problem({ batchType: 512 })]);
  expect(filter.batchType).toBe(768);
});

it('picks the first tab that has problems, once', () => {
  const filter = newProblemFilter();
  countTabs(filter, [problem({ compareValue: 2 }), problem({ compareValue: 1 })]);
  // The second tab is the first with a count, and its status is 1. The last tab counts both
  // problems.
  expect([filter.status, filter.statuses.map(({ num }) => num)]).toEqual([1, [0, 1, 1, 0, 2]]);
  countTabs(filter, [problem({ compareValue: 4 })]);
  // `firstFilter` is off by now, so the tab stays although no problem is left in it.
  expect(filter.status).toBe(1);
});
