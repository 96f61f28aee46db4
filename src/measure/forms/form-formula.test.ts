/*
 * Runs `calculateFormula` over one fixed set of fields, with formulas that compute and texts that
 * must give null.
 */
import { calculateFormula } from './form-formula';

/**
 * The last field looks like a sum, but a value is never evaluated as a formula.
 */
const fields = [
  { name: '长', value: '2.5' },
  { name: '宽(m)', value: 4 },
  { name: '偏差', value: '-3' },
  { name: '空', value: '' },
  { name: '未填' },
  { name: '备注', value: '2 + 3' },
];

it.each([
  ['{长} * {宽(m)}', 10],
  ['{长}*{长}', 6.25],
  ['5 - {偏差}', 8],
  ['5-{偏差}*2', 11],
  ['-{偏差}', 3],
  ['2 + 3 * 4 - 6 / 2', 11],
  ['12 / 3 / 2', 2],
  ['10 - 4 - 3', 3],
  ['(2 + 3) * -(4 - 6)', 10],
  ['0.1 + 0.2', 0.3],
  ['.5 * 4.', 2],
  ['1 / 0', Infinity],
  ['0 / 0', null],

  ['', null],
  ['{长} *', null],
  ['{长} {宽(m)}', null],
  ['({长}', null],
  ['{长})', null],
  ['{高}', null],
  ['{长} + {空}', null],
  ['{长} + {未填}', null],
  ['{备注}', null],
  ['alert(1)', null],
  ['1e3', null],
])('%s is %j', (formula, value) => {
  // `toBe` is exact, so 0.1 + 0.2 must give 0.3 without residue.
  expect(calculateFormula(formula, fields)).toBe(value);
});
