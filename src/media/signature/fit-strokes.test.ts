import type { PointGroup } from 'signature_pad';
import { fitStrokes } from './fit-strokes';

const stroke = (...points: [x: number, y: number][]) => ({ points: points.map(([x, y]) => ({ x, y })) }) as PointGroup;

it('keeps a signature whole, and no smaller than it must be, however often the phone is turned', () => {
  let strokes = [stroke([0, 0], [380, 600]), stroke([190, 300])];
  for (const [width, height] of [
    [800, 300],
    [390, 800],
    [800, 300],
  ])
    strokes = fitStrokes(strokes, width, height);
  expect(strokes).toEqual([stroke([0, 0], [190, 300]), stroke([95, 150])]);
});
