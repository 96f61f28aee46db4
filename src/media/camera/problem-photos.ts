import { DestroyRef, inject } from '@angular/core';
import { defer, map, of, timer, type Observable } from 'rxjs';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { forgetDraft, noteDraft } from '@app/core/local/draft-photos';
import type { LocalFiles } from '@app/core/local/local-files';
import { notSaved } from '@app/core/local/local-table';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { UnsavedChanges } from '@app/widgets/form/unsaved-changes';
import type { ImagesCameraComponent } from './images-camera.component';

/** The page has come to rest by then. */
const FIRST_PHOTO_DELAY = 350;

/**
 * The photos of a problem form; a field of its page. Those of a new problem go with the page unless it has been saved:
 * they would count as unsent for ever.
 */
export class ProblemPhotos {
  group = '';

  private isNew = false;
  private noting: Promise<void> = Promise.resolve();
  private readonly changes = new UnsavedChanges();
  private readonly nav = inject(Navigator);
  private readonly page = inject(DestroyRef);

  constructor(private readonly files: () => LocalFiles) {
    this.page.onDestroy(() => {
      if (!this.isDraft) return;
      const gone = () => (this.isDraft = false);
      this.files().removeAll(this.isOwn).subscribe({ next: gone, error: notSaved() });
    });
  }

  /** No record has them yet. Set after the group. */
  get isDraft(): boolean {
    return this.isNew;
  }
  set isDraft(isDraft: boolean) {
    if (isDraft === this.isNew) return;
    this.isNew = isDraft;
    this.noting = isDraft ? noteDraft(this.files(), this.group) : forgetDraft(this.group);
    this.noting.catch(Velmor.error());
  }

  /** Goes on with the group of a stored problem, or begins a new one. */
  open(prefix: string, stored?: string): void {
    this.group = stored || prefix + Velmor.uuid();
    this.isDraft = !stored;
  }

  /** Remembers what the form says now: to leave it costs what has changed since. */
  watch(said: () => unknown): void {
    this.changes.watch(said);
  }

  /** Asks for the first photo, and goes on when it is there. Without it the page closes. */
  takeFirst(camera: () => ImagesCameraComponent, next: () => void): void {
    timer(FIRST_PHOTO_DELAY)
      .pipe(takeUntilDestroyed(this.page))
      .subscribe(() => camera().addPhoto((isTaken) => (isTaken ? next() : this.nav.close())));
  }

  /** As the store has them: a widget tells of a deletion only some time later. */
  count(): Observable<number> {
    return defer(() => this.files().findAll(this.isOwn)).pipe(map(({ length }) => length));
  }

  /** Runs the saving of the record. The photos stay from its start, since the page may go before its end. */
  async keptBy<Result>(saving: () => Promise<Result>): Promise<Result> {
    const { isDraft } = this;
    this.isDraft = false;
    try {
      await this.noting;
      return await saving();
    } catch (failure) {
      this.isDraft = isDraft;
      throw failure;
    }
  }

  /** Closes the page; asks first when that costs new photos, or changes of a form that is watched. */
  leave(warning = `${this.isDraft ? '问题' : '修改'}尚未保存，是否放弃？`): void {
    this.changes.leave(warning, this.isDraft ? this.count().pipe(map((count) => count > 0)) : of(false));
  }

  private readonly isOwn = ({ group }: { group: string }) => group === this.group;
}
