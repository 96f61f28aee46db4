/*
 * Checks grading from the single condition up to the sections: which numbers meet a threshold,
 * which target a typed text gets, which level the entries make, and that grading leaves the stored
 * record untouched.
 */
import type { LibraryRecord } from '@app/api/v2/checks/library.model';
import type { DangerousProject, GradeEntry } from '@app/api/v2/safety/dangerous.model';
import { findTargetIsIn, matchTarget } from './conditions';
import { entriesOf, gradingSections } from './grade-sections';
import { levelOf } from './levels';

// An empty threshold falls back to the name, here 30. "[20,10)" is sorted with its brackets, so 20
// is in and 10 is out. Full-width brackets do not open a bound, and a full-width comma does not
// split the range, so nothing meets it.
it.each<[code: number | string, threshold: string, meets: number[], misses: number[]]>([
  [2, '5', [5.1], [5]],
  [4, '', [30, 31], [29.9]],
  [8, '5', [0, -1], [5]],
  [16, '2.5', [2.5], [2.6]],
  [16, '五', [], [0]],
  [1, '5', [], [4, 5, 6]],
  ['32', '(10,20]', [10.1, 20], [10, 20.1]],
  [32, '[20,10)', [20], [10]],
  [32, '(0.5,2.5]', [0.6, 2.5], [0.5, 2.6]],
  [32, '[-2,3)', [-2, 0], [-2.1, 3]],
  [32, ',10)', [0], [10]],
  [32, '[10,)', [10, 15], [5]],
  [32, '（5,10）', [5, 10], [11]],
  [32, '5，10', [], [7]],
  [32, '1,5,10', [], [3, 7]],
])('condition %s %s', (warpOperate, warpValue, meets, misses) => {
  const isIn = (value: number) => findTargetIsIn({ name: '30', warpOperate, warpValue }, value);
  expect([...meets, ...misses].filter(isIn)).toEqual(meets);
});

it.each([
  ['3', 'low'],
  ['', undefined],
  ['-', undefined],
  ['7', 'any'],
  ['3米', undefined],
  ['0x1', undefined],
])('gives "%s" the first target that it meets', (text, name) => {
  // The order decides: 3 meets both targets and gets "low", while 7 fails the first and gets
  // "any".
  const targets = [
    { name: 'low', warpOperate: 8, warpValue: '5' },
    { name: 'any', warpOperate: 4, warpValue: '0' },
  ];
  expect(matchTarget(targets, text)?.name).toBe(name);
});

it.each<[options: (number | undefined)[], level?: number]>([[[4, 2], 2], [[1, undefined]], [[]]])(
  'makes a level of the grades %j',
  (grades, level = undefined) => {
    // Neither may count: one has another tag, the other another type, though its 1 would be the
    // lowest grade.
    const others = [
      { tag: 4, type: 1 },
      { tag: 1, type: 2, options: 1 },
    ];
    const entries = [...grades.map((options) => ({ tag: 1, type: 1, options })), ...others] as GradeEntry[];
    expect(levelOf(entries, 1)).toBe(level);
  },
);

it('grades on copies, with one level entry for a library of two kinds of targets', () => {
  // Out of order and with one code as text, yet the groups must come out as 1, 2, 4.
  const targets = [4, 2, '1'].map((target) => ({ id: `t${target}`, name: 'x', target }));
  const libraries = [
    { id: 'both', flags: 1, targets },
    { id: 'shown only', flags: 4, targets },
  ] as LibraryRecord[];
  const stored = { id: 'kept', libraryId: 'both', tag: 1, situation: '3' };
  // Once without and once with a stored entry, as new entries and copies are made differently.
  for (const gradeDetailRecord of [[], [stored]]) {
    const sections = gradingSections(libraries, 1, {
      id: 'p',
      record: { id: 'r', gradeDetailRecord },
    } as DangerousProject);
    expect(sections.map((section) => section.targets.map(({ type }) => type))).toEqual([[1, 2, 4]]);
    expect(entriesOf(sections).map(({ tag }) => tag)).toEqual([1, 4]);
    entriesOf(sections)[0].situation = '9';
  }
  expect(stored.situation).toBe('3');
});
