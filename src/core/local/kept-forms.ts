import { firstValueFrom } from 'rxjs';
import type { FileRecord } from '@app/api/v2/files/file.model';
import { Velmor } from '../velmor';
import { LocalFiles } from './local-files';
import { LocalTable } from './local-table';
import { isRecorded } from './recorded-tables';
import { Tables } from './storage/tables';

/** An open form. Its row goes when the form is saved or given up, so what a start finds was cut off. */
export interface KeptForm {
  /** The table of its photos, the form, and what it was opened for. */
  id: string;
  /** What it was opened for, by itself. */
  of?: string;
  table: string;
  /** Of its business, where several share the table. */
  batchType?: number;
  /** Of its photos; with "*" at its end, every group that begins so. */
  group: string | string[];
  /** No record has the photos: they go with the form. */
  ownsPhotos: boolean;
  /** Those that a stored record had when the form was opened. */
  photos?: FileRecord[];
  /** What the form says. Missing until another app comes to the front. */
  said?: unknown;
  /** What the windows say that it has opened, each under its id. */
  parts?: Record<string, unknown>;
  /** It says what it said when it was opened, and is kept for the photo that was being taken. */
  isUntouched?: boolean;
  version?: number;
  /** What the form said when it was opened. */
  first?: string;
}

export type Said = Pick<KeptForm, 'said' | 'parts' | 'isUntouched'>;

/** The ids of what is recorded on a phone. */
const MADE_HERE = /^[0-9a-f]{32}$/;

const rows = () => new LocalTable<KeptForm>('kept_forms');
const open = new Set<OpenForm>();
const writing = new Set<() => Promise<unknown>>();
/** What the last run has left, until its form is opened. */
const left = new Map<string, KeptForm>();
let wipes = 0;

/**
 * Comes before any page, so that forms find what was kept without waiting. Photos of forms that had nothing to say go;
 * those that were deleted from a stored record come back, since the deletion was never saved.
 */
export async function readKeptForms(): Promise<void> {
  ({ wipes } = Tables.app);
  for (const form of await firstValueFrom(rows().findAll())) {
    if (await wasSaved(form)) {
      await firstValueFrom(rows().delete(form.id));
      continue;
    }
    await new LocalFiles(null, '', form.table).bringBack(form.photos ?? []);
    if (form.said === undefined) await drop(form);
    else left.set(form.id, form);
  }
  await dropDrafts();
}

/** An earlier build noted the photos of open forms instead. No page shows them, unless a form has been saved since. */
async function dropDrafts(): Promise<void> {
  const drafts = new LocalTable<Pick<KeptForm, 'id' | 'table'>>('draft_photos');
  for (const { id, table } of await firstValueFrom(drafts.findAll())) {
    if (!(await haveRecord([id])))
      await firstValueFrom(new LocalFiles(null, '', table).removeAll(({ group }) => group === id));
    await firstValueFrom(drafts.delete(id));
  }
}

/** Yields what was kept of a form, once. */
export function takeKeptForm(id: string): KeptForm | undefined {
  const form = keptForms().find((kept) => kept.id === id);
  left.delete(id);
  return form;
}

/** What was kept of forms that have not been opened again. */
export function keptForms(): KeptForm[] {
  return wipes === Tables.app.wipes ? [...left.values()] : [];
}

/**
 * Writes down what all open forms say: a phone may end the app once another one is in front. One in which the user has
 * only looked says nothing, unless it is about to get a photo.
 */
export async function keepForms(isPhotographing = false): Promise<void> {
  const forms = [...open].map((form) => form.keep(isPhotographing));
  await Promise.all([...forms, ...[...writing].map((write) => write())]);
}

/** For a page that stores its records as the user works: it writes what is still being typed. Yields what ends that. */
export function whenKeeping(write: () => Promise<unknown>): () => void {
  writing.add(write);
  return () => writing.delete(write);
}

/** What is kept of the forms of a table. */
export async function keptIn(table: string): Promise<unknown[]> {
  const forms = await firstValueFrom(rows().findAll((form) => form.table === table));
  return forms.flatMap(({ said }) => said ?? []);
}

/** The groups of the photos that the forms of a table have, opened or cut off. */
export async function keptGroups(table: string): Promise<string[]> {
  const forms = await firstValueFrom(rows().findAll((form) => form.table === table));
  return forms.flatMap(({ group }) => group);
}

/** Whether something would be lost with the forms of these tables, or of any. */
export async function isAnyFormKept(tables?: string[], batchType?: number): Promise<boolean> {
  const isMeant = (form: KeptForm) =>
    form.said !== undefined && (tables?.includes(form.table) ?? true) && !isOfOthers(form, batchType);
  return (await withLosses(await firstValueFrom(rows().findAll(isMeant)))).length > 0;
}

/** Yields those with which something would be lost. With the others a camera was opened, and nothing came of it. */
export async function withLosses(forms: KeptForm[]): Promise<KeptForm[]> {
  const photos = (form: KeptForm) => photosOf(form, new LocalFiles(null, '', form.table));
  const isCostly = async (form: KeptForm) => !form.isUntouched || hasOthers(form, await photos(form));
  const areCostly = await Promise.all(forms.map(isCostly));
  return forms.filter((_, index) => areCostly[index]);
}

/** They are given up without being opened again: stored records have the photos with which they were saved. */
export async function dropForms(forms: KeptForm[]): Promise<void> {
  for (const table of new Set(forms.map((form) => form.table))) {
    const ofTable = forms.filter((form) => form.table === table);
    const isUnsaved = (file: FileRecord) => {
      // The whole was opened before its part.
      const form = ofTable.find((one) => isOf(one)(file));
      return form && !form.photos?.some(({ id }) => id === file.id);
    };
    await firstValueFrom(new LocalFiles(null, '', table).retract(isUnsaved));
  }
  await forgetForms(({ id }) => forms.some((form) => form.id === id));
}

/** Of another business than this. A form that an earlier build has kept may be of either. */
export const isOfOthers = (form: KeptForm, batchType?: number): boolean =>
  !!batchType && !!form.batchType && form.batchType !== batchType;

/** Their photos are the caller's matter. */
export async function forgetForms(test: (form: KeptForm) => boolean): Promise<void> {
  for (const { id } of await firstValueFrom(rows().removeAll(test))) left.delete(id);
}

/** A form, from its opening to its end. */
export class OpenForm {
  private turn: Promise<unknown>;
  private state: 'open' | 'saving' | 'ended' = 'open';
  private isLeft = false;

  /** `replaced` is what was kept under the same id and is of no use. */
  constructor(
    private readonly files: LocalFiles,
    private form: KeptForm,
    private readonly says?: (isUsed: boolean, isPhotographing?: boolean) => Said | Promise<Said>,
    replaced?: KeptForm,
  ) {
    open.add(this);
    this.form = { ...form, batchType: files.batchType };
    this.turn = this.begin(replaced).catch(Velmor.error());
  }

  get ownsPhotos(): boolean {
    return this.form.ownsPhotos;
  }

  private get isEnded(): boolean {
    return this.state === 'ended';
  }

  /** When the photos that the form has found are known. */
  async begun(): Promise<void> {
    await this.turn;
  }

  async photos(): Promise<FileRecord[]> {
    return photosOf(this.form, this.files);
  }

  /** Whether leaving the form costs photos, or brings back deleted ones. */
  async hasChangedPhotos(): Promise<boolean> {
    await this.turn;
    return hasOthers(this.form, await this.photos());
  }

  async keep(isPhotographing = false): Promise<void> {
    if (!this.says || this.isEnded) return;
    const isUsed = isPhotographing || this.form.said !== undefined || (await this.hasChangedPhotos());
    const said = await this.says(isUsed, isPhotographing);
    if (!this.isEnded) await this.change(said);
  }

  /** The record was deleted: its photos go with the form. */
  async disown(): Promise<void> {
    await this.change({ ownsPhotos: true });
  }

  /** Runs the saving of the record. The photos stay from its start, since the page may go before its end. */
  async savedBy<Result>(saving: () => Promise<Result>): Promise<Result> {
    const { ownsPhotos } = this.form;
    this.state = 'saving';
    try {
      await this.change({ ownsPhotos: false, ...(await this.says?.(true)) });
      const result = await saving();
      await this.end().catch(Velmor.error());
      await this.endOthers().catch(Velmor.error());
      return result;
    } catch (failure) {
      this.state = 'open';
      await this.change({ ownsPhotos }).catch(Velmor.error());
      if (this.isLeft) await this.leave();
      throw failure;
    }
  }

  async giveUp(): Promise<void> {
    if (this.state === 'saving') this.isLeft = true;
    if (this.state !== 'open') return;
    this.state = 'ended';
    await this.turn;
    if (this.form.ownsPhotos) await firstValueFrom(this.files.retract(isOf(this.form)));
    else await this.revertPhotos();
    await this.end();
    // A new record that was cut off within this one has lost its photos.
    const isWithin = (group: string) => isOf(this.form)({ group } as FileRecord);
    await forgetForms(
      ({ table, group, ownsPhotos }) => ownsPhotos && table === this.form.table && [group].flat().some(isWithin),
    );
  }

  /** The page goes without giving the form up: what was kept comes back when it is opened again. */
  async leave(): Promise<void> {
    if (this.form.said === undefined) return this.giveUp();
    if (this.state === 'saving') this.isLeft = true;
    if (this.state !== 'open') return;
    this.state = 'ended';
    open.delete(this);
    left.set(this.form.id, this.form);
  }

  /** The photos are again as they were saved. An upload may have taken the record meanwhile, and the row with it. */
  async revertPhotos(): Promise<void> {
    const { id, photos = [] } = this.form;
    if (!(await firstValueFrom(rows().get(id)))) return;
    const before = new Set(photos.map((photo) => photo.id));
    await this.files.bringBack(photos);
    await firstValueFrom(this.files.retract((file) => isOf(this.form)(file) && !before.has(file.id)));
  }

  /** Saves the record with copies of its photos; those that it had together with others are as before. */
  async savedApart(group: string, saving: () => Promise<void>): Promise<void> {
    await this.files.copyTo(group, await this.photos());
    try {
      await saving();
    } catch (failure) {
      await firstValueFrom(this.files.removeAll((file) => file.group === group));
      throw failure;
    }
    await this.revertPhotos();
  }

  private async begin(replaced?: KeptForm): Promise<void> {
    if (replaced) await drop(replaced);
    if (!this.form.ownsPhotos && !this.form.photos) this.form = { ...this.form, photos: await this.photos() };
    this.files.spare(this.form.photos ?? []);
    await firstValueFrom(rows().addOrUpdate(this.form));
  }

  private async change(changes: Partial<KeptForm>): Promise<void> {
    const written = this.turn.then(() => {
      this.form = { ...this.form, ...changes };
      return firstValueFrom(rows().addOrUpdate(this.form));
    });
    this.turn = written.catch(() => undefined);
    await written;
  }

  /** What another page has kept of the same record would ask for what is saved now, and take its photos back. */
  private async endOthers(): Promise<void> {
    const { table, of } = this.form;
    const group = [this.form.group].join();
    const isSame = (form: KeptForm) =>
      !form.ownsPhotos && form.table === table && form.of === of && [form.group].join() === group;
    const others = group ? keptForms().filter(isSame) : [];
    if (others.length) await forgetForms(({ id }) => others.some((form) => form.id === id));
  }

  private async end(): Promise<void> {
    this.state = 'ended';
    open.delete(this);
    await this.turn;
    await firstValueFrom(rows().delete(this.form.id));
    await this.files.letGo(this.form.photos ?? []);
  }
}

const isOf =
  ({ group }: KeptForm) =>
  (file: FileRecord) =>
    [group].flat().some((one) => (one.endsWith('*') ? file.group?.startsWith(one.slice(0, -1)) : file.group === one));

const photosOf = (form: KeptForm, files: LocalFiles): Promise<FileRecord[]> =>
  firstValueFrom(files.findAll(isOf(form)));

/** Whether these are other photos than those with which the form was opened. */
function hasOthers(form: KeptForm, photos: FileRecord[]): boolean {
  const before = new Set(form.photos?.map(({ id }) => id));
  return photos.length !== before.size || photos.some(({ id }) => !before.has(id));
}

/** Whether the app has ended between the first saving of a record and the end of its form: the next one would replace it. */
async function wasSaved({ ownsPhotos, photos, first, said, group }: KeptForm): Promise<boolean> {
  if (ownsPhotos || photos || first || said === undefined) return false;
  const groups = [group].flat().filter(Boolean);
  return groups.length > 0 && haveRecord(groups);
}

/** Whether one record has the photos of all these groups. */
async function haveRecord(groups: string[]): Promise<boolean> {
  const names = (text: string, id: string) => (one: string) =>
    text.includes(one) || (MADE_HERE.test(id) && one.replace('*', '').endsWith(id));
  return isRecorded((text, id) => groups.every(names(text, id)));
}

async function drop(form: KeptForm): Promise<void> {
  if (form.ownsPhotos) await firstValueFrom(new LocalFiles(null, '', form.table).removeAll(isOf(form)));
  await firstValueFrom(rows().delete(form.id));
}
