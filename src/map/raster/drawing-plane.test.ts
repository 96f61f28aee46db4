import { drawingBounds } from './drawing-plane';

it.each([
  [1280, 1280, [-256, 256]],
  [2000, 1000, [-128, 256]],
  [1000, 4000, [-256, 64]],
])('lays a drawing of %d by %d with its top left corner at 0, 0', (width, height, [bottom, right]) => {
  expect(drawingBounds(width, height)).toEqual([
    [bottom, 0],
    [0, right],
  ]);
});
