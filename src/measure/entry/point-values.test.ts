/*
 * Runs result rows through `pointValuesInfo` and reads the cells back with `getValues` and
 * `findDistinct`. A single row is split at its commas into cells that all carry its deviations,
 * while several rows give one cell each. Verdict codes come out as words.
 */
import { findDistinct, getValues, pointValuesInfo } from './point-values';

it('shows merged secondaries title by title, each with its deviations', () => {
  const info = pointValuesInfo([
    {
      formula: 4096,
      result: 2,
      description: '宽|高',
      values: '10,11,12,20,25,21',
      groupId: '[[{"key":"11","value":1}],[{"key":"25","value":5}]]',
    },
  ]);
  expect(info).toMatchObject({ merge: true, title: ['宽', '高'] });
  // Six values under two titles make three a title; the first of each three is the design value,
  // so 10 and 20 are left out.
  const [wide, high] = [getValues(info, 0), getValues(info, 1)];
  expect([wide, high].map((cells) => cells.map(({ value }) => value))).toEqual([
    ['11', '12'],
    ['25', '21'],
  ]);
  expect(findDistinct(high[0].tags, '25', 1)).toBe(5);
  expect(findDistinct(high[0].tags, '25', 0)).toBeUndefined();
});

it('shows one value for each of several results, and the first design value', () => {
  const info = pointValuesInfo([
    { formula: 128, result: 1, values: '101', limitValue: null, groupId: 'biz1-att-1' },
    { formula: 128, result: 4, values: '1.5', limitValue: 0, groupId: '[{"key":1.5,"value":"98.5"}]' },
  ]);
  expect(info).toMatchObject({ merge: false, title: [], limitValue: 0 });
  expect(info.values.map(({ value, result }) => [value, result])).toEqual([
    ['101', 1],
    ['1.5', 4],
  ]);
  expect(info.values.map(({ tags }) => findDistinct(tags, '1.5'))).toEqual([undefined, '98.5']);
  // Keys are compared as text: the number 1.5 matches '1.5' but not '1.50'.
  expect(findDistinct(info.values[1].tags, '1.50')).toBeUndefined();
});

it.each([
  [8192, '1', 2, '合格'],
  [8192, '4', 4, '不合格'],
  [2, 'well', 1, '合格'],
])('formula %d: the chosen result %s reads %s', (formula, values, result, text) => {
  const row = { formula, result, values };
  // One row takes the splitting branch, two take the row-by-row branch, and both must read the
  // same.
  for (const rows of [[row], [row, row]]) expect(pointValuesInfo(rows).values[0].value).toBe(text);
});
