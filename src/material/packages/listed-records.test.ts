/*
 * Checks how dayGroups merges, orders and labels the records of the three tables, and how a
 * download is marked. Small made-up records go through listed, which fills in the tables that a
 * case leaves out.
 */
import type { MaterialAcceptanceRecord } from '@app/api/v2/materials/material.model';
import type { RoleFields } from '../store/material-config';
import { dayGroups, isEntered, statusLabel, type RecordTables } from './listed-records';

const acceptor = { date: 'mainDate', status: 'status' } as RoleFields;

/**
 * The 32 stands for a mark left by an earlier download, which must not survive unless the status
 * gives it anew.
 */
const record = (id: string, status?: number, more: object = {}) =>
  ({
    id,
    approachDate: '2026-03-01',
    materialAcceptance: [{ materialName: '钢筋', status, approachDetails: [{ status, isHandleStatus: 32 }] }],
    ...more,
  }) as MaterialAcceptanceRecord;

const listed = (tables: Partial<RecordTables>) => dayGroups({ up: [], dow: [], staging: [], ...tables }, acceptor);

it('lists each record once, the newest first, and one without a time of acceptance by its arrival', () => {
  // Record a is in two tables; up is read last and replaces the download.
  const groups = listed({
    dow: [record('a', 2), record('early', 4, { mainDate: '2026-03-02T08:00:00' })],
    up: [record('a', 8)],
    staging: [record('late', 1, { mainDate: '2026-03-02T17:00:00' }), record('odd', 1, { approachDate: undefined })],
  });
  expect(groups.map(({ day, batchs }) => [day, ...batchs.map((one) => `${one.id} ${statusLabel(one).text}`)])).toEqual([
    ['2026-03-02', 'late 暂存', 'early 待送检'],
    ['2026-03-01', 'a 未上传'],
    ['日期未知', 'odd 暂存'],
  ]);
});

it.each([
  [2, '不合格待处理', 2],
  [32, '送检中', 32],
  [8, '待确认', undefined],
  [undefined, '待确认', undefined],
])('takes a download at %s for %s, and reopens it as a review after it was saved', (status, label, pending) => {
  const [downloaded] = listed({ dow: [record('a', status)] })[0].batchs;
  expect(statusLabel(downloaded).text).toBe(label);
  expect(downloaded.materialAcceptance[0].approachDetails[0].isHandleStatus).toBe(pending);
  // JSON drops undefined fields, but localStatus is 0 at least, so the saved record still counts
  // as a review.
  const [saved] = listed({ up: [JSON.parse(JSON.stringify(downloaded))] })[0].batchs;
  expect([isEntered(downloaded), isEntered(saved)]).toEqual([false, false]);
});
