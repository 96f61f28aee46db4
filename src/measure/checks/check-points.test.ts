/*
 * Checks the two helpers for points as plain functions, without a component: how a title is
 * shortened, which empty points survive typing, and how a typed point takes over a place.
 */
import type { TargetValuePoint } from '@app/api/v2/checks/batch.model';
import { displayTitle, setPointValue } from './check-points';

it.each([
  ['主体>主体>模板', '主体>模板'],
  ['主体>模板>主体', '主体>模板'],
  ['', ''],
])('the title of %j is %j', (name, title) => expect(displayTitle({ name })).toBe(title));

// In the second row nothing is asked for, so the limit is 0: typing at 2 gives 1, empty, 5, 4, and
// the empty one goes. In the third, index 0 returns before the trimming and the empty points stay.
it.each([
  // first values, points that the target asks for, index typed at, first values afterwards
  [['1', '', ''], 3, 1, ['1', '5', '']],
  [['1', '', '3', '4'], undefined, 2, ['1', '5', '4']],
  [['', '', '3', ''], undefined, 0, ['5', '', '3', '']],
  [['', '2', ''], undefined, 2, ['', '2', '5']],
])('typing into %j, %s wanted, at %d', (before, measurementsNumber, index, after) => {
  const points = before.map((text) => ({ values: [text] }) as TargetValuePoint);
  const value = { values: points };
  setPointValue(value, { measurementsNumber }, index, '5');
  expect(value.values.map(({ values }) => values[0])).toEqual(after);
});

it('places the point where the first placed point stands', () => {
  const place = { lat: '-12', lng: '30', drawingId: 'D', geomeryPointId: 'G', groupId: 'photos' };
  const points = [{ values: [''] }, { values: [''], ...place }] as TargetValuePoint[];
  setPointValue({ values: points }, {}, 0, '5');
  expect(points[0]).toEqual({ values: ['5'], ...place });
});
