import { inject } from '@angular/core';
import { Navigator } from '@app/core/navigator';
import { toast } from '@app/core/toast';
import { UnsavedChanges, type Keeping } from '@app/widgets/form/unsaved-changes';
import { sender } from '@app/widgets/sender';
import type { LocalSafetyCheck } from './local-safety-check';

/** How a page on which items are answered begins and ends; a field of that page. */
export class CheckEditing {
  readonly changes = new UnsavedChanges(() => this.local().files);
  private readonly nav = inject(Navigator);
  private readonly sending = sender();

  constructor(private readonly local: () => LocalSafetyCheck) {}

  /** Takes the items as they are stored, and yields those to answer. The page changes them in place. */
  begin<Item>(items: Item[], how: Keeping<Item[]>): Item[] {
    const form = { items };
    this.changes.watch(() => form.items);
    this.changes.keep(form, 'items', how);
    return form.items;
  }

  /**
   * Writes and closes the page, unless `refusal` has something to say. It is given the groups that have photos as the
   * store knows them: a widget tells of a photo only some time after it shows.
   */
  save(refusal: (withPhotos: Set<string>) => string | undefined, write: () => Promise<unknown>): void {
    const attempt = async () => {
      const text = refusal(await this.local().groupsWithPhotos());
      if (!text) await this.changes.keptBy(write);
      return text;
    };
    this.sending
      .run(attempt, { failed: '保存失败' })
      .subscribe((refused) => (refused ? toast(refused) : this.nav.close()));
  }

  leave(): void {
    this.changes.leave('检查尚未保存，是否放弃？');
  }
}
