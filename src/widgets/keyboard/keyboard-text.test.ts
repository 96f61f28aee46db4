/*
 * Folds space-separated keys over a starting text, so that what typeKey returns for one key is the
 * text for the next; replacement by the first key and the sign rules have their own tables.
 */
import { typeKey } from './keyboard-text';

// Number.parseFloat drops trailing zeros, so -2.50 becomes 2.5. It reads 合格 as NaN, which is falsy
// like zero, so 5 replaces the text.
it.each([
  // text before, keys, text after
  ['', '0 7', '7'],
  ['', '0 . 7', '0.7'],
  ['', '. 7', '.7'],
  ['', '1 . . 5', '1.5'],
  ['', '+/- 5', '-5'],
  ['', '+/- +/-', ''],
  ['', '5 +/-', '-5'],
  ['-2.50', '+/-', '2.5'],
  ['1.', '+/-', '-1'],
  ['0', '+/-', '0'],
  ['-0', '5', '5'],
  ['合格', '5', '5'],
  ['12', 'x x x', ''],
])('%j, then %s, gives %j', (text, keys, result) => {
  expect(keys.split(' ').reduce((typed, key) => typeKey(typed, key), text)).toBe(result);
});

it('clears by the empty key', () => expect(typeKey('12', '')).toBe(''));

it.each([
  ['7', '7'],
  ['.', '.'],
  ['x', '1'],
  ['+/-', '-'],
  ['', ''],
])('the first key %j turns 12 into %j', (key, result) => {
  expect(typeKey('12', key, true)).toBe(result);
});

it.each([
  [{ replacesLoneMinus: true }, '+/- 5', '5'],
  [{ replacesLoneMinus: true }, '5 +/- 5', '-55'],
  [{ ignoresSignOfEmpty: true }, '+/-', ''],
  [{ ignoresSignOfEmpty: true }, '3 +/-', '-3'],
])('with %j, %s gives %j', (rules, keys, result) => {
  expect(keys.split(' ').reduce((typed, key) => typeKey(typed, key, false, rules), '')).toBe(result);
});
