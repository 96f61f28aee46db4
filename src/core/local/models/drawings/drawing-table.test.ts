/*
 * Checks which drawing a floor gets from `DrawingTable.query`. Each case lists drawings as pairs
 * of place and type, with a wrong one first, so that the order of the rules decides and not that
 * of the list.
 */
import type { RegionDrawing } from '@app/api/v2/files/region-drawing.model';
import { DrawingTable } from './drawing-table';

const [stage, building, floor] = ['STUVK010010000100001', '00001', '00002'];
/**
 * The id tells where a drawing lies by the length of its region id: 20 for the stage, 25 for the
 * building, 30 for a floor.
 */
const at = (regionId: string, drawingTypeId: string): RegionDrawing => ({
  name: '',
  drawingId: `${regionId.length}-${drawingTypeId}`,
  drawingTypeId,
  regionId,
  polygon: null,
});

it.each([
  [
    'its own of the type',
    'plan',
    [
      ['', 'pipes'],
      [floor, 'layout'],
      [floor, 'plan'],
    ],
    '30-plan',
  ],
  [
    'its own layout',
    'plan',
    [
      [floor, 'pipes'],
      [floor, 'layout'],
    ],
    '30-layout',
  ],
  [
    'any of its own',
    'plan',
    [
      ['', 'plan'],
      [floor, 'pipes'],
    ],
    '30-pipes',
  ],
  [
    'its own without a type',
    undefined,
    [
      ['', 'plan'],
      [floor, 'pipes'],
    ],
    '30-pipes',
  ],
  [
    "the building's of the type",
    'plan',
    [
      ['', 'pipes'],
      ['', 'plan'],
    ],
    '25-plan',
  ],
  [
    "any of the building's",
    'plan',
    [
      ['stage', 'plan'],
      ['', 'pipes'],
    ],
    '25-pipes',
  ],
  [
    "the stage's of the type",
    'plan',
    [
      ['stage', 'pipes'],
      ['stage', 'plan'],
    ],
    '20-plan',
  ],
  ['nothing of its neighbours', 'plan', [['00003', 'plan']], undefined],
])('shows for a floor %s', (_, type, drawings, expected) => {
  // An empty place adds nothing to the building's id and so means the building; `00003` makes a
  // neighbouring floor.
  const all = drawings.map(([place, drawingType]) =>
    at(place === 'stage' ? stage : stage + building + place, drawingType),
  );
  const region = { id: stage + building + floor };
  expect(DrawingTable.query(all, region, type ? { drawingTypesId: type } : undefined)?.drawingId).toBe(expected);
  // A given id wins over every list, even one without a match.
  expect(DrawingTable.query(all, region, null, 'given')).toMatchObject({ drawingId: 'given', regionId: '' });
});
