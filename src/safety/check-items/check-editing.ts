import { DestroyRef, inject } from '@angular/core';
import { defer, map } from 'rxjs';
import { Navigator } from '@app/core/navigator';
import { toast } from '@app/core/toast';
import { Velmor } from '@app/core/velmor';
import { UnsavedChanges } from '@app/widgets/form/unsaved-changes';
import { sender } from '@app/widgets/sender';
import type { LocalSafetyCheck } from './local-safety-check';

/** How a page on which items are answered ends; a field of that page. The photos that were not saved go with it. */
export class CheckEditing {
  private readonly nav = inject(Navigator);
  private readonly changes = new UnsavedChanges();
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

  /** Remembers the answers as they are stored; the page goes on to change them in place. */
  begin<Answers>(answers: Answers): Answers {
    this.changes.watch(() => answers);
    return answers;
  }

  /** Closes the page without writing; asks first when that costs answers or photos. */
  leave(): void {
    const photos = defer(() => this.local().loosePhotos()).pipe(map(({ length }) => length > 0));
    this.changes.leave('检查尚未保存，是否放弃？', photos);
  }
}
