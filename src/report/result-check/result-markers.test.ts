/*
 * Checks how results become markers, rates, filtered lists and outlines, and how the popup lays
 * out their values. The helper `results` fills up records from a few fields and numbers their ids
 * from 0, so expectations can name records by position. The last cases draw PointValuesComponent
 * through TestBed and read its cells.
 */
import { TestBed } from '@angular/core/testing';
import { describe, expect, it } from 'vitest';
import type { DrawingGeometry } from '@app/api/v2/files/drawing.model';
import type { ReportTargetValue } from '@app/api/v2/reports/safety-report.model';
import type { PointValuesRow } from '@app/measure/entry/point-values';
import { PointValuesComponent } from './point-values.component';
import { counted, displayed, everythingOf, layersIn, offeredTargets, ofLayers } from './result-filters';
import { passRate, setMarkers } from './result-markers';
import { isOnEarth, latestDrawing, worldOutlines } from './result-outlines';

type Fields = Partial<ReportTargetValue>;

/**
 * A case's fields are spread last, so they replace the defaults, even with undefined. By default
 * the records share the point 'a' and therefore make one marker together.
 */
const results = (...all: Fields[]): ReportTargetValue[] =>
  all.map((fields, index) => ({
    ...{ id: `${index}`, targetId: 'flat', geomeryPointId: 'a', dataType: 1, result: 1, status: 1, roleType: 2 },
    ...{
      formula: 2,
      values: '3',
      groupIndex: 7,
      lat: '-20',
      lng: 30,
      creatorUserName: '刘',
      creationTime: '2026-03-01',
    },
    ...fields,
  }));

describe('the marker of a point', () => {
  // Expected are the classes, the layer and hasLog. Status 2 turns the marker white while its
  // layer stays green. In the third case the second result makes the marker red, though the first
  // one passed.
  it.each<[Fields[], string, string | undefined, boolean]>([
    [[{}], 'green qv-hexagon', 'green', false],
    [[{ status: 2, roleType: 256 }], 'white qv-circle', 'green', true],
    [[{}, { result: 4, roleType: 1 }], 'red qv-hexagon', 'red', true],
    [[{ icon: 'qv-mark' }, { result: 2 }], 'yellow qv-mark', 'yellow', true],
    [[{ result: 8, dataType: 2 }], '', undefined, true],
  ])('%j looks "%s"', (fields, classes, layer, hasLog) => {
    const [marker] = setMarkers(results(...fields));
    expect([Object.keys(marker.classes).join(' '), marker.layer, marker.tag.hasLog]).toEqual([classes, layer, hasLog]);
  });

  // The second case has the default value '3' and still reads as a verdict, because of its
  // formula; the last one does so because its values are missing.
  it.each<[Fields[], string]>([
    [[{ values: '3,4' }], '3,4'],
    [[{ formula: 8192 }], '合格'],
    [[{ formula: 1 }, { result: 4 }], '合格/不合格'],
    [[{ values: undefined, result: 2 }], '不合格'],
  ])('%j reads %s', (fields, val) => expect(setMarkers(results(...fields))[0].tag.val).toBe(val));

  it('shows the values in the order of their ids as texts', () => {
    // As texts '10' comes before '9', since '1' sorts before '9'. resultId keeps the order in
    // which the records were given.
    const [{ tag }] = setMarkers(results({ id: '9' }, { id: '10' }));
    expect([tag.resultId, tag.value.map(({ id }) => id)]).toEqual(['9,10', ['10', '9']]);
  });

  it('keeps the order of first appearance, and invents no place', () => {
    // Records 0 and 3 share a point, record 1 has none and gets no marker, and record 2 has a
    // blank latitude and so no place. The points are named '9' and '1' on purpose: a plain object
    // lists such keys in ascending order and would put '1' first.
    const all = results(
      { geomeryPointId: '9' },
      { geomeryPointId: '' },
      { geomeryPointId: '1', lat: '' },
      { geomeryPointId: '9' },
    );
    expect(setMarkers(all).map(({ tag, latlng }) => [tag.resultId, latlng])).toEqual([
      ['0,3', [-20, 30]],
      ['2', undefined],
    ]);
  });
});

it('leaves out what "测量完成" says of a target that the party has measured', () => {
  const done = { values: 'well' };
  // Record 1 goes, because its party has measured the same target in record 0. Record 2 belongs to
  // another party and record 3 to another target, so no measured result stands beside them.
  const all = counted(results({ result: 2 }, done, { ...done, roleType: 1 }, { ...done, targetId: 'plumb' }));
  expect(all.map(({ id }) => id)).toEqual(['0', '2', '3']);
  expect(setMarkers(results(done))[0].tag.val).toBe('合格');
});

it('rates only measured results that have a point', () => {
  // Two of the four records count and one of them passed: 1 / 2 = 50 percent. With nothing to
  // rate, the answer is undefined and not 0.
  expect(passRate(results({}, { result: 2 }, { dataType: 2 }, { geomeryPointId: '' }))).toBe(50);
  expect(passRate(results({ dataType: 2 }))).toBeUndefined();
});

it('narrows to parties, states and targets, also for a row that names no target', () => {
  const all = results({}, { roleType: 1, result: 2 }, { roleType: 32, targetId: 'plumb' });
  // The added record of party 5 is not in `all`, so its layer is offered below but finds no ids.
  const parties = layersIn([...all, ...results({ roleType: 5 })]);
  const ids = (kept: readonly ReportTargetValue[]) => kept.map(({ id }) => id).join('');
  // The order of the codes decides: party 1 brings record 1 first, then party 2 brings record 0.
  // Codes 16 and 64 match nothing.
  expect(ids(ofLayers(all, [1, 2, 16, 64]))).toBe('10');
  expect(ids(ofLayers(all, []))).toBe('');
  expect(parties.map(({ name, roleType }) => name + ids(ofLayers(all, [roleType])))).toEqual([
    '施工单位0',
    '分包单位',
    '监理单位1',
    '公司2',
  ]);
  expect(ids(displayed(all, everythingOf(offeredTargets({}, all))))).toBe('012');
  // The row's own target is the only one offered, so everythingOf keeps just the record of
  // 'plumb'.
  expect(ids(displayed(all, everythingOf(offeredTargets({ targetId: 'plumb' }, all))))).toBe('2');
});

it('takes the drawing of the latest result that has one, the first on a tie', () => {
  const later = { creationTime: '2026-03-02' };
  // The last record is the latest but has no drawing, so the two before it tie and the first of
  // them wins.
  const all = results(
    { drawingId: 'old' },
    { ...later, drawingId: 'a' },
    { ...later, drawingId: 'b' },
    { creationTime: '2027' },
  );
  expect(latestDrawing(all)).toBe('a');
  expect(latestDrawing(results({ drawingId: 'world' }))).toBeUndefined();
});

// In the third case the newer record has a blank latitude, so the 22.63 of the older one counts.
// In the fourth the newer one brings the default -20, which outweighs it.
it.each<[Fields[], boolean]>([
  [[{ drawingId: 'floor', lat: '22.63' }], true],
  [[{ drawingId: undefined }], false],
  [[{ lat: 22.63 }, { creationTime: '2027', lat: '' }], true],
  [[{ lat: 22.63 }, { creationTime: '2027' }], false],
  [[], false],
])('%j lies on the earth: %s', (fields, expected) => expect(isOnEarth(results(...fields))).toBe(expected));

it('skips outlines that are unreadable, of other regions, or no areas', () => {
  const area = { type: 'Polygon', coordinates: [] };
  const entries = (...texts: (string | null)[]) =>
    texts.map((geometry) => ({ id: 'own', geometry }) as DrawingGeometry);
  // Of these only the fourth entry survives: the others are broken JSON, null, a bare number, and
  // an area under another region's id.
  const world = [
    ...entries('{', null, '7', JSON.stringify(area)),
    { ...entries(JSON.stringify(area))[0], id: 'other' },
  ];
  const site = entries(
    JSON.stringify({ type: 'Feature', geometry: area }),
    '{"type":"Point","coordinates":[1,2]}',
    '{}',
  );
  // The area of the region itself is marked `self`; the second outline is the site's, unwrapped
  // from its Feature.
  expect(worldOutlines('own', world, site).map(({ self }) => !!self)).toEqual([true, false]);
});

// In the first case the deviation noted for 1.5 goes to the first cell and not to 1.50 as well. In
// the second, a groupId that is no JSON just yields no deviation.
it.each<[PointValuesRow, string[]]>([
  [
    { formula: 4096, result: 2, values: '1.5,1.50', limitValue: 9, groupId: '[{"key":1.5,"value":-7.5}]' },
    ['设计值9|1.5-7.5|1.50'],
  ],
  [{ formula: 2, result: 2, values: '4', groupId: 'photos' }, ['4']],
  [
    {
      formula: 256,
      result: 4,
      values: '30,31,39,50,51,39',
      description: '开间|进深',
      groupId: '[[],[{"key":39,"value":-11}]]',
    },
    ['开间|设计值30|31|39', '进深|设计值50|51|39-11'],
  ],
])('lays out the popup of %j', (row, lines) => {
  const popup = TestBed.createComponent(PointValuesComponent);
  popup.componentRef.setInput('values', [row]);
  popup.detectChanges();
  const rows = [...(popup.nativeElement as HTMLElement).querySelectorAll('tr')];
  // Without whitespace a value and its deviation read as one text: 39 and -11 become "39-11".
  const textOf = (cell: Element) => cell.textContent.replace(/\s/g, '');
  expect(rows.map(({ children }) => [...children].map(textOf).join('|'))).toEqual(lines);
});
