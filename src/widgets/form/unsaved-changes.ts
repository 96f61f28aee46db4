import { inject } from '@angular/core';
import { concatMap, defer, of, type Observable } from 'rxjs';
import { Dialogs } from '@app/core/dialogs';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';

interface Answers {
  ok: string;
  cancel?: string;
}

/** Asks before a page is left with something that would be lost; a field of that page. */
export class UnsavedChanges {
  private said = () => '';
  private stored = '';

  private readonly nav = inject(Navigator);
  private readonly dialogs = inject(Dialogs);

  /** Remembers what the form says now: to leave it costs what has changed since. */
  watch(said: () => unknown): void {
    this.said = () => JSON.stringify(said());
    this.stored = this.said();
  }

  /** Closes the page. `costsMore` tells whether something else would be lost, such as photos. */
  leave(warning: string, costsMore: Observable<boolean> = of(false), answers: Answers = { ok: '放弃' }): void {
    const question = { ...answers, isDestructive: true };
    defer(() => (this.said() === this.stored ? costsMore : of(true)))
      .pipe(concatMap((isLost) => (isLost ? this.dialogs.confirm(warning, question) : of(true))))
      .subscribe({ next: () => this.nav.close(), error: Velmor.error(() => this.nav.close()) });
  }
}
