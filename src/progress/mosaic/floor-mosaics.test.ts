/*
 * Checks how batches and measurements become cell states, on a small building with two rooms on
 * each of the floors 0 and 1 and none on floor 2. `picture` turns a grid into text, so that an
 * expectation reads as rows of states.
 */
import { expect, test } from 'vitest';
import type { MosaicGrid } from '@app/widgets/chart/mosaic-grid';
import { everyBatch, firstBatch, measureMosaic, processMosaic, type BatchResult } from './floor-mosaics';

const BUILDING = 'B'.repeat(25);
/**
 * Adds five digits for each level: `place(1)` has 30 characters and `place(1, 0)` has 35, and each
 * begins with the id of what it lies in.
 */
const place = (...numbers: number[]) => BUILDING + numbers.map((number) => String(number).padStart(5, '0')).join('');
const floors = [2, 2, 0].map((rooms, level) => ({
  id: place(level),
  name: `${level}层`,
  children: Array.from({ length: rooms }, (_, room) => ({ id: place(level, room), name: `${level}0${room}` })),
}));
const process = { id: 'p', name: '卫生间防水涂膜' };

/** A row for each floor, the lowest first; "!" is the red dot. */
const picture = ({ rows, cells }: MosaicGrid<unknown>) =>
  rows.map((_, y) => cells.flatMap((cell) => (cell.y === y ? cell.state + (cell.isFailed ? '!' : '') : [])).join(' '));

const results: BatchResult[] = [
  { libraryId: 'other', regionId: BUILDING, mainResult: '1', superResult: '4' },
  { libraryId: 'p', regionId: place(0, 0), mainResult: '1' },
  { libraryId: 'p', regionId: place(0, 0), superResult: '4' },
  { libraryId: 'p', regionId: place(1), superResult: 1 },
  { libraryId: 'p', regionId: place(2), mainResult: '1', superResult: '' },
];

// Room 000 has two batches: together they give 3 and the red dot, the first alone gives 1. Floor 2
// has no rooms and gets a cell just where the rule has `standIn`.
test.each([
  [everyBatch, ['3! 0', '2 2', '1'], '间防水涂膜'],
  [firstBatch, ['1 0', '2 2', ''], '卫生间防水'],
])('the editions read the same batches in their own ways, case %#', (rule, expected, label) => {
  const { grid } = processMosaic(floors, [process], results, rule);
  expect(picture(grid)).toEqual(expected);
  expect(grid.columns).toEqual(['', label, '']);
});

test('around a tapped room only the places with batches of their own have a state', () => {
  const { grid, around } = processMosaic(floors, [process], results, everyBatch);
  const lines = around(grid.cells.find(({ x, y }) => x === 1 && y === 1)!);
  expect(lines.map((line) => line.map(({ name, z }) => `${name ?? ''}:${z ?? ''}`))).toEqual([
    ['2层:1', ':', ':', ':'],
    ['1层:2', ':', '100:', '101:'],
    ['0层:', ':', '000:3', '001:'],
  ]);
});

test('a floor’s measurement stands for its rooms unless its pass rate is 0', () => {
  const row = (RegionId: string, passPercent: number, checkState?: number) => ({
    LibraryId: 'p',
    RegionId,
    passPercent,
    checkState,
  });
  const records = [
    row(place(0), 0, 1),
    row(place(0, 0), 80, 1),
    row(place(0, 1), 100),
    row(place(1), 79.9, 1),
    row(place(2), 0, 1),
  ];
  // Floor 0's rate of 0 is passed over, so room 000 shows its own 80 as 1, and room 001, without a
  // `checkState`, shows 0. Floor 1's 79.9 gives both rooms 2.
  expect(picture(measureMosaic(floors, [process], records))).toEqual(['1 0', '2 2', '2']);
});
