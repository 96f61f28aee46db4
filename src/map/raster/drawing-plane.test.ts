/*
 * Checks where drawings lie on their map and which records hold a place.
 */
import { drawingBounds, placeOf } from './drawing-plane';

it.each([
  [1280, 1280, [-256, 256]],
  [2000, 1000, [-128, 256]],
  [1000, 4000, [-256, 64]],
])('lays a drawing of %d by %d with its top left corner at 0, 0', (width, height, [bottom, right]) => {
  // For 2000 by 1000 the longer side takes 256, so the bottom is -256 * 1000 / 2000 = -128.
  expect(drawingBounds(width, height)).toEqual([
    [bottom, 0],
    [0, right],
  ]);
});

it.each([
  [{ lat: '-92.5', lng: 64 }, [-92.5, 64]],
  [{ lat: 0, lng: '0' }, [0, 0]],
  // What was never marked must not show up in the corner.
  [{ lat: null, lng: null }, undefined],
  [{ lat: '', lng: '' }, undefined],
  [{}, undefined],
])('reads the place of %j', (record, place) => expect(placeOf(record)).toEqual(place));
