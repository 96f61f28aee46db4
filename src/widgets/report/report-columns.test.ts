/*
 * Tests the layout of heads and frozen columns, and the beginnings that tell shortened names
 * apart.
 */
import { beginnings, endOf, tableLayout, type Head } from './report-columns';

/**
 * Writes a head as title, colspan x rowspan and left offset, with "-" where it is not frozen.
 */
const drawn = (heads: Head[][]) =>
  heads.map((row) => row.map(({ title, colspan, rowspan, left }) => `${title} ${colspan}x${rowspan} ${left ?? '-'}`));

it('spans heads of uneven depth, and freezes each column behind the widths before it', () => {
  const { heads, columns } = tableLayout(
    [
      { title: '部位', width: 100 },
      {
        title: '批次',
        columns: [
          { title: '分项', width: 70 },
          { title: '号', width: 40 },
        ],
      },
      { title: '没有结果', columns: [] },
      { title: '一期', columns: [{ title: '总数', columns: [{ title: '92' }] }, { title: '监理' }] },
    ],
    3,
  );
  // The empty group is gone. Three levels deep, 监理 on the second row spans 3 - 1 = 2 rows.
  expect(drawn(heads)).toEqual([
    ['部位 1x3 0', '批次 2x1 100', '一期 2x1 -'],
    ['分项 1x2 100', '号 1x2 170', '总数 1x1 -', '监理 1x2 -'],
    ['92 1x1 -'],
  ]);
  expect(columns.map(({ left }) => left)).toEqual([0, 100, 170, undefined, undefined]);
});

it('has no second row of heads while every group is empty', () => {
  expect(drawn(tableLayout([{ title: '部位' }, { title: '监理', columns: [] }], 1).heads)).toEqual([['部位 1x1 0']]);
});

// Four characters usually do, but 临江花园一 and 临江花园二 first differ at the fifth. A beginning stops
// where the shown end starts, hence '' for a name shown whole. Different ends need none.
it.each([
  [
    ['滨河小学扩建工程1#楼1层103', '金桂路商业中心工程1#楼1层103'],
    ['滨河小学', '金桂路商'],
  ],
  [
    ['临江花园一期工程1#楼1层103', '临江花园二期工程1#楼1层103', '临江花园二期工程1#楼1层103'],
    ['临江花园一', '临江花园二', '临江花园二'],
  ],
  [
    ['程1#楼1层103', '二期工程1#楼1层103'],
    ['', '二期工'],
  ],
  [
    ['一期工程1#楼1层103', '一期工程1#楼1层104'],
    [undefined, undefined],
  ],
])('tells apart what reads alike of %j', (places, expected) => {
  const column = { title: '部位', ...endOf((place: string) => place, 13) };
  expect(beginnings(column, places)).toEqual(expected);
});
