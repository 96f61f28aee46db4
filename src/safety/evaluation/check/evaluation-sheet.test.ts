/*
 * Tests the evaluation sheet against real local tables: when photos are missing, what a save
 * writes and removes, and how records that were cut off hold back cleaning and upload. Each test
 * gets a task with a new id, filled with one category, one subcategory, two targets and two
 * options. The tests rate by changing the sheet's target objects directly, as the pages do, and
 * then look into the tables.
 */
import { firstValueFrom } from 'rxjs';
import type { Api } from '@app/api/api';
import { FAILS_STANDARD } from '@app/api/v2/safety/safety-evaluation.model';
import { AppConfig } from '@app/core/app-config';
import { readKeptForms, type KeptForm } from '@app/core/local/kept-forms';
import { LocalTable } from '@app/core/local/local-table';
import { Receipts } from '@app/core/local/transfer/receipts';
import { UploadQuestion } from '@app/core/local/transfer/upload-question';
import { Velmor } from '@app/core/velmor';
import { VelmorEvent } from '@app/core/velmor-event';
import { LocalSafetyEvaluation } from '../local-safety-evaluation';
import { EvaluationSheet, type RatedTarget } from './evaluation-sheet';

new VelmorEvent();
Velmor.config = new AppConfig();

/**
 * The id is that of the category plus five characters: a save cuts them off, and 'C00001' leads to
 * the category 'C'.
 */
const subCategory = { id: 'C00001', name: '临边', children: [] };

async function newTask() {
  const local = new LocalSafetyEvaluation({} as Api, 'STUVK', Velmor.uuid(), 'STUVK010010000100001');
  // T1 gets the flags 0 and T11 the flags 1, so only T11 asks for photos. One id begins with the
  // other, so that a match by mere beginning would mix up their photo groups.
  const targets = ['T1', 'T11'].map((id, flags) => ({ id, name: id, flags, formula: 1 }));
  await firstValueFrom(local.libraries.set([{ id: 'L', name: 'L', categoryId: subCategory.id, targets }]));
  await firstValueFrom(
    local.libraries.categories.set([{ id: 'C', name: '防护', weights: 60, children: [subCategory] }]),
  );
  await firstValueFrom(
    local.dir.set([1, FAILS_STANDARD].map((id) => ({ id, name: '', shouldScore: 5, realScore: 5 % id }))),
  );
  const open = () => firstValueFrom(EvaluationSheet.open(local, subCategory));
  const sheet = await open();
  const photo = (group: string) =>
    firstValueFrom(local.files.addOrUpdate({ id: group, uniqueId: group, group, name: '' }));
  // Stores the photo of a problem and returns its record, which is in no table yet: a test must
  // put it into the target's `problems` and save the sheet.
  const problem = async (target: RatedTarget, id: string) => {
    const group = `${sheet.photoGroup(target)}-${id}`;
    await photo(group);
    return local._newTargetValuePoint({ id: 'R' }, target, id, group, 1, 1, 'floor', id);
  };
  /** The app has ended while a new record with these photos was open. */
  const cutOff = async (group: string) => {
    // The form is written straight into the table, past the running app, and names the photo group
    // that it owns; reading the kept forms afterwards makes it known as after a new start.
    const form = { id: group, table: local.files.table, group, ownsPhotos: true, said: {} };
    await firstValueFrom(new LocalTable<KeptForm>('kept_forms').append([form]));
    await readKeptForms();
  };
  return { local, open, sheet, photo, problem, cutOff, targets: sheet.items[0].targets };
}

describe('the ratings of a subcategory', () => {
  it('need check photos only where the target asks for them and does not fail', async () => {
    const { sheet, photo, problem, targets } = await newTask();
    targets[0].scoreType = 1;
    targets[1].scoreType = FAILS_STANDARD;
    expect(await sheet.lacksPhotos()).toBe(false);
    // This photo lies in the group of T11 followed by "-P", not in that of T11 itself. It
    // therefore doesn't count as a check photo once the target passes, and the sheet still lacks
    // one.
    await problem(targets[1], 'P');
    targets[1].scoreType = 1;
    expect(await sheet.lacksPhotos()).toBe(true);
    await photo(sheet.photoGroup(targets[1]));
    expect(await sheet.lacksPhotos()).toBe(false);
  });

  it('keep their records when they change, and lose a deleted problem with its photos', async () => {
    const { local, open, sheet, problem, targets } = await newTask();
    targets[1].scoreType = FAILS_STANDARD;
    targets[1].problems = [await problem(targets[1], 'P1'), await problem(targets[1], 'P2')];
    await sheet.save();
    const [first] = await firstValueFrom(local.loadSafetyEvaluationData.findAll());

    const again = await open();
    again.items[0].targets[0].scoreType = 1;
    // Takes out P1 and leaves P2, in a sheet that was restored from the tables and not in the one
    // that saved them.
    again.items[0].targets[1].problems!.shift();
    const receipts = new Receipts(local.loadSafetyEvaluationProblem);
    const sent = await firstValueFrom(local.loadSafetyEvaluationProblem.findAll());
    // While the problems are announced as sent, P1 must not be deleted and the whole save is
    // refused. Once the announcement is withdrawn, the same save goes through.
    await firstValueFrom(receipts.announce(sent));
    await expect(again.save()).rejects.toMatchObject({ msg: expect.stringContaining('不能删除') });
    await firstValueFrom(receipts.withdraw(sent));
    await again.save();
    // The earlier record of T11 comes back with its id and all other fields, and T1 has got a new
    // one with the weights 60 of the category.
    expect(await firstValueFrom(local.loadSafetyEvaluationData.findAll())).toMatchObject([
      first,
      { targetId: 'T1', weights: 60 },
    ]);
    expect(await firstValueFrom(local.loadSafetyEvaluationProblem.findAll())).toMatchObject([{ id: 'P2' }]);
    expect(await firstValueFrom(local.files.findAll())).toMatchObject([{ group: expect.stringMatching(/P2$/) }]);
  });

  it('leave the photo of a new problem that the end of the app has cut off', async () => {
    const { local, sheet, problem, cutOff, targets } = await newTask();
    // Only the group is used: the record never gets into the target's list, so that nothing but
    // the kept form speaks for the photo when the save clears up.
    const { groupId: group } = await problem(targets[1], 'P');
    await cutOff(group);
    targets[1].scoreType = FAILS_STANDARD;
    await sheet.save();
    expect(await firstValueFrom(local.files.findAll())).toMatchObject([{ group }]);
  });

  it('are not sent before the user has told what becomes of others that were cut off', async () => {
    const { local, sheet, cutOff, targets } = await newTask();
    targets[0].scoreType = 1;
    await sheet.save();
    await cutOff('another subcategory');
    // The callbacks of the upload are turned into a promise, so that its failure can be awaited as
    // a rejection.
    const upload = new Promise((done, fail) => local.upload(() => undefined, done, fail));
    await expect(upload).rejects.toBeInstanceOf(UploadQuestion);
  });
});
