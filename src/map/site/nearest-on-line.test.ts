import { nearestOnLine } from './nearest-on-line';

const street = [
  [114, 22],
  [114.01, 22],
  [114.01, 22.01],
];

it.each([
  ['beside a section', [114.004, 22.001], [114.004, 22]],
  ['beside the last section', [114.02, 22.006], [114.01, 22.006]],
  ['before the beginning', [113.9, 22.001], [114, 22]],
  ['behind the end', [114.011, 22.5], [114.01, 22.01]],
])('snaps a point %s', (_, point, nearest) => {
  const [longitude, latitude] = nearestOnLine(street, point);
  expect(longitude).toBeCloseTo(nearest[0], 9);
  expect(latitude).toBeCloseTo(nearest[1], 9);
});

it('measures in metres, not in degrees', () => {
  // At 60° north a degree of longitude is half as long: the slope is nearer to the east than to the south.
  const slope = [
    [10, 60],
    [11, 61],
  ];
  const [longitude, latitude] = nearestOnLine(slope, [11, 60]);
  expect(longitude).toBeCloseTo(10.2, 2);
  expect(latitude).toBeCloseTo(60.2, 2);
});
