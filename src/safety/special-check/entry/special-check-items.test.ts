/*
 * Tests how special check answers are refused, stored, read back and made ready for upload, with
 * an empty `Api` and a fresh id for each test. `save()` is the common path: it opens the check,
 * reads the items, lays the answers over them, writes, stores and opens the check again. Its
 * result therefore comes from a new opening and not from the matter that was just written.
 */
import { firstValueFrom } from 'rxjs';
import type { Api } from '@app/api/api';
import type { LibraryRecord, LibraryTarget } from '@app/api/v2/checks/library.model';
import type { SpecialCheckTask } from '@app/api/v2/safety/special-check.model';
import { AppConfig } from '@app/core/app-config';
import { Velmor } from '@app/core/velmor';
import { VelmorEvent } from '@app/core/velmor-event';
import { LocalSpecialCheck, SaveMode } from '../local-special-check';
import { readItems, refusalOf, writeItems, type SpecialCheckItem } from './special-check-items';

const project = 'STUVK0100100001';
/**
 * The ids 1, 2 and 12 share digits: a search for "1" within the text "2,12" would wrongly find the
 * first option.
 */
const tags = JSON.stringify([1, 2, 12].map((id) => ({ id, name: `选项${id}` })));
const company = { id: 'U', name: '宏筑' };
/**
 * The place is appended to the project's id, so "00002" gives a region below the project.
 */
const problemAt = (place: string) => ({
  passStatus: '4',
  problem: { region: { id: project + place, name: place }, company },
});
/**
 * Target ids are the library's id and the index, such as L0 and L1. The spread comes last, so a
 * test can replace the defaults.
 */
const libraryOf = (id: string, ...targets: Partial<LibraryTarget>[]) =>
  ({ id, targets: targets.map((target, index) => ({ id: `${id}${index}`, name: '项', ...target })) }) as LibraryRecord;

let local: LocalSpecialCheck;
const open = () => firstValueFrom(local.openCheck({ projectId: project } as SpecialCheckTask, 2));

/**
 * Answers belong to items by position. An item without an answer is written as it was read.
 */
async function save(library: LibraryRecord, mode: number, ...answers: Partial<SpecialCheckItem>[]) {
  const check = await open();
  const items = readItems(local, library, check.matter).map((item, index) => ({ ...item, ...answers[index] }));
  writeItems(local, library, items, check.matter, mode);
  await local.saveAnswers(check);
  return (await open()).matter;
}

beforeEach(() => {
  new VelmorEvent();
  Velmor.config = new AppConfig();
  local = new LocalSpecialCheck({} as Api, 'STUVK', project, Velmor.uuid());
});

// The last two columns are the refusals on saving and on stashing. A problem without place or unit
// is refused in both modes, any other lack only on saving. The number 0 counts as an answer,
// because its text is not empty. A text item starts with the conclusion 2, so `options: 1` demands
// a photo from it as soon as it is filled.
it.each<[Partial<LibraryTarget>, Partial<SpecialCheckItem>, string?, string?]>([
  [{}, {}, '未选择检查结论'],
  [{ options: 1 }, { passStatus: '2' }, '未录入检查照片'],
  [{ options: 1 }, { passStatus: '1' }],
  [{}, { passStatus: '4' }, '未选择问题部位', '未选择问题部位'],
  [{}, { passStatus: '4', problem: { region: { id: project } } }, '未选择责任单位', '未选择责任单位'],
  [{ flags: 2, singleGroup: 1 }, {}, '未选择检查结论'],
  [{ flags: 2, singleGroup: 1 }, { value: '是' }, '未填写备注'],
  [{ flags: 4 }, { value: '' }, '未选择检查结论'],
  [{ flags: 4, options: 1 }, { value: '好' }, '未录入检查照片'],
  [{ flags: 8, options: 1 }, { value: 0 }],
  [{ flags: 64, tags: '公区,毛坯' }, {}, '未选择检查结论'],
  [{ flags: 128 }, {}, '未选择检查结论'],
])('refuses %j answered %j as it should', async (target, answer, onSave, onStash) => {
  const [item] = readItems(local, libraryOf('L', target), (await open()).matter);
  const told = [SaveMode.Submitted, SaveMode.Stashed].map((mode) =>
    refusalOf([{ ...item, ...answer }], mode, new Set()),
  );
  // An undefined text stays undefined, which stands for no refusal. The name 项 is the default from
  // `libraryOf`.
  expect(told).toEqual([onSave, onStash].map((text) => text && `[项]${text}！`));
});

it('stores each kind of answer in its own form, and reads it back', async () => {
  const library = libraryOf(
    'L',
    { flags: 2, extend: '有-无' },
    { flags: 8 },
    { flags: 64, tags },
    { flags: 16 },
    {},
    {},
  );
  // Leaves out option 1, so that 2 and 12 are chosen.
  const selected = JSON.parse(tags).slice(1);
  const answers = [
    { value: '无', remark: '待补' },
    { value: 0 },
    { selected },
    {},
    { passStatus: '1' },
    problemAt('00002'),
  ];
  const matter = await save(library, SaveMode.Stashed, ...answers);
  // The yes/no item keeps the numeric 2 it began with, while chosen conclusions are strings. The
  // fourth item has no answer and is still written, with null as its one value.
  expect(
    local.flatMatterChildCollection(matter).values.map((one) => [one.values, one.problemLevel, one.result]),
  ).toEqual([
    [['无'], 2, 1],
    [[0], null, 1],
    ['2,12', null, 1],
    [[null], null, 1],
    [[], '1', 1],
    [[], '4', 4],
  ]);
  // Compares just the fields given in `answers`, so the empty entry accepts whatever was read for
  // the unanswered item.
  expect(readItems(local, library, matter)).toMatchObject(answers);
});

it('leaves nothing at the place from which an item has moved', async () => {
  const library = libraryOf('L', {});
  // The expected list has one entry and must match in length, so a record left at the former place
  // would fail the test. The passing answer, with an empty place, ends at the project itself.
  for (const [answer, place] of [
    [problemAt('00001'), '00001'],
    [problemAt('00002'), '00002'],
    [{ passStatus: '2' }, ''],
  ] as const)
    expect((await save(library, SaveMode.Submitted, answer)).libraries).toMatchObject([{ regionId: project + place }]);
});

it('has something to upload only while every library is saved', async () => {
  const [first, empty] = [libraryOf('A', {}), libraryOf('B')];
  await firstValueFrom(local.libraries.set([first, empty]));
  const state = () => Promise.all([local.hasOffline(), local.hasOfflineAndStash()].map((one) => firstValueFrom(one)));

  await save(first, SaveMode.Submitted, { passStatus: '2' });
  expect(await state()).toEqual([false, true]);
  // Library B has no targets, so `writeItems` adds a bare value for it. Without that the check
  // would never count as complete.
  await save(empty, SaveMode.Submitted);
  expect(await state()).toEqual([true, true]);
  // Stashing the first library again replaces its submitted state, so the check is no longer
  // ready.
  await save(first, SaveMode.Stashed);
  expect(await state()).toEqual([false, true]);
});

it('keeps the checkers that are chosen before its first answers, and dates the check by these', async () => {
  const people = [{ id: '7', name: '孙立平' }];
  await local.saveAttending(people);
  // A second instance with the same `bid` shows that the people were stored and not just held in
  // memory.
  const again = new LocalSpecialCheck({} as Api, 'STUVK', project, local.bid!);
  expect(await firstValueFrom(again.attendingNext())).toEqual(people);
  // Chosen people alone make neither a stored check nor anything to upload.
  expect([await firstValueFrom(again.storedCheck()), await firstValueFrom(again.hasOfflineAndStash())]).toEqual([
    undefined,
    false,
  ]);
  await again.clear();
  expect(await firstValueFrom(local.attendingNext())).toBeUndefined();
});
