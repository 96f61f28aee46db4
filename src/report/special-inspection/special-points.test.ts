/*
 * Tests how values become report rows and map points, and how a region finds its drawing. The
 * values come from a small factory, and the api is a plain object whose answers arrive through
 * of() or fail through throwError(), so no Angular setup is needed.
 */
import { lastValueFrom, of, throwError } from 'rxjs';
import { expect, it } from 'vitest';
import type { Api } from '@app/api/api';
import type { SpecialExaminationPoint } from '@app/api/v2/safety/special-check.model';
import { WHOLE_SHEET } from '@app/map/drawing/read-outlines';
import { examination } from './examination';
import { loadRegionDrawing } from './load-region-drawing';
import { specialPoints } from './special-points';

/**
 * The defaults put each value on the same region, library, target and point, so a test names only
 * what differs. A result of 4 counts as failed and 1 as passed.
 */
const value = (id: string, fields: Partial<SpecialExaminationPoint> = {}) =>
  ({
    id,
    regionId: 'floor',
    libraryId: '7',
    targetId: 'rail',
    geomeryPointId: 'a',
    result: 4,
    ...fields,
  }) as SpecialExaminationPoint;

it('lists what failed in a library, and rates an item without points at 0', () => {
  // Value 2 drops out because it passed and value 3 because its library is 0, so one row is left.
  // It has no target name and shows the target id, rail, instead.
  const targetValues = [value('1'), value('2', { result: 1 }), value('3', { libraryId: 0 as never })];
  const item = { categoryId: 'c', categoryName: '临边', totalNum: 0, passNum: 0, targetValues };
  const { items, rectifications } = examination({ inspectionStatistics: [item] });
  // With no points the share would be 0 divided by 0, which is NaN, so the rate has to be set to 0
  // on purpose.
  expect(items[0].passRate).toBe(0);
  expect(rectifications.map((row) => [row.value.id, row.targetName])).toEqual([['1', 'rail']]);
});

it('joins the values of a point once each, and leaves other regions out', () => {
  // All four values have point a. The second value 1 is a duplicate and value 3 lies on the roof,
  // which leaves 1 and 2 in a single point.
  const points = specialPoints([value('1'), value('2'), value('1'), value('3', { regionId: 'roof' })], 'floor');
  expect(points.map(({ val }) => val.map(({ id }) => id))).toEqual([['1', '2']]);
});

it('shows a point as failed by any of its values', () => {
  // Point a has one passed value and turns green. Point b has a passed and a failed one, and the
  // failed one decides.
  const [passed, failed] = specialPoints(
    [value('1', { result: 1 }), value('2', { result: 1, geomeryPointId: 'b' }), value('3', { geomeryPointId: 'b' })],
    'floor',
  );
  expect([passed.classes, failed.classes]).toEqual([{ green: true }, { red: true }]);
});

const link = (regionId: string, drawingId: string, polygon?: string) => ({ regionId, drawingId, polygon });
/**
 * The outline repeats the house id as its type, so the expected geometry tells whose layout was
 * used.
 */
const layout = (houseId: string) => ({ houseId, drawingTypeId: 'layout', polygon: `{"type":"${houseId}"}` });

// In the first case the region's own link without an outline wins although the partial one comes
// first, and only house A's outline is drawn. P serves as parent of P00001 because its id is a
// prefix. When the layouts fail, the picture must still come through.
it.each([
  [
    'its own plain link',
    [link('P00001', 'part', '{}'), link('P00001', 'own')],
    of([{ houseId: 'A' }]),
    { pic: 'own', geometry: [{ type: 'A' }] },
  ],
  ['an unreadable outline', [link('P00001', 'part', '{')], of([]), { pic: 'part', geometry: [] }],
  ["its parent's link", [link('P', 'parent')], of([]), { pic: 'parent', geometry: [WHOLE_SHEET] }],
  ['failing layouts', [link('P', 'parent')], throwError(() => 'down'), { pic: 'parent' }],
  ['no link', [link('Q', 'other')], of([]), {}],
])('finds the drawing of a region with %s', async (_, links, houses, sheet) => {
  const api = {
    regions: {
      darwings: () => of(links),
      regionAndLayoutQuery: () => houses,
      layoutDrawings: () => of([layout('A'), layout('B')]),
    },
    files: { get: (uniqueId: string) => of({ uniqueId }) },
    upload: { thumb: (id: string) => id },
  };
  // toEqual ignores keys that are undefined, so a sheet may carry an undefined pic or geometry
  // here. lastValueFrom rejects if nothing is emitted, so even a region without a link has to
  // yield a sheet.
  expect(await lastValueFrom(loadRegionDrawing(api as unknown as Api, 'P00001'))).toEqual(sheet);
});
