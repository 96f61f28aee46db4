import type { DestroyRef } from '@angular/core';
import { firstValueFrom, type Observable } from 'rxjs';
import type { LocalFiles } from '@app/core/local/local-files';
import { notSaved } from '@app/core/local/local-table';
import { VisitPhotos } from '@app/media/files/visit-photos';

/**
 * The attachments of one record during one visit of its page. Unless the record is saved, they are as before when the
 * page has gone: what was added is deleted, and what was deleted from a record that still waits comes back.
 */
export class VisitFiles {
  private photos?: VisitPhotos;
  private takeBack?: () => Promise<void>;

  constructor(page: Pick<DestroyRef, 'onDestroy'>) {
    page.onDestroy(() => void this.takeBack?.().catch(notSaved()));
  }

  /** Before the page offers a camera. `stem` begins the record's groups; `waiting` yields its row while that waits. */
  async begin(files: LocalFiles, stem: string, waiting: Observable<unknown>): Promise<void> {
    const photos = (this.photos = new VisitPhotos(files, stem));
    await photos.begun();
    this.takeBack = async () => {
      await photos.dropAdded();
      if (await firstValueFrom(waiting)) await photos.takeBack();
    };
  }

  /** When in doubt, they are. */
  async areChanged(): Promise<boolean> {
    return (await this.photos?.isChanged().catch(() => true)) ?? false;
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
