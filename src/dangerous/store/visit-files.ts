import type { DestroyRef } from '@angular/core';
import { firstValueFrom, type Observable } from 'rxjs';
import type { FileRecord } from '@app/api/v2/files/file.model';
import type { LocalFiles } from '@app/core/local/local-files';
import { notSaved } from '@app/core/local/local-table';

/**
 * The attachments of one record during one visit of its page. Unless the record is saved, they are as before when the
 * page has gone: what was added is deleted, and what was deleted from a record that still waits comes back.
 */
export class VisitFiles {
  private takeBack?: () => Promise<void>;

  constructor(page: Pick<DestroyRef, 'onDestroy'>) {
    page.onDestroy(() => void this.takeBack?.().catch(notSaved()));
  }

  /** Before the page offers a camera. `stem` begins the record's groups; `waiting` yields its row while that waits. */
  async begin(files: LocalFiles, stem: string, waiting: Observable<unknown>): Promise<void> {
    const isOwn = ({ group }: FileRecord) => group.startsWith(stem);
    const before = await firstValueFrom(files.findAll(isOwn));
    const restore = await files.hold(before);
    this.takeBack = async () => {
      await firstValueFrom(files.removeAll((file) => isOwn(file) && !before.some(({ id }) => id === file.id)));
      if (await firstValueFrom(waiting)) await restore();
    };
  }

  /** Runs the saving of the record. The files stay from its start, since the page may go before its end. */
  async keptBy(saving: Observable<unknown>): Promise<void> {
    const { takeBack } = this;
    this.takeBack = undefined;
    try {
      await firstValueFrom(saving);
    } catch (failure) {
      this.takeBack = takeBack;
      throw failure;
    }
  }
}
