/*
 * Checks how edits to a matter change its points, and what then remains in the local store.
 * `measuring` builds a matter in memory, and `add` puts points straight into it. The functions
 * under test mostly change these objects in place, so the expectations read the same references
 * afterwards. Tests that concern the store must first write the matter with `storeMatter`, and
 * wait for each write through `done`.
 */
import { firstValueFrom, lastValueFrom, type Observable } from 'rxjs';
import { beforeEach, describe, expect, it } from 'vitest';
import type { Api } from '@app/api/api';
import type { LibraryTarget } from '@app/api/v2/checks/library.model';
import { AppConfig } from '@app/core/app-config';
import { LocalMeasure } from '@app/core/local/modules/local-measure';
import { Velmor } from '@app/core/velmor';
import { CURRENT_VERSION, MeasureFormulaService } from '../formula/measure-formula.service';
import type { BatchSelection } from '../select/batch-selection.model';
import { checkLeaving } from './entry-rules';
import {
  dropPoints,
  isAllWell,
  judgeMatter,
  pointsAt,
  setAllWell,
  undoAllWell,
  withdrawVerdicts,
} from './matter-edits';
import { deleteUnusedGeometry, storeMatter } from './store-matter';

const formulas = new MeasureFormulaService(CURRENT_VERSION);
/**
 * The default value matters: `lastValueFrom` rejects when an observable completes without having
 * emitted.
 */
const done = (work: Observable<unknown>) => lastValueFrom(work, { defaultValue: undefined });
let local: LocalMeasure;

// Each test gets a `LocalMeasure` of its own, as the count of stored batches below must not
// include those of another test.
beforeEach(() => {
  Velmor.config = new AppConfig();
  local = new LocalMeasure({} as Api, 'STUVK', Velmor.uuid(), 1, 'biz1', 1, 1);
});

/** Two targets of at most 8, of which the first is chosen. */
function measuring(formula = 2, floor = 'floor1', roleType = 2) {
  // Both targets get a value record in `entry`, but only the first is in `event.targets` and
  // `targetValues`. The second shows whether an edit leaves alone what wasn't chosen.
  const [region, library] = [{ id: floor }, { id: 'walls' }];
  const targets = ['chosen', 'other'].map((id): LibraryTarget => ({
    id,
    name: id,
    formula,
    flags: 1,
    warpOperate: 2,
    warpValue: '8',
    maxRate: 1.5,
  }));
  const batch = local.newBatch(region, library);
  const matter = local.newMatter(batch.id, region, library, null, roleType);
  const entry = local.newLibraryValue(matter, region, library.id);
  const values = targets.map(({ id }) => local.newTargetValue(entry, region, id));
  const event = { region, library, targets: [targets[0]] };
  const data = { event, batch, matter, targetValues: [values[0]] } as BatchSelection;
  // Changes the very point that `newTargetValuePoint` has put into the value record, so the texts
  // and the group show up in `chosen.values` too.
  const add = (target: number, marker: string, texts: string[], groupIndex = 1) =>
    Object.assign(local.newTargetValuePoint(values[target], marker, ''), { values: texts, groupIndex });
  return { data, matter, entry, targets, chosen: values[0], add };
}

describe('judging a matter', () => {
  it('gives no verdict to a point that waits for its value, unless it was set in advance', () => {
    const { chosen, targets, add } = measuring();
    add(0, 'measured', ['3']);
    add(0, 'begun', ['-']);
    for (const marker of ['waiting', 'preset']) add(0, marker, []);
    // Nothing has been judged here, and `withdrawVerdicts` only ever sets a result to 0. The 1 of
    // `measured` and `preset` is therefore what the points were created with; `preset` has no
    // value either, but its marker is in the set.
    withdrawVerdicts([chosen], [{ ...targets[0], flags: 0 }], new Set(['preset']));
    expect(chosen.values.map(({ result }) => result)).toEqual([1, 0, 0, 1]);
  });

  // The columns are `keepsBegun`, the formula, the typed texts, the results left and, if given,
  // `singleGroup2`. An empty list of results means that judging removed the point; a 0 means that
  // it stayed but still waits for values, as with two of three texts once `singleGroup2` is `3/5`.
  it.each([
    [true, 64, ['3', '', ''], [0]],
    [true, 64, ['3', '4', ''], [1]],
    [true, 64, ['3', '4', ''], [0], '3/5'],
    [true, 8, ['3', '', ''], [0]],
    // Only the reference value that the point before left.
    [true, 8, ['', '', '3'], []],
    [false, 64, ['3', '', ''], []],
  ])(
    'keeps the points that were begun: %s, of formula %i with %j: %j',
    (keepsBegun, formula, values, results, singleGroup2 = '') => {
      const { data, chosen, targets, add } = measuring(formula);
      add(0, 'begun', values);
      // No marker is given, so only `keepsBegun` can hold an incomplete point: `judgeTarget` then
      // treats the point's own marker as the one in hand. Withdrawing must come second, or judging
      // would set the results again.
      judgeMatter(data, { formulas, defaultResult: 1, strict: false, keepsBegun });
      withdrawVerdicts([chosen], [{ ...targets[0], flags: 0, singleGroup2 }], new Set());
      expect(chosen.values.map(({ result }) => result)).toEqual(results);
    },
  );

  // In group 1, 100 and 120 lie 20 apart where 8 is allowed, so both burst, while the 100 alone in
  // group 2 passes. The empty point in hand stays with the default result 1 and counts in the
  // rate: 2 of 4 pass, which gives 0.5.
  it('keeps a burst within its group, and drops empty points but for those in hand', () => {
    const { data, chosen, add } = measuring(4);
    add(0, 'a', ['100'], 1);
    add(0, 'b', ['100'], 2);
    add(0, 'left', [''], 2);
    add(0, 'c', ['120'], 1);
    add(0, 'in hand', [''], 3);
    judgeMatter(data, { formulas, defaultResult: 1, marker: { id: 'in hand' }, strict: false });
    const results = chosen.values.map(({ geomeryPointId, result }) => [geomeryPointId, result]);
    expect(Object.fromEntries(results)).toEqual({ a: 4, b: 1, c: 4, 'in hand': 1 });
    expect(chosen.rate).toBe(0.5);
  });

  // Being strict overrides the marker, so the chosen target ends without a judged point in both
  // cases. It leaves the matter only if it has no point of another kind, hence the difference
  // between 1 and 2. The other target stays since it isn't among the chosen ones.
  it.each([
    [1, ['other']],
    [2, ['chosen', 'other']],
  ])('strictly, with an empty point of kind %i, leaves %j', (dataType, left) => {
    const { data, entry, add } = measuring(4);
    add(0, 'a', []).dataType = dataType;
    judgeMatter(data, { formulas, defaultResult: 1, marker: { id: 'a' }, strict: true });
    expect(entry.targets.map(({ targetId }) => targetId)).toEqual(left);
  });
});

// The 9 exceeds the limit of 8 and gets result 2, which doesn't keep the selection from being all
// well: `isAllWell` looks only for the pass marker. The second `setAllWell` finds that marker and
// adds none, so there are two results, not three.
it('marks a selection as measured once, and takes back nothing else', () => {
  const { data, chosen, add } = measuring();
  add(0, 'a', ['9']);
  setAllWell(data, local);
  setAllWell(data, local);
  judgeMatter(data, { formulas, defaultResult: 1, strict: false });
  expect([isAllWell(data), chosen.values.map(({ result }) => result)]).toEqual([true, [2, 1]]);
  undoAllWell(data);
  expect([isAllWell(data), chosen.values.map(({ values }) => values)]).toEqual([false, [['9']]]);
});

it.each([
  ['nothing else', false],
  ['another target', true],
  ['another floor', true],
  ['a stashed floor', true],
])('deleting a point at which %s was measured keeps its place: %s', async (other, isKept) => {
  const { data, matter, entry, add } = measuring();
  add(0, 'a', ['3']);
  entry.libraryExtends = [{ geomeryPointId: 'a', fields: [] }];
  // A separate matter on another floor, with a point at the same marker. It counts only in the
  // cases that store it, as a current or a stashed matter.
  const above = measuring(2, 'floor2');
  above.add(0, 'a', ['4']);
  if (other === 'another target') add(1, 'a', ['5']);
  if (other === 'another floor') await done(local.matters.addOrUpdate(above.matter));
  if (other === 'a stashed floor') await done(local.stashMatters.addOrUpdate(above.matter));
  await done(storeMatter(local, matter));
  await done(local.localGeo.addOrUpdate({ id: 'a', uniqueId: 'plan', group: '', geometry: '0,0' }));

  dropPoints(data, 'a');
  // Both run at the same time, so the outcome must not depend on which one finishes first.
  await Promise.all([done(storeMatter(local, matter)), done(deleteUnusedGeometry(local, 'a', matter))]);
  expect(!!(await firstValueFrom(local.localGeo.get('a')))).toBe(isKept);
  // The form stays as long as any target of the library has a value at the marker, so it shares
  // the fate of the other target's point. Other floors don't affect this matter.
  const left = other === 'another target' ? 1 : 0;
  expect([pointsAt(matter, 'a').length, entry.libraryExtends.length]).toEqual([left, left]);
});

it('deletes a batch with the last of its matters', async () => {
  // The same floor and library but different role types give two matters. Only the first batch is
  // stored, and the expected counts hold only if both matters belong to it.
  const checks = [measuring(), measuring(2, 'floor1', 1)];
  await done(local.batchs.addOrUpdate(checks[0].data.batch));
  for (const { matter } of checks) await done(storeMatter(local, matter));
  const batches = [];
  for (const { matter } of checks) {
    // Storing a matter without libraries stands for emptying it. After the first, the other still
    // holds the batch, so the count is 1; after the second it is 0.
    await done(storeMatter(local, { ...matter, libraries: [] }));
    batches.push((await firstValueFrom(local.batchs.findAll())).length);
  }
  expect(batches).toEqual([1, 0]);
});

// The third and fourth cases both leave the second target empty. For formula 32 `checkLeave` asks
// to confirm, which `checkLeaving` looks at before `remove`, so the answer is `incomplete` instead
// of `half`.
it.each([
  [16, ['3', '4'], ['5', '6'], 'free'],
  [16, ['', ''], ['', ''], 'empty'],
  [16, ['3', '4'], ['', ''], 'half'],
  [32, ['3'], [''], 'incomplete'],
])('leaving a point of formula %i with %j and %j is %s', (formula, first, second, leaving) => {
  const { targets, add } = measuring(formula);
  const rows = [first, second].map((texts, index) => {
    const value = add(index, 'a', texts);
    // Without `isOptional` both rows are needed, even the one with no value.
    return { target: targets[index], value, values: [value] };
  });
  expect(checkLeaving(formulas, rows, true)).toBe(leaving);
});
