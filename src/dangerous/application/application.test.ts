/*
 * Checks the rules of an application without a page or server: the controls and material rows that
 * a `Standing` yields, the trimming of typed numbers, and what a form misses and sends back. The
 * two tables on `Standing` share one helper, and the two form tests share `targets`.
 */
import type { LibraryTarget } from '@app/api/v2/checks/library.model';
import type { MachineItem } from '@app/api/v2/safety/hoisting.model';
import { ApplicationForm } from './application-form';
import { keptNumber } from './form-items';
import { Standing } from './standing';

/**
 * Node and process number are fixed here, so the outcome of a row hangs only on its own columns.
 */
const standing = (tab: string, status: number, lastState: number) =>
  new Standing({ status: String(status), lastState: String(lastState), nodeNum: 3, processNum: '2' }, tab);

// The numbers after a label are its `codes`, joined by commas; an empty text means that no control
// is offered.
it.each([
  ['10', 2, 2, '撤销 16,16,16'],
  ['4', 2, 2, ''],
  ['1', 16, 16, '暂存 1,1,1 提交 2,2,1'],
  ['4', 32, 1, '提交 2,2,1'],
  ['4', 32, 1024, '提交 2048,2,2'],
  ['4', 32, 2048, '提交 2048,2048,2'],
  ['4', 32, 4096, ''],
  ['4', 1024, 2, '提交 2048,2048,2'],
  ['10', 1024, 2, ''],
  ['10', 2048, 2048, ''],
  ['10', 32, 2048, ''],
])('offers in tab %s at status %i after %i: %s', (tab, status, lastState, controls) => {
  const offered = standing(tab, status, lastState).controls.map(({ label, codes }) => `${label} ${codes}`);
  expect(offered.join(' ')).toBe(controls);
});

it.each([
  ['1', 1, 1, '', 1, 'edit'],
  ['10', 2, 2, '', 1, 'read'],
  ['4', 2, 2, '', 1, 'name only'],
  ['4', 1024, 2, '', 1, 'read'],
  ['4', 32, 2, '', 1, 'edit'],
  ['4', 32, 2048, '', 1, 'read'],
  ['4', 32, 2048, '2', 1, 'edit'],
  ['4', 1024, 2, '3', 0, 'edit'],
  ['4', 1024, 2, '4', 0, 'hidden'],
  ['4', 32, 2, '3', 0, 'hidden'],
  ['10', 1024, 2, '3', 0, 'hidden'],
])(
  'in tab %s at status %i after %i, a material of step "%s" processed %i is: %s',
  (tab, status, lastState, unit, isProcess, row) => {
    expect(standing(tab, status, lastState).rowOf(unit, { isProcess })).toBe(row);
  },
);

// Decimals are cut off, not rounded, and a second point ends the number. `4.` keeps its point, so
// that decimals can still be typed after it.
it.each([
  ['-12.345', '12.34'],
  ['a1.2.3', '1.2'],
  ['4.', '4.'],
  ['米', ''],
])('keeps of %s the number "%s"', (typed, kept) => expect(keptNumber(typed)).toBe(kept));

/**
 * All are required through `options: 1`. The tags of 多选 can't be read, so it offers no choices,
 * yet the form is still built.
 */
const targets = [
  { name: '高度', flags: 1, formula: 1 },
  { name: '日期', flags: 1, formula: 4 },
  { name: '多选', flags: 1, formula: 5, tags: '[{' },
  { name: '核验', flags: 2, judgingUnit: '3' },
  { name: '方案', flags: 2 },
].map((target) => ({ id: target.name, options: 1, ...target })) as LibraryTarget[];

// Zero counts as not filled in a number field. The required date starts as today and 多选 has no
// row, so after 45 only materials can be missing. 核验 names a step, so `isDue` decides on it and
// not its `options`.
it('misses only what the applicant can supply', () => {
  const form = new ApplicationForm('lib', targets);
  form.formdata[0].value = '0';
  expect(form.missing([])).toBe('请填写高度');
  form.formdata[0].value = '45';
  expect(form.missing([])).toBe('请上传方案pdf');
  expect(form.missing([form.materialdata[1].groupId])).toBeUndefined();
});

// A detail is matched by target id and name, so the renamed one loses 高度, and a stored application
// leaves out fields without a detail. `details()` starts from the stored entries and replaces them
// by id, which keeps the old entry, the order and the opinions.
it('sends back what it no longer shows, and the opinions on what it does', () => {
  const details = new ApplicationForm('lib', targets).details().map((detail) => ({ ...detail, reviewOpinion: '同意' }));
  details[0] = { ...details[0], targetName: '旧名', value: '45' };
  const form = new ApplicationForm('lib', targets, { status: 1, machineItemApproveDetails: details } as MachineItem, 1);
  expect(form.formdata.map(({ target }) => target.name)).toEqual(['日期', '多选']);
  expect(form.details()).toEqual(details);
});
