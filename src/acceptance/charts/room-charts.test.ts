/*
 * Runs the chart builders over one floor with four rooms and compares the cell states as short
 * strings. The cases pin down which record speaks for a room, the floor's or its own, and how each
 * rule turns that record into 0, 1 or 2.
 */
import { expect, test } from 'vitest';
import type { LibraryCategory } from '@app/api/v2/checks/library.model';
import type { RoomChart } from './chart-tab.model';
import { byCheckState, byPassRate, chartedProcedures, homesChart, measureChart } from './room-charts';

const FLOOR = 'F'.repeat(30);
const rooms = [0, 1, 2, 3].map((number) => `${FLOOR}0000${number}`);
/**
 * The fourth room carries flag 1: the measured charts leave it out, so they expect three states,
 * while the homes chart shows it with a star.
 */
const floors = [{ id: FLOOR, children: rooms.map((id, number) => ({ id, flags: number === 3 ? 1 : 0 })) }];
const library = { id: 'L', name: '混凝土' };
const states = ({ grid }: RoomChart) => grid.cells.map(({ state, isStarred }) => state + (isStarred ? '*' : ''));
const row = (RegionId: string, passPercent: number, checkState?: number) => ({
  LibraryId: 'L',
  RegionId,
  passPercent,
  checkState,
});
/**
 * The rates sit at the edges: 80 gives 1 and 79.5 gives 2, while 0 gives 0 by pass rate but 2 with
 * scores.
 */
const own = [row(rooms[0], 80, 1), row(rooms[1], 79.5, 1), row(rooms[2], 0, 1)];

test.each([
  ['by pass rate', byPassRate, own, '1 2 0'],
  ['by pass rate, the floor first', byPassRate, [row(FLOOR, 50), ...own], '2 2 2'],
  ['with scores', byCheckState(true), own, '1 2 2'],
  ['without scores', byCheckState(false), own, '1 1 1'],
  ['an unchecked floor gives way', byCheckState(true), [row(FLOOR, 90, 0), own[1]], '0 2 0'],
  ['a floor that does not say stays', byCheckState(true), [row(FLOOR, 90), own[1]], '0 0 0'],
])('measured rooms: %s', (_, rule, records, expected) => {
  expect(states(measureChart(floors, [library], records, rule)).join(' ')).toBe(expected);
});

test('inspected homes show the public areas too, and take no taps', () => {
  const records = [8, 16, 2].map((status, number) => ({ regionId: rooms[number], status }));
  const chart = homesChart(floors, { id: 'b', name: '1#楼' }, records);
  expect([states(chart), chart.ownState]).toEqual([['1', '0', '2', '0*'], undefined]);
});

// Bit 2 of the options must be set, so 3 passes and 1 does not; 8 | 64 fails for the one bit
// outside the indoor scopes.
test.each([
  [2, 28, true],
  [3, 8, true],
  [1, 8, false],
  [2, 0, false],
  [2, undefined, false],
  [2, 8 | 64, false],
])('a library with options %s and scope %s is charted: %s', (options, scope, expected) => {
  const categories = [{ children: [{ libraries: [{ options, scope }] }] }] as LibraryCategory[];
  expect(chartedProcedures(categories).length > 0).toBe(expected);
});
