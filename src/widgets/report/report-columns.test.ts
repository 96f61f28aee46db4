import { tableLayout, type Head } from './report-columns';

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
