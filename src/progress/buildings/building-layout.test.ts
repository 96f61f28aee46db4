/*
 * Checks how placeBuildings shares a page of 375 × 623 among few and many buildings.
 */
import { expect, it } from 'vitest';
import { placeBuildings } from './building-layout';

/** Its top floor is left out of the stack, but counts for the scale. */
const building = (floors: number) => ({
  regionId: '',
  regionName: '1#楼',
  childs: ['-1层', ...Array.from({ length: floors }, (_, index) => `${index + 1}层`)].map((regionName, index) => ({
    regionId: '',
    regionName,
    flags: Number(index === floors),
  })),
});

// With 300 buildings the smallest cell decides: 375 / 88 allows 4 columns of 93.75, and rows stop
// shrinking at 110.
it.each([
  [4, 187.5, 207.67, 0.2243],
  [1, 375, 311.5, 0.372],
  [300, 93.75, 110, 0.0853],
])('gives each of %i buildings of 30 floors a cell of %f × %f', (count, width, height, zoom) => {
  const [first] = placeBuildings(Array(count).fill(building(30)), 375, 623);
  expect(first).toMatchObject({ width, height: expect.closeTo(height, 2), zoom: expect.closeTo(zoom, 4) });
  expect(first.children).toHaveLength(29);
});
