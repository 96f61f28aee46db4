/*
 * Checks which matter the sheet picks, how library targets and records merge into matrix lines,
 * and how the place text is put together.
 */
import { expect, test } from 'vitest';
import { batch, control, general, matter } from '../records/sample-records';
import { RecordMatrix } from './record-matrix.component';
import { placeText, sheetItems, sheetMatter } from './targets-sheet';

// The order of the matters does not decide: `[5, 2, 1]` shows 1 although it comes last. Role 4
// fits no rule, so alone it gives nothing.
test.each([
  [[1, 16], 16],
  [[2, 1], 1],
  [[5, 2, 1], 1],
  [[4, 5], 5],
  [[4], undefined],
])('of the roles %j the sheet shows %s', (roles, shown) =>
  expect(sheetMatter(batch(roles.map((role) => matter(role))))?.roleType).toBe(shown),
);

test('control items come first, unchecked ones stay empty, and what the library lacks follows by formula', () => {
  // One kind is a number and the other a text, and both must reach the right section.
  const library = [
    { id: 'B', name: 'x>B>1', target: 2, formula: 2, warpOperate: 2, warpValue: '8' },
    { id: 'A', name: 'A', target: '1', formula: 1 },
  ];
  const checked = matter(1, control('C', 1, { tag_Formula: 4 }), general('D', { rate: 1 }), control('A', 4));
  // No template is rendered here, so `ngOnChanges` is called by hand.
  const matrix = Object.assign(new RecordMatrix(), { items: sheetItems(library, checked) });
  matrix.ngOnChanges();
  const texts = matrix.sections.map(({ lines }) =>
    lines.map(({ names, findings }) => `${names.map(({ name }) => name).join('|')} ${findings.slice(1).join(' ')}`),
  );
  // The three-part name of B sets three columns, which is why A, D and C are padded with empty
  // cells. D precedes C because extras are sorted by formula.
  expect(texts).toEqual([['A|| 不符合 不合格'], ['x|B|1 / /', 'D|| 抽查1处\n合格1处 100%', 'C|| / /']]);
});

test.each([
  ['一期1#楼2层', '1#楼2层墙柱'],
  ['一期1#楼1#楼2层', '1#楼2层墙柱'],
  ['2层', '1#楼2层墙柱'],
])('the place %s', (regionName, text) => expect(placeText(batch([], { regionName }), '1#楼')).toBe(text));
