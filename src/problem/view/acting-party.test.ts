/*
 * Runs isRectifier through a table in which each row gives a title, the user's role type, the
 * problem, the expected answer and, where it matters, the tenant. The user's enterprise is 'A'
 * throughout.
 */
import { expect, it } from 'vitest';
import type { ProblemResult } from '@app/api/v2/checks/problem.model';
import { isRectifier } from './acting-party';

/**
 * The unit ids are one text, 'B,A', in which 'A' is found.
 */
const own = { roleType: 2, accountabilityUnitId: 'B,A', rectifyStatus: 4 };
/**
 * Spread after own, this replaces rectifyStatus 4 with 16 and adds the record whose enterprise
 * tells who answered.
 */
const answeredBy = (enterpriseId: string) => ({
  rectifyStatus: 16,
  rectifyRecords: [{ enterpriseId, values: '', remark: '' }],
});

it.each<[string, number, Partial<ProblemResult>, boolean, string?]>([
  ['a supervisor', 1, own, false],
  ['a developer', 32, own, false],
  ['a supervisor on a finished home', 1, { batchType: 262144 }, false],
  ['the same in the tenant that lets him', 1, { batchType: 262144 }, true, 'marrowgate'],
  ['a contractor on what supervision raised', 2, { ...own, ...answeredBy('C'), roleType: 1 }, true],
  ['a subcontractor', 5, { ...own, accountabilityUnitId: 'B', branchAccountabilityUnitId: 'A' }, true],
  ['a contractor on his own problem', 2, own, true],
  ['who has handed it down', 2, { ...own, branchAccountabilityUnitId: 'C' }, false],
  ['which another has answered', 2, { ...own, ...answeredBy('C') }, false],
  ['which he has answered', 2, { ...own, ...answeredBy('A') }, true],
])('%s', (_, roleType, problem, rectifies, identity) => {
  expect(isRectifier(problem as ProblemResult, { roleType, enterpriseId: 'A', identity })).toBe(rectifies);
});
