/*
 * Runs score sheets against a LocalSecMonth store and compares their items with worked figures.
 * newTask stores one item of 5 points with two problems, and returns a live sheet together with a
 * function that builds another sheet from what is stored. Comparing the two shows that keys and
 * ticks reach the store as well as memory. The table at the end checks categoryScore with plain
 * objects and needs no sheet.
 */
import { firstValueFrom } from 'rxjs';
import type { Api } from '@app/api/api';
import type { LibraryRecord } from '@app/api/v2/checks/library.model';
import { AppConfig } from '@app/core/app-config';
import { Velmor } from '@app/core/velmor';
import { VelmorEvent } from '@app/core/velmor-event';
import { LocalSecMonth } from '../local-sec-month';
import { categoryScore } from './category-score';
import { ScoreSheet } from './score-sheet';

new VelmorEvent();
Velmor.config = new AppConfig();

const region = { id: 'STUVK010010000100001', name: '一期' };
/**
 * The 3 and 4 points make 7, more than the item's 5, so ticking both problems reaches the cap.
 */
const problems = [3, 4].map((weights) => ({ id: `P${weights}`, name: `P${weights}`, weights, formula: 1 }));
const library: LibraryRecord = { id: 'S00001', name: '围挡', categoryId: 'S', flags: 1, weights: 5, targets: problems };

async function newTask(changes: Partial<LibraryRecord> = {}) {
  // The API is an empty object: a call to one of its methods would throw, so these tests have to
  // get by on local data.
  const local = new LocalSecMonth({} as Api, 'STUVK', region.id, Velmor.uuid());
  await firstValueFrom(local.libraries.set([{ ...library, ...changes }]));
  const open = () => firstValueFrom(ScoreSheet.open(local, 'S', { region, roleType: 2 }));
  const sheet = await open();
  return { local, open, sheet, item: sheet.items[0] };
}

describe('a score sheet', () => {
  it.each([
    ['plus', 0, 5],
    ['minus', 0, 5],
    ['minus minus', -1, 6],
    ['5 plus', '5', 0],
    ['1 2', '1', 4],
    ['.', null, ' - '],
    ['+/-', null, ' - '],
    ['0 . 1 plus', 1.1, 3.9],
    ['2 .', '2.', 3],
    ['0 4', '4', 1],
    ['3 +/-', '-3', 8],
    ['3 +/- x', '-3', 8],
    ['3 x', null, ' - '],
  ])('takes "%s" as %s, also when it is opened again', async (keys, avgDescribe, actual) => {
    const { local, open, sheet, item } = await newTask();
    // In "0 . 1 plus" the text grows from "0" over "0." to "0.1", and plus makes it 1.1, which
    // leaves 3.9 of 5. In "1 2" the second key would give 12, so "1" stays.
    for (const key of keys.split(' '))
      if (key === 'plus' || key === 'minus') sheet[key](item);
      else sheet.type(item, key);
    expect([item, (await open()).items[0]]).toMatchObject(Array(2).fill({ avgDescribe, actual }));
    // A refused first key creates no check, and "3 x" removes the one that "3" made, so a null
    // deduction goes with nothing left to upload.
    expect(await firstValueFrom(local.hasOffline())).toBe(avgDescribe !== null);
  });

  it('caps what ticks take off, and drops score, records and photos with the last tick', async () => {
    const { local, sheet, item } = await newTask();
    for (const problem of item.targets) sheet.tick(item, problem);
    const { id, libraries } = sheet.matter!;
    const [target] = libraries[0].targets;
    // Replaces the point that the tick left by one without the ticked-only status, which is what
    // hasRecords looks for.
    target.values = [local._newTargetValuePoint(region, target, 'mark', 'photos')];
    await firstValueFrom(local.matters.addOrUpdate(sheet.matter!));
    await firstValueFrom(local.files.addOrUpdate({ id: 'F', uniqueId: 'F', group: 'photos', name: 'F.jpg' }));
    expect(item.targets.map((problem) => sheet.hasRecords(item, problem))).toEqual([true, false]);

    sheet.untick(item, item.targets[1]);
    expect(item).toMatchObject({ avgDescribe: 5, actual: 0 });
    sheet.untick(item, item.targets[0]);
    // untick does not hand out the promise of its write, so the outcome has to be polled.
    await expect.poll(() => firstValueFrom(local.hasOfflineAndStash())).toBe(false);

    sheet.plus(item);
    expect(sheet.matter!.id).not.toBe(id);
  });

  it('takes the points of a problem off only once, however often it is ticked', async () => {
    const { sheet, item } = await newTask({ weights: 20 });
    const [three, four] = item.targets;
    // The first two steps make 3 + 4 = 7. The third unticks P3 and the last ticks it again; its
    // points are still counted, so the sum stays 7 and does not become 10.
    for (const step of [three, four, three, three]) sheet[step.checked ? 'untick' : 'tick'](item, step);
    expect(item.avgDescribe).toBe(7);
    sheet.untick(item, four);
    sheet.type(item, 'x');
    sheet.type(item, '4');
    // Clearing forgot which problems were counted, and the typed 4 then spoke for P3 alone, the
    // one still ticked. P4 therefore adds its points anew: 4 + 4 = 8.
    sheet.tick(item, four);
    expect(item.avgDescribe).toBe(8);
  });

  it('adds to what has gone up, up to the full score', async () => {
    const { local, open, sheet, item } = await newTask();
    sheet.type(item, '4');
    await firstValueFrom(local.uploaded.append([sheet.matter!]));
    await local.clearBatchs();
    const again = await open();
    const [scored] = again.items;
    expect(scored).toMatchObject({ avgDescribe: null, uploaded: 4, actual: 1 });
    // With 4 of 5 uploaded only 1 is left, so a typed 4 is refused and the 3 points of P3 are cut
    // to 1.
    again.type(scored, '4');
    expect(scored.avgDescribe).toBe(null);
    again.tick(scored, scored.targets[0]);
    expect(scored).toMatchObject({ avgDescribe: 1, actual: 0 });
  });

  it('keeps a problem that the user named, once, while its cleared deduction counts as missing', async () => {
    const { open, sheet, item } = await newTask();
    sheet.addProblem(item, '大门破损');
    sheet.addProblem(item, '大门破损');
    sheet.type(item, '');
    const again = await open();
    expect(again.items[0].targets.map(({ name, checked }) => `${name} ${checked}`)).toEqual([
      'P3 false',
      'P4 false',
      '大门破损 true',
    ]);
    expect([again.items[0].actual, again.lacksGuaranteeItem]).toEqual([5, true]);
  });
});

// 28.00 is 8 + 20, and 7.25 is the mean of 10 and 4.5. 4.50 is 9 shared between A and B, since
// B00009 has no item and C is not among the categories. 1.01 is 2.01 halved and rounded up.
it.each([
  [{}, '0'],
  [{ A00001: '2', A00002: '0' }, '28.00'],
  [{ A00001: undefined, B00001: '0.5' }, '7.25'],
  [{ A00001: '1', B00009: '1', C00001: '1' }, '4.50'],
  [{ A00001: '7.99', B00001: '5' }, '1.01'],
])('a category with the deductions %o shows %s', (deductions, shown) => {
  const items = Object.entries({ A00001: 10, A00002: 20, B00001: 5, C00001: 50 }).map(([id, weights]) => ({
    id,
    weights,
  }));
  const values = Object.entries<string | undefined>(deductions).map(([libraryId, avgDescribe]) => ({
    libraryId,
    avgDescribe,
  }));
  expect(categoryScore([{ id: 'A' }, { id: 'B' }], items, values)).toBe(shown);
});
