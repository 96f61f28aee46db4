/*
 * Checks how outlines become faces and how acceptance records become chart states. The helper
 * `mosaic` runs a single record through the whole chain, from a made-up outline over the floors to
 * the finished chart, so each case only varies the record. Expected strings list the cells floor
 * by floor, four faces to a floor.
 */
import type { Feature } from 'geojson';
import { expect, it } from 'vitest';
import type { FaceProgress } from '@app/api/v2/progress/progress.model';
import { outlineFaces } from '@app/map/site/outline-faces';
import { faceMosaic, mockFloors } from './face-mosaic';

const BUILDING = 'B'.repeat(25);
const FIRST = `${BUILDING}00001`;

/**
 * A ring repeats its first point at the end, so four corners take five points. `actives` puts
 * faces 2 and 3 on the street, whose bits are 4 and 8.
 */
const outline = (corners: number): Feature => ({
  type: 'Feature',
  properties: { actives: '2,3' },
  geometry: { type: 'Polygon', coordinates: [Array(corners + 1).fill([0, 0])] },
});

function mosaic(record: Omit<FaceProgress, 'libraryId'>, corners = 4) {
  const floors = mockFloors({ id: BUILDING, tags: '2' }, outlineFaces(outline(corners)));
  return faceMosaic(floors, [{ id: 'p', name: '抹灰' }], [{ libraryId: 'p', ...record }]);
}

it('numbers the faces from 1, and their bits from 2', () => {
  expect(outlineFaces(outline(4)).map(({ bit, isOnStreet }) => `${bit}${isOnStreet ? '街' : ''}`)).toEqual([
    '2',
    '4街',
    '8街',
    '16',
  ]);
});

it.each([
  [{ tags: '毛坯' }, 4],
  [{ tags: '6' }, 0],
])('has no floors for %j with %i faces', (building, corners) => {
  expect(mockFloors({ id: BUILDING, ...building }, outlineFaces(outline(corners)))).toEqual([]);
});

/** The states of two floors from the bottom, "!" after a failed one. */
it.each([
  [{ regionId: FIRST, roleType: 3, opinion: 6 }, '33000000'],
  [{ regionId: BUILDING, roleType: 2, opinion: 2 }, '10001000'],
  [{ regionId: FIRST, roleType: 2, opinion: 4, superResult: 4 }, '01000000'],
  [{ regionId: FIRST, roleType: 1, opinion: 4, superResult: '4' }, '02!000000'],
])('draws %j as %s', (record, states) => {
  const { cells } = mosaic(record).grid;
  // Opinion 6 is 2 + 4, the first two faces. A record of the building counts on both floors, hence
  // '1000' twice. A `superResult` of 4 fails a face only from role 1, as a number or as text.
  expect(cells.map(({ state, isFailed }) => state + (isFailed ? '!' : '')).join('')).toBe(states);
});

it('tells the 35th face from the third', () => {
  // Shifting would wrap at 32 bits: `1 << 35` is 8, the bit of face 3.
  const { cells } = mosaic({ regionId: FIRST, roleType: 2, opinion: 2 ** 35 }, 36).grid;
  expect(cells.filter(({ state }) => state).map(({ room }) => room.name)).toEqual(['面:35']);
});

it.each([
  [30, [3, 0, 0, 0]],
  [6, [0, 3, 3, 0]],
])('shows a record of the faces %i around the second face as %j', (opinion, states) => {
  const { grid, around } = mosaic({ regionId: FIRST, roleType: 3, opinion });
  // The floor comes first, then faces 1 to 3. Opinion 30 is 2 + 4 + 8 + 16, all four faces, and so
  // shows at the floor alone.
  expect(around(grid.cells[1])[1].map(({ z }) => z)).toEqual(states);
});
