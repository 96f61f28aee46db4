/*
 * Checks that a batch's name leads back to the faces chosen for it, and that these add up to the
 * right bits.
 */
import type { Feature, Polygon } from 'geojson';
import { chosenParts, faceBits, facesOf, namedParts } from './building-faces';

const outline = (corners: number) =>
  ({
    properties: { actives: '2' },
    geometry: { type: 'Polygon', coordinates: [Array.from({ length: corners + 1 }, () => [0, 0])] },
  }) as unknown as Feature<Polygon>;

// A face adds 2 to the power of its number: 1 and 3 give 2 + 8 = 10, and all four give 30.
it.each([
  // faces, the batch's name, the parts that it reopens with, their bits
  [4, '1,3-501,502', '1,3', 10],
  [4, '2(临街),3-501', '2(临街),3', 12],
  [4, '整层(临街)-501', '整层(临街)', 30],
  [4, '1栋5层', '整层(临街)', 30],
  [4, '5层', '', 0],
  [12, '12-501', '12', 4096],
  [40, '1,32-501', '1,32', 2 ** 32 + 2],
])('of %d faces, the batch %j has %j', (corners, name, names, bits) => {
  const parts = chosenParts(facesOf(outline(corners), namedParts(name, '5层')));
  expect([parts.map((part) => part.name).join(), faceBits(parts)]).toEqual([names, bits]);
});
