/*
 * Checks `WeeklyUpdate` on plain objects, without server or tables: what is typed, chosen or
 * graded has to come out of `toSave` with the right level, and an update built from that row has
 * to agree. The tests share the fixtures, so the class must not change what it is given.
 */
import type { LibraryRecord } from '@app/api/v2/checks/library.model';
import type { DangerousProject } from '@app/api/v2/safety/dangerous.model';
import { WeeklyUpdate } from './weekly-update';
import { newWorkRecord } from './work-record';

/**
 * 'foreign' overrides the category and so gives no row; 'depth' and 'work' become rows 0 and 1.
 * '6' matches 'deep', while '4' matches no target.
 */
const libraries = [
  { id: 'depth', targets: [{ id: 'deep', name: '深', target: 1, warpOperate: 4, warpValue: '5', options: 2 }] },
  { id: 'work', targets: [{ id: 'calm', name: '养护', target: 2, options: 4 }] },
  { id: 'foreign', categoryId: 'scaffold', targets: [] },
].map((library) => ({ name: library.id, categoryId: 'pit', flags: 2, ...library })) as LibraryRecord[];

const downloaded = {
  id: 'p',
  status: 1,
  libCategoryId: 'pit',
  dynamicLevel: 1,
  nextPlan: '旧计划',
  lastModificationTime: '2026-01-01',
  details: [{ libraryId: 'depth', libraryName: '旧名', value: '2' }],
  records: [{ id: 'sent' }],
  record: { id: 'fresh', dangerousId: 'p', action: 2, gradeDetailRecord: [] },
} as unknown as DangerousProject;

// The downloaded '2' does not fill a row, as rows take their values from a waiting update alone.
it('goes on from an update that waits, and saves it again as it was', () => {
  const first = new WeeklyUpdate(downloaded, libraries);
  expect(first.isFilled).toBe(false);
  first.changeTarget('6', first.rows[0]);
  first.setPlan('新计划');
  first.setWorkRecord(newWorkRecord('p', 'daily'));
  const waiting = first.toSave();

  expect(waiting).not.toHaveProperty('lastModificationTime');
  expect(waiting).toMatchObject({
    dynamicLevelName: 'B',
    nextPlan: '新计划',
    details: [
      { libraryName: '旧名', value: '6', targetId: 'deep' },
      { libraryId: 'work', value: null, targetId: '' },
    ],
    records: [{ id: 'sent' }, first.record],
  });
  expect(first.toSave()).toEqual(waiting);
  // The waiting row holds both work records, but only the one without an id is taken over, so it
  // is not added twice.
  expect(new WeeklyUpdate(downloaded, libraries, waiting).toSave()).toEqual(waiting);
  expect(new WeeklyUpdate(downloaded, libraries).toSave().record!.id).not.toBe(waiting.record!.id);
});

it('takes the gravest of the rows that have a target', () => {
  const update = new WeeklyUpdate(downloaded, libraries);
  const [depth, work] = update.rows;
  const levels = [
    () => update.choose(work.library.targets[0], work),
    () => update.changeTarget('6', depth),
    () => update.changeTarget('4', depth),
    () => update.choose(undefined, work),
  ].map((change) => (change(), update.value.dynamicLevel));
  // A lower number is graver: 'calm' gives 4, 'deep' joins with 2, '4' drops 'deep' again, and
  // with no target left there is no level.
  expect(levels).toEqual([4, 2, 4, undefined]);
});

it('keeps grades and rows alike, and its level after a mere look at the grading', () => {
  const update = new WeeklyUpdate(downloaded, libraries);
  // No row has a target yet, so the level 1 of the download stays.
  update.takeGrades(update.forGrading().record!.gradeDetailRecord!);
  expect(update.value.dynamicLevel).toBe(1);

  const [depth, work] = update.forGrading().record!.gradeDetailRecord!;
  update.takeGrades([depth, { ...work, targetId: 'calm', options: 4, situation: '养护' }]);
  // Typed after the grading: `toSave` renews the entries from the rows, so '7' shows in both lists
  // and 'deep' makes the level 2.
  update.changeTarget('7', update.rows[0]);
  expect(update.toSave()).toMatchObject({
    details: [{ value: '7' }, { value: '养护' }],
    record: { dynamicLevel: 2, gradeDetailRecord: [{ situation: '7' }, { situation: '养护' }] },
  });
});

it('leaves no trace of an elimination in a later save', () => {
  const update = new WeeklyUpdate(downloaded, libraries);
  expect(update.toEliminate()).toMatchObject({ status: 2, record: { action: 4 } });
  expect(update.toSave()).toMatchObject({ status: 1, record: { action: 2 } });
});

// A missing list is treated as an empty one: the number is kept, while the level 1 of the download
// gives way to none.
it('takes a number for a library that has no targets', () => {
  const update = new WeeklyUpdate(downloaded, [{ ...libraries[0], targets: undefined! }]);
  update.changeTarget('6', update.rows[0]);
  expect(update.toSave()).toMatchObject({ dynamicLevel: undefined, details: [{ value: '6', targetId: '' }] });
});
