/*
 * Pins down which floors count as built and how the shared zoom follows the tallest building, with
 * floors that carry only an order number and flags.
 */
import { expect, test } from 'vitest';
import type { Region } from '@app/api/v2/organisation/region.model';
import { towers } from './towers';

const floor = (orderNo: number, flags?: number) => ({ orderNo, flags }) as Region;
const storeys = (count: number, flags?: number) => Array.from({ length: count }, (_, index) => floor(index, flags));
const building = (children?: Region[], progres?: number) => ({ children, progres }) as Region;
const numbers = (floors: Region[]) => floors.map(({ orderNo }) => orderNo);

test.each([
  [2, [9, 2]],
  [7, [10, 9, 2]],
  [undefined, []],
  [-1, []],
])('%s floors are built from the bottom, public areas left out', (progres, built) => {
  // The floor flagged 1 drops out before the count, so a progress of 2 builds floors 2 and 9.
  const [tower] = towers([building([floor(10), floor(2), floor(1, 1), floor(9)], progres)]);
  expect(numbers(tower.children)).toEqual([10, 9, 2]);
  expect(numbers(tower.floors)).toEqual(built);
});

// Flagged floors still count for the scale: 30 + 34 makes 64, and 8 / 64 is 0.125.
test.each([
  [storeys(32), 0.3],
  [storeys(33), 8 / 33],
  [[...storeys(30), ...storeys(34, 1)], 0.125],
  [undefined, 0.3],
])('the tallest building sets the scale of all, case %#', (floors, zoom) => {
  expect(towers([building(storeys(10)), building(floors)]).map((tower) => tower.zoom)).toEqual([zoom, zoom]);
});
