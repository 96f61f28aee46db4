/*
 * Checks the heat map's layout against hand-made buildings, one of them nameless, and a record
 * whose region is none of their floors.
 */
import { expect, it } from 'vitest';
import { heatMap } from './acceptance-heat-map';

const building = (name: string, floors: number) => ({
  name,
  children: Array.from({ length: floors }, (_, floor) => ({ id: `${name}${floor}`, name: `F${floor}` })),
});

it('counts every record and every floor without one, also those that have no cell', () => {
  const { rows, columns, cells, legend } = heatMap(
    [building('甲', 2), building('', 3), building('乙', 1)],
    [
      { regionid: '甲1', rectifyStatus: -8 },
      { regionid: 'elsewhere', rectifyStatus: -1 },
    ],
  );
  // The nameless building gets no cells, yet its three floors set the number of rows.
  expect(rows).toEqual(['1层', '2层', '3层']);
  expect(columns).toEqual(['', '甲', '', '', '', '乙']);
  expect(cells).toEqual([
    [1, 0, 0, 'F0'],
    [1, 1, -8, 'F1'],
    [5, 0, 0, 'F0'],
  ]);
  // Six floors less the one with a record leave 5.
  expect(legend.map(({ label }) => label)).toEqual(['已逾期(1)', '待整改(0)', '待验证(0)', '已验合格(1)', '未验(5)']);
  expect(heatMap([], []).rows).toEqual(['1层']);
});
