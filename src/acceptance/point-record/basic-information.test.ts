/*
 * Pins down how a form's formulas are computed and worded, and which fields are kept for a type of
 * pile.
 */
import { expect, test } from 'vitest';
import type { LibraryExtendField } from '@app/api/v2/checks/batch.model';
import { basicInformation } from './basic-information';

/**
 * A `btype` of 1 lets the field through the filter; `more` is spread last and can override it.
 */
const field = (name: string, more: Partial<LibraryExtendField>) => ({ name, type: 'number', btype: 1, ...more });

test.each([
  ['{a} * {b}', '7'],
  ['{a} * {a}', '4'],
  ['{a} * {empty}', '0'],
  ['{a} * {hidden}', '0'],
  ['3.14159', '3.14'],
  ['{a} * 1000', '2000'],
  ['{a} / 0', '无法计算'],
  ['alert(1)', '0'],
])('%s shows %s', (formula, expected) => {
  // The hidden field is filtered out before computing, so a product with it is 0. The result
  // stands last for `at(-1)`.
  const fields = [
    field('a', { value: '2' }),
    field('b', { value: 3.5 }),
    field('empty', { value: '' }),
    field('hidden', { value: 1, btype: 2 }),
    field('result', { formula }),
  ];
  expect(basicInformation({ fields }).at(-1)!.text).toBe(expected);
});

test('the type of the pile is the form’s, or that in its bound field', () => {
  const fields = [
    field('type', { bind: 'aliasName', value: '管桩' }),
    ...['灌注桩', '管桩', '锚杆'].map((type) => field(type, { extend: [type] })),
  ];
  // The first field has no `extend` and stays; 锚杆 matches neither type and drops out.
  expect(basicInformation({ aliasName: '灌注桩', fields }).map(({ name }) => name)).toEqual(['type', '灌注桩', '管桩']);
});
