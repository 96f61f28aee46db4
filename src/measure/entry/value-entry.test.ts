/*
 * Drives the value entry without a template: markers are set by hand, keys are typed as a string,
 * and the outcome is read from the points in the selection. `measuring` supplies the helpers for
 * this. Opening a marker means changing the inputs and letting the rebuild delay pass, after which
 * keys land at the cursor. The cases cover cursor moves, design values, the choice of secondaries,
 * groups of points and the reopening of stored points.
 */
import { TestBed } from '@angular/core/testing';
import type { TargetValuePoint } from '@app/api/v2/checks/batch.model';
import type { LibraryTarget } from '@app/api/v2/checks/library.model';
import { Dialogs } from '@app/core/dialogs';
import { Velmor } from '@app/core/velmor';
import { VelmorEvent } from '@app/core/velmor-event';
import { MeasureFormulaV1Service } from '../formula/measure-formula-v1.service';
import { MeasureBatchsInputV1Component } from './measure-batchs-input-v1.component';
import { MeasureBatchsInputComponent } from './measure-batchs-input.component';
import { testSelection } from './test-selection';
import type { ValueEntry } from './value-entry';

new VelmorEvent();
beforeEach(() => {
  vi.useFakeTimers();
  TestBed.configureTestingModule({ providers: [{ provide: Dialogs, useValue: {} }] });
});
afterEach(() => vi.useRealTimers());

/**
 * The component injects `Dialogs` in a field initialiser, so it can be constructed only inside an
 * injection context. `local` and `data` are assigned afterwards, before the first marker is
 * opened.
 */
function measuring(rules: Partial<LibraryTarget>[], version: new () => ValueEntry = MeasureBatchsInputComponent) {
  const { local, data } = testSelection(rules);
  const entry = Object.assign(
    TestBed.runInInjectionContext(() => new version()),
    { local, data },
  );
  const complete = vi.fn();
  entry.complete.subscribe(complete);
  // Nothing binds the inputs here, so `ngOnChanges` is called by hand. The rebuild is then still
  // pending, which `open` resolves by advancing the fake clock by exactly the rebuild delay of 50
  // ms.
  const tap = (id: string, extend?: string) => {
    entry.marker = { id, latlng: [-1, 2], tag: { extend } };
    entry.ngOnChanges();
  };
  const open = (id: string, extend?: string) => {
    tap(id, extend);
    vi.advanceTimersByTime(50);
  };
  /** "ok" confirms. */
  const type = (keys: string) => keys.split(' ').forEach((key) => entry.onKey(key === 'ok' ? null : key));
  // Holds the target's points at all markers, not just the current one, in the order they were
  // added.
  const points = (target = 0) => data.targetValues[target].values;
  /** The targets divided by ";", their points by "/". */
  const stored = () =>
    data.targetValues.map(({ values }) => values.map((point) => point.values.join(',')).join('/')).join(';');
  return { entry, data, complete, tap, open, type, points, stored };
}

const merged = (singleGroup: string) => ({
  formula: 4096,
  childMerge: 1,
  secondaries: ['宽', '高'].map((name) => ({ name, singleGroup })),
});
const kinds = {
  secondaries: [
    { name: '普通', warpOperate: 2, warpValue: '4' },
    { name: '高级', warpOperate: 2, warpValue: '2' },
  ],
};

// The expected text shows where the cursor went. With the design value first, 9 goes to
// `limitValue` and only 1,2 are stored; with merged secondaries the design values are ordinary
// slots, giving 9,1,8,2. For the points of one target, the confirm key completes after its third
// point and never enters the second target, hence '1/2/3;/'.
it.each<[string, Partial<LibraryTarget>[], string, string]>([
  ['one value a target', [{ formula: 2 }, { formula: 2 }], '1 ok +/- 2 ok', '1;-2'],
  ['markers in groups', [{ formula: 4, singleGroup: 3 }, { formula: 4 }], '1 ok 2 ok', '1;2'],
  [
    'slots, then targets',
    [
      { formula: 16, singleGroup: 2 },
      { formula: 16, singleGroup: 2 },
    ],
    '1 ok 2 ok 3 ok 4 ok',
    '1,2;3,4',
  ],
  [
    'the points of one target',
    [
      { formula: 32, singleGroup: 3 },
      { formula: 32, singleGroup: 2 },
    ],
    '1 ok 2 ok 3 ok',
    '1/2/3;/',
  ],
  ['the design value first', [{ formula: 4096, singleGroup: 2 }], '9 ok 1 ok 2 ok', '1,2'],
  ['merged secondaries', [merged('1')], '9 ok 1 ok 8 ok 2 ok', '9,1,8,2'],
  ['merged secondaries of one value', [{ ...merged('1'), formula: 2 }], '1 ok 2 ok', '1,2'],
])('the confirm key leads through %s, and completes at the end only', (_, rules, keys, values) => {
  const { open, type, stored, complete } = measuring(rules);
  open('A');
  // Cuts off the last ' ok', so that an early completion would be noticed before the final
  // confirm.
  type(keys.slice(0, -3));
  expect(complete).not.toHaveBeenCalled();
  type('ok');
  expect([stored(), complete.mock.calls.length]).toEqual([values, 1]);
});

it('a target without a fixed count grows, and loses no value when it is opened again', () => {
  const { open, type, stored, complete } = measuring([{ formula: 16, singleGroup: 0 }]);
  open('A');
  // Repeated confirms leave empty slots for a moment: after three the slots are '1', '', '' with
  // the cursor on the last. Typing 2 and confirming removes the gap, and 3 lands right behind 2.
  // Without a fixed count there is no end to pass, so nothing completes.
  type('1 ok ok ok 2 ok 3');
  open('A');
  expect([stored(), complete.mock.calls.length]).toEqual(['1,2,3', 0]);
});

it.each([8, 64])('goes on with a half-measured point of formula %i behind the values that it has', (formula) => {
  const { open, type, stored } = measuring([{ formula, singleGroup: 3 }]);
  open('A');
  type('1 ok');
  open('A');
  // The cursor starts at the first empty slot, here the second; at slot 0 the 2 would replace the
  // 1.
  type('2 ok');
  expect(stored()).toBe('1,2,');
});

it('offers the last slot again at the next marker, and passes over it', () => {
  const { open, type, stored, complete } = measuring([{ formula: 8, singleGroup: 3 }]);
  open('A');
  type('1 ok 2 ok 9');
  open('B');
  // The 9 already stands in B's third slot. Confirming 4 skips that filled slot, runs past the
  // count of three and completes.
  type('3 ok 4 ok');
  expect([stored(), complete.mock.calls.length]).toEqual(['1,2,9/3,4,9', 1]);
});

it.each([
  ['2 . 5', 2.5],
  ['0 . 0 5', 0.05],
  ['+/- 3', -3],
  ['3 x', null],
])('the design value %s is %s, for all points and at the next marker', (keys, design) => {
  const { open, type, points } = measuring([{ formula: 128, singleGroup: 2 }]);
  open('A');
  type(keys);
  open('B');
  // Two points a marker make four in all. Text that is no number leaves null at A, and the next
  // marker starts with an empty design value.
  expect(points().map(({ limitValue }) => limitValue)).toEqual([design, design, design ?? '', design ?? '']);
});

it('keeps preset design values out of reach of the keys, unless the enterprise allows it', () => {
  const { entry, open, type, points, stored } = measuring([{ formula: 4096 }, { formula: 4096 }]);
  open('A', '12.5,13');
  // Has no effect while the preset is fixed, so the keys that follow write measured values. Once
  // the setting is on, the same call moves the cursor to the design value, and 7 replaces 13.
  entry.setLimitValue(0);
  type('1 ok 2');
  expect([points(0)[0].limitValue, points(1)[0].limitValue, stored()]).toEqual([12.5, 13, '1;2']);
  Velmor.config.set({ 'biz:limitValue:change': true });
  entry.setLimitValue(1);
  type('7');
  expect(points(1)[0].limitValue).toBe(7);
});

// A stored point may hold more or fewer values than the rule asks for. Missing slots are filled
// up, surplus empty ones go, and surplus values stay. With '1/2' the six merged slots are two
// blocks of a design value and two measurements, so the last empty slot belongs to the second
// block and is kept.
it.each<[Partial<LibraryTarget>, string[][], string]>([
  [{ formula: 16, singleGroup: 2 }, [['1', '2', '3', '']], '1,2,3'],
  [{ formula: 16, singleGroup: 3 }, [['1']], '1,,'],
  [{ formula: 32, singleGroup: 1 }, [['1'], ['2'], ['']], '1/2'],
  [merged('1/2'), [['9', '1', '2', '8', '3', '']], '9,1,2,8,3,'],
  [merged('1'), [['9', '1', '2', '8', '3', '4']], '9,1,2,8,3,4'],
])('opens a stored point of %j with all of %j', (rule, values, after) => {
  const { open, points, stored } = measuring([rule]);
  points().push(...values.map((one) => ({ geomeryPointId: 'A', groupIndex: 1, values: one }) as TargetValuePoint));
  open('A');
  expect(stored()).toBe(after);
});

it('another count moves no value into the next secondary; count and design values last to the next marker', () => {
  const { entry, open, type, stored } = measuring([merged('1/2')]);
  open('A');
  type('9 ok 1 ok 8 ok 2');
  entry.setChildrenInfoValue(0, 1);
  open('B');
  // Going from one value to two widens each block from two slots to three: 9,1,8,2 becomes
  // 9,1,,8,2, and the 8 still heads its block. B takes over the count and the design values, but
  // no measurements.
  expect(stored()).toBe('9,1,,8,2,/9,,,8,,');
});

it('each marker is judged by the secondary that it names, also after another was chosen', () => {
  const { entry, data, open, type, points } = measuring([{ formula: 2, ...kinds }], MeasureBatchsInputV1Component);
  open('A');
  type('3');
  open('B');
  entry.setChildrenInfo(0, 1);
  type('3');
  open('C');
  open('A');
  const [value] = data.targetValues;
  const formulas = TestBed.inject(MeasureFormulaV1Service);
  // Only A and B are judged. The same 3 passes under the limit of 4 and fails under that of 2,
  // although A was opened again after the other secondary had been chosen. C has no value and
  // keeps its initial result.
  for (const point of points().slice(0, 2)) formulas.setResult(point, data.event.targets[0], value, false, [value], 1);
  expect(points().map(({ description, result }) => `${description}${result}`)).toEqual(['普通1', '高级2', '高级1']);
});

it.each([
  [MeasureBatchsInputComponent, '高级'],
  [MeasureBatchsInputV1Component, '普通'],
])('a secondary is chosen for all targets, or for one (%#)', (version, second) => {
  const { entry, open, points } = measuring(
    [{ formula: 2, ...kinds }, { formula: 2, ...kinds }, { formula: 2 }],
    version,
  );
  open('A');
  entry.setChildrenInfo(0, 1);
  open('A');
  // The third target has no secondaries, so its description stays empty in both versions.
  expect([0, 1, 2].map((target) => points(target)[0].description)).toEqual(['高级', second, '']);
});

it('a target without a kind of that name keeps its own, also at the next marker', () => {
  const own = { secondaries: ['石材', '普通'].map((name) => ({ name })) };
  const { entry, open, points } = measuring([
    { formula: 2, ...kinds },
    { formula: 2, ...own },
  ]);
  open('A');
  // The second target has no '高级', so the name search finds nothing there and its choice is left
  // alone.
  entry.setChildrenInfo(0, 1);
  open('B');
  expect([0, 1].map((target) => points(target).map(({ description }) => description))).toEqual([
    ['高级', '高级'],
    ['石材', '石材'],
  ]);
});

it.each([
  [false, 2600],
  [true, 2610],
])('where design values may be typed anew (%s), a stored one of 2610 is then %i', (isAllowed, design) => {
  const { open, points } = measuring([{ formula: 4096 }]);
  Velmor.config.set({ 'biz:limitValue:change': isAllowed });
  open('A', '2900');
  // Stands for a point of B stored earlier with a design value that differs from the marker's
  // preset of 2600.
  points().push({ ...points()[0], geomeryPointId: 'B', limitValue: 2610 });
  open('B', '2600');
  open('C', '2700');
  expect(points().map(({ limitValue }) => limitValue)).toEqual([2900, design, 2700]);
});

it('the points of a marker share their own group, whatever that of the other targets', () => {
  const { open, points } = measuring([
    { formula: 32, singleGroup: 2 },
    { formula: 32, singleGroup: 2 },
  ]);
  points(1).push({ geomeryPointId: 'Z', groupIndex: 4, values: ['1'] } as TargetValuePoint);
  open('A');
  // Groups are numbered for each target by itself: the first starts at 1, while the second goes on
  // from the stored 4 to 5. Both points of marker A get the same number.
  expect([0, 1].map((target) => points(target).map(({ groupIndex }) => groupIndex))).toEqual([
    [1, 1],
    [4, 5, 5],
  ]);
});

it('consecutive markers fill a group before the next begins', () => {
  const { open, type, points } = measuring([{ formula: 4, singleGroup: 2 }]);
  for (const id of 'ABC') {
    open(id);
    type('1');
  }
  expect(points().map(({ groupIndex }) => groupIndex)).toEqual([1, 1, 2]);
});

it('a key that comes before the rebuild goes to the new marker', () => {
  const { open, tap, type, stored } = measuring([{ formula: 2 }]);
  open('A');
  type('1');
  tap('B');
  // The 2 forces the pending rebuild at once, so it is written to B and not to A. That rebuild
  // must also cancel the timer: if it fired later, the cursor would be reset and 4 would replace
  // 23 instead of extending it.
  type('2 3');
  vi.advanceTimersByTime(50);
  type('4');
  expect(stored()).toBe('1/234');
});

it('stores its point also when a save has dropped the empty library', () => {
  const { data, open, type } = measuring([{ formula: 2 }]);
  data.matter.libraries = [];
  open('A');
  type('5');
  expect(data.matter.libraries[0].targets[0].values[0].values).toEqual(['5']);
});

it.each([
  [undefined, '4'],
  [100, '4'],
  [80, '2'],
])('with a required rate of %s a switch fails as %s', (qualifiedRate, code) => {
  const { entry, open, stored } = measuring([{ ...merged(''), formula: 8192, qualifiedRate }]);
  open('A');
  // An empty slot counts as passed, so the first flip makes it fail. A missing rate is taken as
  // 100, where a failure is stored as 4; at 80 it is 2.
  entry.change(entry.inputs[0], undefined, 1);
  open('A');
  expect(stored()).toBe(`1,${code}`);
  // The row is read from `inputs` again, since opening the marker has rebuilt the rows.
  entry.change(entry.inputs[0], undefined, 1);
  expect(stored()).toBe('1,1');
});

it('the clear key takes back a new marker and leaves its slot alone', () => {
  const { entry, open, type, stored } = measuring([{ formula: 2 }]);
  const removed = vi.fn();
  onTestFinished(Velmor.events.on('remove:point', removed)!);
  Object.assign(entry, { isNew: true });
  open('A');
  type('5');
  entry.onKey('');
  // The clear key only announces the removal, once; the typed 5 is still in its slot.
  expect([stored(), removed.mock.calls.length]).toEqual(['5', 1]);
});
