import { DestroyRef, ElementRef, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { concatMap, defer, map, of, timer, type Observable } from 'rxjs';
import { Dialogs } from '@app/core/dialogs';
import { keptForms, OpenForm, takeKeptForm, withLosses, type KeptForm } from '@app/core/local/kept-forms';
import type { LocalFiles } from '@app/core/local/local-files';
import { notSaved } from '@app/core/local/local-table';
import { Navigator } from '@app/core/navigator';
import { toast } from '@app/core/toast';
import { hashStr } from '@app/core/values/hash-str';
import { Velmor } from '@app/core/velmor';

interface Answers {
  ok: string;
  cancel?: string;
}

export interface Keeping<Data> {
  /** What the form was opened for: a record, copied problem, target, point, chip or task. Another one has words of its own. */
  of?: string;
  /** No record has the photos yet: they go with the form. */
  isNew: boolean;
  /** Of the photos, out of what the form says; with "*" at its end, every group that begins so. */
  group: (data: Data) => string | string[];
  /** Raised when the fields change their meaning: what was kept under another one is dropped. */
  version?: number;
  /** What a stored record says, as far as only the saving of this form may change it; everything when left out. */
  stored?: unknown;
  /** Leaves out what the app fills in by itself, so that a new field counts; everything counts without it. */
  told?: (data: Data) => unknown;
}

/** A window that answers the form. */
interface FormWindow {
  isTold: () => boolean;
  /** What is kept of it; nothing while the user only looks. */
  said: (isPhotographing: boolean) => unknown;
}

/** The page has come to rest by then. */
const FIRST_PHOTO_DELAY = 350;

/**
 * What would be lost with a form; a field of its page. It asks before the page is left. With `files` it also sees to the
 * photos of the form's record: unless that is saved, they are as before when the page has gone.
 */
export class UnsavedChanges {
  /** Of the record's photos. */
  group = '';
  /** The form goes on where the app had ended. */
  isRestored = false;
  /** What the windows say that were cut off and have not been opened again, by their ids: a saving would drop it. */
  unfinished: Record<string, unknown> = {};

  /** What has come back says no more than when the form was opened. */
  private isUntouched = false;
  private said = () => '';
  private stored = '';
  private form?: OpenForm;
  /** Those that are open. */
  private readonly windows = new Map<string, FormWindow>();

  private readonly nav = inject(Navigator);
  private readonly dialogs = inject(Dialogs);
  private readonly page = inject(DestroyRef);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef, { optional: true });

  constructor(private readonly files?: () => LocalFiles) {
    this.page.onDestroy(() => this.form?.giveUp().catch(notSaved()));
  }

  /** No record has the photos yet. */
  get isDraft(): boolean {
    return !!this.form?.ownsPhotos;
  }

  /**
   * Keeps a field of the page, one plain object that holds all that the form says, until the form is saved or given up.
   * Call it once that object is filled, and before anything else is made of it: where the app had ended, the field now
   * holds what was kept, and the answer is true. A new form needs no `watch`.
   */
  keep<Page, Field extends keyof Page>(page: Page, field: Field, how: Keeping<Page[Field]>): boolean {
    const { of: subject = '', isNew, group, version = 1, stored = page[field], told = (data) => data } = how;
    const files = this.files!();
    if (isNew) this.watch(() => told(page[field]));
    let opened = digestOf(told(page[field]));
    const first = isNew ? '' : digestOf(stored);
    const id = [files.table, this.element?.nativeElement.localName, isNew, subject].join('|');
    const kept = takeKeptForm(id);
    // A stored record that has changed meanwhile wins.
    const isRestored = !!kept && kept.version === version && kept.first === first;
    if (isRestored) {
      page[field] = kept.said as Page[Field];
      this.unfinished = kept.parts ?? {};
      // It has ids of its own, and still says nothing.
      if (kept.isUntouched) opened = digestOf(told(page[field]));
    }
    this.goOn(isRestored, isRestored && !!kept.isUntouched);
    const groups = group(page[field]);
    [this.group] = [groups].flat();
    const begun = { id, of: subject, table: files.table, group: groups, ownsPhotos: isNew, version, first };
    const says = (isUsed: boolean, isPhotographing = false) => {
      const parts = this.parts(isPhotographing);
      const isUntouched = !this.isTold && digestOf(told(page[field])) === opened;
      return { said: isUsed || !isUntouched ? page[field] : undefined, parts, isUntouched };
    };
    this.form = isRestored ? new OpenForm(files, kept, says) : new OpenForm(files, begun, says, kept);
    if (isRestored) this.isChanged().subscribe((isChanged) => isChanged && toast('已恢复未保存的内容'));
    return isRestored;
  }

  /** The same for a window that answers the form: it is kept with the form, under an id such as a pin's. */
  keepWindow<Page, Field extends keyof Page>(page: Page, field: Field, opener: UnsavedChanges, id: string): boolean {
    const { unfinished, windows } = opener;
    const isRestored = id in unfinished;
    if (isRestored) page[field] = unfinished[id] as Page[Field];
    delete unfinished[id];
    this.goOn(isRestored, isRestored && opener.isUntouched);
    const opened = digestOf(page[field]);
    let isUsed = isRestored;
    const isTold = () => this.isTold || digestOf(page[field]) !== opened;
    const said = (isPhotographing: boolean) => {
      isUsed ||= isPhotographing || isTold();
      return isUsed ? page[field] : undefined;
    };
    windows.set(id, { isTold, said });
    this.page.onDestroy(() => windows.delete(id));
    return isRestored;
  }

  /** For a form that is not kept: sees only to the photos of a stored record, or of a new one. */
  open(group: string, isNew: boolean): Promise<void> {
    const files = this.files!();
    this.group = group;
    this.form = new OpenForm(files, { id: `${files.table}|${group}`, table: files.table, group, ownsPhotos: isNew });
    return this.form.begun();
  }

  /** Remembers what the form says now: to leave it costs what has changed since. */
  watch(said: () => unknown): void {
    this.said = () => JSON.stringify(said());
    this.stored = this.said();
  }

  /**
   * Asks for the first photo, and goes on when it is there. Without it the page closes. A restored form is past that: the
   * phone may still be giving its photo back.
   */
  takeFirst(camera: () => { addPhoto(done: (isTaken: boolean) => void): void }, next: () => void): void {
    if (this.isRestored) return;
    timer(FIRST_PHOTO_DELAY)
      .pipe(takeUntilDestroyed(this.page))
      .subscribe(() => camera().addPhoto((isTaken) => (isTaken ? next() : this.nav.close())));
  }

  /** The photos as the store has them: a widget tells of a deletion only some time later. */
  count(): Observable<number> {
    return defer(() => this.form!.photos()).pipe(map(({ length }) => length));
  }

  /** Runs the saving of the record, or its deletion: the form ends with it. */
  async keptBy<Result>(saving: () => Promise<Result>): Promise<Result> {
    return this.form ? this.form.savedBy(saving) : saving();
  }

  /**
   * Saves a stored record, within `keptBy`, whose photos may be others' too: once they have changed here, it takes copies
   * of its own under the new group, and the others keep theirs.
   */
  async savedApart(group: string, save: (group: string) => Promise<void>): Promise<void> {
    const isChanged = await this.form!.hasChangedPhotos();
    return isChanged ? this.form!.savedApart(group, () => save(group)) : save(this.group);
  }

  /** The photos are again as they were when the form was opened. */
  async revertPhotos(): Promise<void> {
    await this.form!.revertPhotos();
  }

  /** The record was deleted: its photos go with the page. */
  disown(): Promise<void> {
    return this.form!.disown();
  }

  /** Closes the page. `costsMore` tells whether something else would be lost. */
  leave(
    warning = `${this.isDraft ? '问题' : '修改'}尚未保存，是否放弃？`,
    costsMore: Observable<boolean> = of(false),
    answers: Answers = { ok: '放弃' },
  ): void {
    const question = { ...answers, isDestructive: true };
    this.isChanged()
      .pipe(
        concatMap((isChanged) => (isChanged ? of(true) : costsMore)),
        concatMap((isLost) => (isLost ? this.dialogs.confirm(warning, question) : of(true))),
      )
      .subscribe({ next: () => this.nav.close(), error: Velmor.error(() => this.nav.close()) });
  }

  /** For the ✕, which asks in any case. The heading says what would be lost. */
  askForWorkbench(message = '是否回到工作台', cost?: string): Observable<unknown> {
    const headerOf = (isChanged: boolean) => cost ?? (isChanged ? '问题尚未保存' : undefined);
    return this.isChanged().pipe(
      concatMap((isChanged) => this.dialogs.confirm(message, { ok: '是', cancel: '否', header: headerOf(isChanged) })),
    );
  }

  private goOn(isRestored: boolean, isUntouched: boolean): void {
    Object.assign(this, { isRestored, isUntouched });
    if (isUntouched) this.stored = this.said();
  }

  /** What has come back says something, or an open window does. */
  private get isTold(): boolean {
    return (this.isRestored && !this.isUntouched) || [...this.windows.values()].some(({ isTold }) => isTold());
  }

  private isChanged(): Observable<boolean> {
    if (this.isTold || this.said() !== this.stored) return of(true);
    return defer(async () => (await this.form?.hasChangedPhotos().catch(() => true)) ?? false);
  }

  /** Without the windows in which the user has only looked. */
  private parts(isPhotographing: boolean): Record<string, unknown> | undefined {
    const open = [...this.windows]
      .map(([id, { said }]) => [id, said(isPhotographing)])
      .filter(([, said]) => said !== undefined);
    const parts = { ...this.unfinished, ...Object.fromEntries(open) };
    return Object.keys(parts).length ? parts : undefined;
  }
}

/**
 * For what a new form of a page was opened that was cut off: that may be gone by now, such as a copied problem. Nothing
 * where no such form would be a loss.
 */
export async function cutOffSubject(page: string, { table }: LocalFiles): Promise<string | undefined> {
  const isMeant = ({ id }: KeptForm) => id.startsWith([table, page, true, ''].join('|'));
  const [form] = (await withLosses(keptForms().filter(isMeant)).catch(Velmor.error())) ?? [];
  return form?.of;
}

function digestOf(data: unknown): string {
  return hashStr(JSON.stringify(data));
}
