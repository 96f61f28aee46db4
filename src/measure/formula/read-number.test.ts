import { leadingNumber, wholeNumber } from './read-number';

it.each([
  // text, the number at its start, the number it spells
  ['5', 5, 5],
  ['-2.50', -2.5, -2.5],
  ['+3', 3, 3],
  ['.5', 0.5, 0.5],
  ['5.', 5, 5],
  ['5.5mm', 5.5, NaN],
  ['3/5', 3, NaN],
  ['1e3', 1, NaN],
  ['', NaN, 0],
  ['-', NaN, NaN],
  ['合格', NaN, NaN],
  [undefined, NaN, NaN],
  [7, 7, 7],
])('reads %j as %d and %d', (text, leading, whole) => {
  expect(leadingNumber(text)).toBe(leading);
  expect(wholeNumber(text)).toBe(whole);
});
