/*
 * Checks what the table makes of a batch's lines: which neighbours merge their material cell,
 * whose findings and remarks appear, and when a line counts as tested. Columns are found by title
 * after tableLayout, so with a fixed acceptance role the title of a result yields one cell for
 * each party, and with 'any' a single one.
 */
import type { MaterialBatchDetail } from '@app/api/v2/materials/material.model';
import { tableLayout } from '@app/widgets/report/report-columns';
import type { MaterialConfig } from '../store/material-config';
import { detailColumns, detailRows } from './detail-columns';

/** The cells of one row below the heads with this title, and the roles whose photos they open. */
function cells(title: string, detail: Partial<MaterialBatchDetail>, config: MaterialConfig = { acceptanceRole: 2 }) {
  const roles: number[] = [];
  const [row] = detailRows([detail as MaterialBatchDetail]);
  const columns = tableLayout(
    detailColumns(config, (_, role) => roles.push(role)),
    1,
  ).columns.filter((one) => one.title === title);
  for (const column of columns) if (column.canTap?.(row)) column.tap!(row);
  return { texts: columns.map(({ text }) => text!(row, 0) ?? ''), roles };
}

// A rowspan of 0 marks a cell covered by the one above. 'A>x' and 'A>y' share the level 'A' and
// give 2 and 0, while empty names stay apart.
it.each([
  [
    ['A', 'A', 'B', 'A'],
    [2, 0, 1, 1],
  ],
  [
    ['A>x', 'A>y', 'B>y'],
    [2, 0, 1],
  ],
  [
    ['A', '', '', 'A'],
    [1, 1, 1, 1],
  ],
  [[], []],
])('merges the materials %j', (names, rowspans) => {
  const rows = detailRows(names.map((materialName) => ({ materialName }) as MaterialBatchDetail));
  expect(rows.map(({ rowspan }) => rowspan)).toEqual(rowspans);
});

// With 'any', the single column takes the first party that has a finding; 256 is passed over, so
// status 256 with superStatus 1 reads 合格.
it.each<[MaterialConfig['acceptanceRole'], Partial<MaterialBatchDetail>, string[], number[]]>([
  [2, { superStatus: 1 }, ['', '合格', ''], []],
  [2, { status: 256, partyStatus: 64 }, ['', '', '让步接收'], []],
  [2, { status: 8, superStatus: 16 }, ['退场', '换货', ''], [2, 1]],
  ['any', { status: 16, superStatus: 1 }, ['换货'], [2]],
  ['any', { status: 256, superStatus: 1, partyStatus: 2 }, ['合格'], []],
  ['any', { partyStatus: 4 }, ['送检待定'], []],
  ['any', {}, [''], []],
])('shows the results where %s accepts: %j', (acceptanceRole, detail, texts, roles) => {
  expect(cells('验收结果', detail, { acceptanceRole })).toEqual({ texts, roles });
});

it("takes another party's note only where any party accepts", () => {
  const detail = { remark: '', partyRemark: '已退' };
  expect(cells('处理说明', detail).texts).toEqual(['', '', '已退']);
  expect(cells('处理说明', detail, { acceptanceRole: 'any' }).texts).toEqual(['已退']);
});

// A line without a checkType counts as tested, because Number(undefined) is NaN and so differs
// from CheckType.First.
it.each([
  [{ checkType: 1, status: 1 }, '否'],
  [{ checkType: 1, status: 32 }, '是'],
  [{ checkType: 2, status: 1 }, '是'],
  [{}, '是'],
])('says whether %j was sent for testing', (detail, text) => {
  expect(cells('是否送检', detail).texts).toEqual([text]);
});
