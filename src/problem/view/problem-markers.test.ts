/*
 * Checks the grouping of problems into markers, rows and choices on a small set of records, then
 * the text shown for a description. The set is built anew for each call, as rowsOf writes `dv`
 * into the records it is given.
 */
import { expect, it } from 'vitest';
import type { ProblemResult } from '@app/api/v2/checks/problem.model';
import { shownDescription } from '@app/core/problems/problem-names';
import { choicesOf, inMarkerOrder, markersOf, problemsAt, rowsOf } from './problem-markers';

const problem = (id: string, fields: Partial<ProblemResult>) =>
  ({
    id,
    batchType: 256,
    targetId: 't',
    compareValue: 1,
    rectifyRecords: [{ values: id }],
    ...fields,
  }) as ProblemResult;
/**
 * All of these lie at point p, so only target and state can part them into rows.
 */
const measured = (id: string, targetId: string, compareValue = 1) =>
  problem(id, { batchType: 1, geomeryPointId: 'p', lat: '-9', lng: '0', targetId, compareValue });
const ids = (rows: { id: string }[]) => rows.map(({ id }) => id);

/**
 * Given out of order on purpose. The origin has a point id as well, but its batch type keeps it a
 * marker of its own.
 */
const all = () =>
  inMarkerOrder([
    problem('nowhere', { lat: '', lng: '' }),
    problem('origin', { lat: 0, lng: 0, geomeryPointId: 'p' }),
    problem('lower', { lat: '-100', lng: 5 }),
    measured('7', 'flat'),
    measured('8', 'flat'),
    measured('9', 'plumb'),
    measured('12', 'flat', 4),
  ]);

// Under tab 1 the targets give 7/8 and 9. Tab 0 also takes in 12, whose state 4 sorts before 1,
// hence 12/7/8.
it('lists a target at a measuring point once, with the values under the tab', () => {
  expect(rowsOf(all(), 1).map(({ id, dv }) => dv ?? id)).toEqual(['7/8', '9', 'lower', 'origin', 'nowhere']);
  expect(rowsOf(all(), 0)[0].dv).toBe('12/7/8');
});

// Markers come in the reverse of the list's order. Under tab 0 the point takes the state of 12,
// its first problem, and counts only that one.
it('draws a measuring point once, and no problem without a place', () => {
  const markers = markersOf(all(), 1);
  expect(markers.map(({ id, tag }) => [id, tag.count])).toEqual([
    ['origin', 1],
    ['lower', 1],
    ['p', 3],
  ]);
  expect(ids(problemsAt(markers[2], all()))).toEqual(['7', '9']);
  expect(markersOf(all(), 0)[2].tag).toMatchObject({ status: 4, count: 1 });
});

// A trait is added only where a namesake differs in it, so the single 垂直度 stays bare.
it('tells choices of one name apart', () => {
  const choice = (targetName: string, roleType: number, rectifyStatus: number) =>
    problem(targetName, { targetName, roleType, rectifyStatus });
  const choices = [choice('垂直度', 1, 16), choice('平整度', 2, 16), choice('平整度', 1, 16), choice('平整度', 1, 32)];
  expect(choicesOf(choices).map(({ text }) => text)).toEqual([
    '垂直度',
    '平整度（施工单位）',
    '平整度（监理单位）',
    '平整度（监理单位，无法整改）',
  ]);
});

// The second call would differ if the first had changed the record.
it('shows a description without its key, and leaves the record alone', () => {
  const record = problem('a', { description: '12-厨房-墙面' });
  expect([shownDescription(record), shownDescription(record), record.description]).toEqual([
    '厨房-墙面',
    '厨房-墙面',
    '12-厨房-墙面',
  ]);
});
