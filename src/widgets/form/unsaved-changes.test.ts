/*
 * Checks what becomes of a form and its photos when the app ends, when the user gives up and when
 * the record is saved. `open` builds a page with an injector of its own, and `restart` keeps the
 * open forms and reads them back without closing any page, so that the next `open` finds what was
 * kept. Only the dialogs, the navigator and the API are stood in for; forms, files and records go
 * through the app's own local tables. Leaving a page goes on after the call has returned, which is
 * why many results are polled for.
 */
import { createEnvironmentInjector, ElementRef, EnvironmentInjector, runInInjectionContext } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { firstValueFrom, of } from 'rxjs';
import type { Api } from '@app/api/api';
import { AppConfig } from '@app/core/app-config';
import { Dialogs } from '@app/core/dialogs';
import { isAnyFormKept, keepForms, keptForms, readKeptForms, type KeptForm } from '@app/core/local/kept-forms';
import { LocalFiles } from '@app/core/local/local-files';
import { LocalTable } from '@app/core/local/local-table';
import { LocalBizModule } from '@app/core/local/modules/local-biz-module';
import { noteRecordedTable } from '@app/core/local/recorded-tables';
import { UploadQuestion } from '@app/core/local/transfer/upload-question';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { VelmorEvent } from '@app/core/velmor-event';
import { cutOffSubject, UnsavedChanges, type Keeping } from './unsaved-changes';

new VelmorEvent();
Velmor.config = new AppConfig();

interface Draft {
  id: string;
  text: string;
}

/**
 * Made once for the whole run, because the table of cases below needs the same id in a record and
 * in the name of its group.
 */
const RECORD = Velmor.uuid();

class Records extends LocalBizModule {
  readonly visits = this.recorded<{ id: string }>(`visits_${this.regionId}`, () => of(true));
}

/**
 * Answers yes unless told otherwise, so `leave` goes through; its calls show whether the user was
 * asked.
 */
const confirm = vi.fn();
let files: LocalFiles;

beforeEach(() => {
  // A kept form's id begins with the name of its files table, so a new name for each test hides
  // the forms that earlier tests have left.
  files = new LocalFiles(null, '', `files_${Velmor.uuid()}`);
  confirm.mockReset().mockReturnValue(of(true));
  TestBed.configureTestingModule({ providers: [{ provide: Dialogs, useValue: { confirm } }] });
});

/** Opens a form that says `draft`, of a stored record where `isNew` is false. */
async function open(draft: Draft, how: Partial<Keeping<Draft>> = {}, localName = '') {
  // `page` is declared below, which works because `close` runs only later. Destroying the injector
  // fires the `DestroyRef` on which the form is given up.
  const nav = { close: () => page.destroy() } as Navigator;
  const page = createEnvironmentInjector(
    [
      { provide: Navigator, useValue: nav },
      { provide: ElementRef, useValue: new ElementRef({ localName }) },
    ],
    TestBed.inject(EnvironmentInjector),
  );
  const changes = runInInjectionContext(page, () => new UnsavedChanges(() => files));
  // `keep` may put the kept object into this field, so tests must read `draft` from the returned
  // form and not from what they passed in.
  const form = { draft, changes, page };
  changes.keep(form, 'draft', { isNew: true, group: ({ id }) => id, ...how });
  await firstValueFrom(changes.count());
  return form;
}

type Opened = Awaited<ReturnType<typeof open>>;

/** A window that answers the form. */
function openWindow({ page, changes }: Opened, text = '') {
  const window = { draft: { text } };
  // Takes no files: a window has no photos of its own and is kept as a part of its opener, here
  // under "pin". It shares the page's injector, and so goes with the page.
  runInInjectionContext(page, () => new UnsavedChanges()).keepWindow(window, 'draft', changes, 'pin');
  return window;
}

async function photograph(group: string): Promise<void> {
  const id = Velmor.uuid();
  await firstValueFrom(files.writeFile(id, 'photo'));
  await firstValueFrom(files.addOrUpdate({ id, uniqueId: id, group, name: `${id}.jpg` }));
}

/** The phone ends the app behind the camera, and the user starts it anew. */
async function restart(): Promise<void> {
  // No page is destroyed here, so nothing is given up: that is what sets the end of the app apart
  // from leaving the form.
  await keepForms();
  await readKeptForms();
}

const photos = async () => (await firstValueFrom(files.findAll())).length;
const settled = () => expect.poll(() => isAnyFormKept([files.table])).toBe(false);

describe('a form behind whose camera the app has ended', () => {
  // The text is entered after opening. Had the draft been opened with it, it would count as
  // unchanged.
  const typed = async (how?: Partial<Keeping<Draft>>) => {
    const form = await open({ id: 'first', text: '' }, how);
    form.draft.text = 'typed';
    await photograph('first');
    await restart();
  };

  it('comes back once, with its photo, and goes when it is given up', async () => {
    await typed();
    await open({ id: 'second', text: '' });
    // The app ends a second time, now behind the restored form. What "second" has taken must still
    // be there for "third", until it is given up.
    await readKeptForms();
    const again = await open({ id: 'third', text: '' });
    expect([again.draft, again.changes.group, await photos()]).toEqual([{ id: 'first', text: 'typed' }, 'first', 1]);
    again.changes.leave();
    await settled();
    expect([confirm.mock.calls.length, await photos()]).toEqual([1, 0]);
    expect((await open({ id: 'fourth', text: '' })).draft.id).toBe('fourth');
  });

  it('takes the photos of all its groups along, and no other', async () => {
    // "T1" stands for itself alone and "T1-*" for what begins with "T1-", so "T1-problem" goes and
    // "T12" stays.
    const { changes } = await open({ id: 'T1', text: '' }, { group: ({ id }) => [id, `${id}-*`] });
    for (const group of ['T1', 'T1-problem', 'T12']) await photograph(group);
    changes.leave();
    await expect.poll(() => firstValueFrom(files.findAll())).toMatchObject([{ group: 'T12' }]);
  });

  // The last value is the number of photos left. The subject is part of the form's id, so another
  // one does not even find the kept form, and its photo stays. The version is not: the form is
  // found, refused and dropped together with its photo.
  it.each([
    ['of another subject', { of: 'other' }, 1],
    ['of a later version', { version: 2 }, 0],
  ])('leaves a form %s alone', async (_, how, left) => {
    await typed();
    expect((await open({ id: 'second', text: '' }, how)).draft.text).toBe('');
    await expect.poll(photos).toBe(left);
  });

  it.each([
    ['leaves nothing behind where the user only looked', false, false],
    ['comes back for the photo that was being taken', true, true],
  ])('%s', async (_, isPhotographing, isKept) => {
    for (const isNew of [true, false]) await open({ id: `${isNew}`, text: '' }, { isNew });
    await keepForms(isPhotographing);
    await readKeptForms();
    // While the photo is being taken the form is in the list, yet `isAnyFormKept` says no, as
    // nothing would be lost. It says yes once a photo arrives in the group "true", which is the id
    // of the new form.
    expect(keptForms().some(({ table }) => table === files.table)).toBe(isKept);
    expect(await isAnyFormKept([files.table])).toBe(false);
    if (isKept) await photograph('true');
    expect(await isAnyFormKept([files.table])).toBe(isKept);
  });

  // The restored draft has the id "first" where the page was opened with "second". `keep`
  // therefore compares with the restored draft from then on; otherwise the id alone would pass for
  // something entered.
  it('counts as empty until something is told, also when it has come back', async () => {
    await open({ id: 'first', text: '' });
    await keepForms(true);
    await readKeptForms();
    const { draft } = await open({ id: 'second', text: '' });
    await restart();
    expect([draft.id, await isAnyFormKept([files.table])]).toEqual(['first', false]);
    draft.text = 'typed';
    await restart();
    expect(await isAnyFormKept([files.table])).toBe(true);
  });

  // The last value tells whether the user should get a toast on return and a question on leaving,
  // once each. The photo counts although the draft is unchanged, and a window counts only when its
  // text differs from what it opened with.
  it.each([
    ['nothing had been entered', async () => undefined, false],
    ['a photo was taken', () => photograph('first'), true],
    ['something was typed', async ({ draft }: Opened) => (draft.text = 'typed'), true],
    ['only a window was opened', async (form: Opened) => openWindow(form), false],
    ['a window says something', async (form: Opened) => (openWindow(form).draft.text = 'typed'), true],
  ])('comes back with a word, and asks before it closes, unless nothing was entered: %s', async (_, enter, isTold) => {
    const said = vi.fn();
    Velmor.events.on('message:toast', said, said);
    const form = await open({ id: 'first', text: '' });
    await enter(form);
    await keepForms(true);
    await readKeptForms();
    const { draft, changes } = await open({ id: 'second', text: '' });
    expect(draft.id).toBe('first');
    changes.leave();
    await settled();
    await expect.poll(() => [said.mock.calls.length, confirm.mock.calls.length]).toEqual(isTold ? [1, 1] : [0, 0]);
  });

  it('asks for what is typed after it has come back empty', async () => {
    await open({ id: 'first', text: '' });
    await keepForms(true);
    await readKeptForms();
    const { draft, changes } = await open({ id: 'second', text: '' });
    draft.text = 'typed';
    changes.leave();
    await settled();
    expect(confirm).toHaveBeenCalledTimes(1);
  });

  it('is found by a plain new one when what it was opened for is gone, if it holds anything', async () => {
    for (const id of ['looked at', 'photographed']) await open({ id, text: '' }, { of: id }, 'copies');
    await keepForms(true);
    await readKeptForms();
    // Both forms are kept but hold nothing, so neither would be a loss. A photo makes one worth
    // finding, and its subject is returned; the page name is part of the id, so "pins" finds none.
    expect(await cutOffSubject('copies', files)).toBe(undefined);
    await photograph('photographed');
    expect(await cutOffSubject('copies', files)).toBe('photographed');
    expect(await cutOffSubject('pins', files)).toBe(undefined);
  });

  it.each([
    ['is sent unasked where nothing came of it', async () => undefined, false],
    ['is asked for once it has a photo more', () => photograph('record'), true],
    ['is asked for once it says something else', async (form: Draft) => (form.text = 'typed'), true],
  ])('of a waiting record %s', async (_, change, isAsked) => {
    const module = new Records({} as Api, 'STUVK', Velmor.uuid(), 'records');
    // The helpers read the shared `files`, so from here they work on the module's own photos.
    ({ files } = module);
    // Taken before the form opens, this photo belongs to the record and is no change.
    await photograph('record');
    await firstValueFrom(module.visits.addOrUpdate({ id: 'record' }));
    const { draft } = await open({ id: 'record', text: '' }, { isNew: false });
    await change(draft);
    await keepForms(true);
    await readKeptForms();
    const outcome = await module.askForCutOff().then(
      () => false,
      (failure) => failure instanceof UploadQuestion,
    );
    expect([outcome, await isAnyFormKept([files.table])]).toEqual([isAsked, isAsked]);
  });

  // The digest of the stored record, taken at opening, no longer matches the one with "changed".
  // The kept text is dropped, but the photo is the record's and stays.
  it('yields to a stored record that has changed meanwhile, whose photos stay', async () => {
    await typed({ isNew: false });
    expect(await isAnyFormKept([files.table])).toBe(true);
    expect((await open({ id: 'first', text: 'changed' }, { isNew: false })).draft.text).toBe('changed');
    expect(await photos()).toBe(1);
  });

  // Only `stored` is compared, and it is "place" both times. The differing text "listed" therefore
  // does not push the kept draft out.
  it('does not yield to what it has changed in the record itself', async () => {
    const how = { isNew: false, stored: 'place' };
    await typed(how);
    expect((await open({ id: 'first', text: 'listed' }, how)).draft.text).toBe('typed');
  });

  // The part's group "first-part" falls under the whole's "first*". Giving up the whole must clear
  // the kept part too, though nobody opens that again.
  it('takes along a new record within it, which loses its photos', async () => {
    const whole = { of: 'whole', group: () => 'first*' };
    await open({ id: 'first', text: '' }, whole);
    await typed({ of: 'part', group: () => 'first-part' });
    (await open({ id: 'first', text: '' }, whole)).changes.leave();
    await settled();
  });

  it('has its photos when the app ends between the saving of the record and the end of the form', async () => {
    const form = await open({ id: 'first', text: 'typed' });
    await photograph('first');
    // The saving never ends, as if the app had stopped in the middle of it, so it must not be
    // awaited. The record may have its photos by then, and even giving up the returned form must
    // leave them.
    void form.changes.keptBy(() => new Promise(() => undefined));
    await expect.poll(() => isAnyFormKept([files.table])).toBe(true);
    await readKeptForms();
    (await open({ id: 'second', text: '' })).changes.leave();
    await settled();
    expect(await photos()).toBe(1);
  });

  // Two ways to see that a record was stored: its `groupId` equals the form's group, or its own id
  // occurs in the group's name. Either way the kept form is done with, and the next one starts as
  // itself.
  it.each([
    ['names its photos', { id: 'hashed', groupId: 'first' }, 'first'],
    ['is named by them', { id: RECORD }, `talk-${RECORD}`],
  ])('leaves the next record its own place when the one that %s was saved', async (_, row, group) => {
    const records = new LocalTable(`records_${Velmor.uuid()}`);
    noteRecordedTable(records);
    const form = await open({ id: row.id, text: 'typed' }, { group: () => group });
    const save = async () => {
      await firstValueFrom(records.addOrUpdate(row));
      // The form does not live to its end.
      await new Promise(() => undefined);
    };
    void form.changes.keptBy(save);
    await expect.poll(() => firstValueFrom(records.findAll())).toHaveLength(1);
    await readKeptForms();
    expect((await open({ id: 'next', text: '' })).draft.id).toBe('next');
  });

  // "list", "chip" and "copies" are element names and part of a form's id, so these are different
  // pages. Saving "first" on one ends what the other kept of it, while the new "copy" is still
  // restored. All three photos stay.
  it('ends with the saving of its record by another page, unless it makes a new one', async () => {
    const how = { of: 'point', isNew: false };
    await photograph('first');
    await open({ id: 'first', text: '' }, how, 'list');
    await photograph('first');
    await open({ id: 'copy', text: '' }, { of: 'point' }, 'copies');
    await photograph('copy');
    await restart();
    const { changes } = await open({ id: 'first', text: '' }, how, 'chip');
    await changes.keptBy(async () => undefined);
    expect((await open({ id: 'first', text: '' }, how, 'list')).changes.isRestored).toBe(false);
    expect((await open({ id: 'other', text: '' }, { of: 'point' }, 'copies')).draft.id).toBe('copy');
    expect(await photos()).toBe(3);
  });

  it('does not count what an earlier build has left of it, unless a record has it by now', async () => {
    const records = new LocalTable(`records_${Velmor.uuid()}`);
    noteRecordedTable(records);
    await firstValueFrom(records.addOrUpdate({ id: 'point', groupId: 'saved' }));
    for (const group of ['draft', 'saved', 'recorded']) await photograph(group);
    // Two groups are listed as drafts. "saved" is also the `groupId` of a record and keeps its
    // photo, "recorded" was never listed, and so only the photo of "draft" goes.
    const drafts = ['draft', 'saved'].map((id) => ({ id, table: files.table }));
    await firstValueFrom(new LocalTable('draft_photos').append(drafts));
    await readKeptForms();
    expect(await firstValueFrom(files.findAll())).toMatchObject([{ group: 'saved' }, { group: 'recorded' }]);
  });

  // `told` looks at the text alone, so the changed id counts for nothing. Without it the whole
  // draft would be compared and the form kept.
  it('leaves nothing behind where only the app has filled it in', async () => {
    const form = await open({ id: 'first', text: '' }, { told: ({ text }) => text });
    form.draft.id = 'position';
    await restart();
    expect(await isAnyFormKept([files.table])).toBe(false);
  });

  it('keeps nothing of a window in which the user has only looked', async () => {
    const opener = await open({ id: 'first', text: '' });
    const window = openWindow(opener, 'stored');
    await keepForms();
    expect(await isAnyFormKept([files.table])).toBe(false);

    const kept = async () => {
      await keepForms();
      const form = await firstValueFrom(
        new LocalTable<KeptForm>('kept_forms').find((one) => one.table === files.table),
      );
      return [form?.said, form?.parts];
    };
    opener.draft.text = 'typed';
    // Keeping twice shows that the keeping itself does not make the window count as used. `time`
    // is in the comparison so that a failure names its round.
    for (const time of ['first', 'next']) expect([time, ...(await kept())]).toEqual([time, opener.draft, undefined]);
    // The camera comes to the front, and nothing else has changed.
    await keepForms(true);
    // With the camera in front the window is kept although its text is unchanged, since a photo
    // may be on its way to it.
    expect(await kept()).toEqual([opener.draft, { pin: window.draft }]);
    opener.changes.leave();
    await settled();
  });

  it('keeps what its window says', async () => {
    openWindow(await open({ id: 'first', text: '' })).draft.text = 'in the window';
    await restart();
    expect(openWindow(await open({ id: 'second', text: '' })).draft.text).toBe('in the window');
  });
});

describe('the photo of a stored record', () => {
  // The photo is there before the form opens, so it is the record's, and its deletion is a change
  // that can be undone until the form is saved.
  const deleted = async () => {
    await photograph('first');
    const form = await open({ id: 'first', text: '' }, { isNew: false });
    const [{ id }] = await firstValueFrom(files.findAll());
    await firstValueFrom(files.delete(id));
    return form;
  };
  const address = async () => files.toLocal((await firstValueFrom(files.findAll()))[0] ?? '');

  it('comes back when the form is given up, after a question', async () => {
    (await deleted()).changes.leave();
    await expect.poll(address).toBeTruthy();
    expect(confirm).toHaveBeenCalledTimes(1);
  });

  // Two forms are open on one record. Saving the part must not make the deletion final while the
  // whole can still be given up.
  it('comes back with the whole, when it was deleted in a part that is saved', async () => {
    await photograph('first');
    const whole = await open({ id: 'first', text: '' }, { isNew: false });
    const part = await open({ id: 'first', text: '' }, { isNew: false, of: 'part' });
    const [{ id }] = await firstValueFrom(files.findAll());
    await firstValueFrom(files.delete(id));
    await part.changes.keptBy(async () => undefined);
    whole.changes.leave();
    await expect.poll(address).toBeTruthy();
  });

  // Nothing is kept beforehand: reading after the start is enough to bring the photo back.
  it('comes back when the app ends before the form is saved', async () => {
    await deleted();
    await readKeptForms();
    expect(await address()).toBeTruthy();
  });

  // The record's photos are removed from outside while the form is open. Neither leaving nor the
  // next start may put them back.
  it('goes with its record, also when the form is open', async () => {
    await photograph('first');
    const { changes } = await open({ id: 'first', text: '' }, { isNew: false });
    await firstValueFrom(files.removeAll());
    changes.leave();
    await expect.poll(() => confirm).toHaveBeenCalled();
    await readKeptForms();
    expect(await photos()).toBe(0);
  });

  it('stays with the other records that have it, under its group', async () => {
    const { changes } = await deleted();
    await photograph('first');
    const save = vi.fn().mockResolvedValue(undefined);
    // `savedApart` has to run within `keptBy`. The photos have changed, so `save` gets the new
    // group; unchanged, it would get the old one and nothing would be copied.
    await changes.keptBy(() => changes.savedApart('own', save));
    const stored = await firstValueFrom(files.findAll());
    expect(stored.map((file) => [file.group, !!files.toLocal(file)])).toEqual([
      ['own', true],
      ['first', true],
    ]);
    expect(save).toHaveBeenCalledWith('own');
  });

  // The counterpart to the cases above: once the saving has ended, the next start must not bring
  // the deleted photo back.
  it('goes with the saving', async () => {
    const { changes } = await deleted();
    await changes.keptBy(async () => undefined);
    await readKeptForms();
    expect(await photos()).toBe(0);
  });
});
