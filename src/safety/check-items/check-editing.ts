import { DestroyRef, inject } from '@angular/core';
import { concatMap, defer, of } from 'rxjs';
import { Dialogs } from '@app/core/dialogs';
import { Navigator } from '@app/core/navigator';
import { toast } from '@app/core/toast';
import { Velmor } from '@app/core/velmor';
import { sender } from '@app/widgets/sender';
import type { LocalSafetyCheck } from './local-safety-check';

/** How a page on which items are answered ends; a field of that page. The photos that were not saved go with it. */
export class CheckEditing {
  private readonly nav = inject(Navigator);
  private readonly dialogs = inject(Dialogs);
  private readonly sending = sender();
  private saving: Promise<unknown> = Promise.resolve();

  constructor(private readonly local: () => LocalSafetyCheck) {
    inject(DestroyRef).onDestroy(() => {
      const drop = () => local().dropLoosePhotos();
      this.saving.then(drop, drop).catch(Velmor.error());
    });
  }

  /**
   * Writes and closes the page, unless `refusal` has something to say. It is given the groups that have photos as the
   * store knows them: a widget tells of a photo only some time after it shows.
   */
  save(refusal: (withPhotos: Set<string>) => string | undefined, write: () => Promise<unknown>): void {
    const attempt = async () => {
      const text = refusal(await this.local().groupsWithPhotos());
      if (!text) await write();
      return text;
    };
    this.sending
      .run(() => (this.saving = attempt()), { failed: '保存失败' })
      .subscribe((refused) => (refused ? toast(refused) : this.nav.close()));
  }

  /** Closes the page without writing; asks first when that costs photos. */
  leave(): void {
    const ask = () => this.dialogs.confirm('检查尚未保存，是否放弃？', { ok: '放弃', isDestructive: true });
    defer(() => this.local().loosePhotos())
      .pipe(concatMap(({ length }) => (length ? ask() : of(true))))
      .subscribe({ next: () => this.nav.close(), error: Velmor.error(() => this.nav.close()) });
  }
}
