import { DestroyRef, inject } from '@angular/core';
import { concatMap, lastValueFrom, type Observable } from 'rxjs';
import { isSent, type LocalFiles } from '@app/core/local/local-files';
import { Velmor } from '@app/core/velmor';
import { PendingUploads } from '@app/media/files/pending-uploads';
import { withReason, sender } from '@app/widgets/sender';
import type { DocumentServerFileTable } from './document-server-file-table';

/**
 * A field of a page that posts a record and then sends its photos. The record goes once. From then on the server is
 * owed the photos: a retry sends only them, and when the user leaves they join the app's pending uploads.
 */
export class RecordWithPhotos {
  private readonly sending = sender();
  private readonly pending = inject(PendingUploads);
  private owed?: { table: DocumentServerFileTable; group: string };
  private isLeft = false;

  constructor() {
    inject(DestroyRef).onDestroy(() => {
      this.isLeft = true;
      if (!this.sending.isBusy) this.leave();
    });
  }

  get isRecordSent(): boolean {
    return !!this.owed;
  }

  /** `find` looks for the record when the answer to it may have got lost. */
  send(
    post: () => Observable<unknown>,
    table: DocumentServerFileTable,
    group: string,
    find?: () => Observable<unknown>,
  ): Observable<unknown> {
    return this.sending.run(
      async (step) => {
        await step('record', post, find);
        this.owed = { table, group };
        await this.noteOwed();
        await lastValueFrom(table.upload(group).pipe(concatMap(() => table.remove(group))));
        this.owed = undefined;
      },
      {
        done: '提交成功',
        failed: (failure) => {
          if (this.isLeft) this.leave();
          if (this.owed) return '已提交，但照片上传失败，请重试';
          return withReason('提交失败', failure);
        },
      },
    );
  }

  private leave(): void {
    const { owed } = this;
    if (owed) this.noteOwed().then(() => sendOwed(owed.table.files, this.pending), Velmor.error());
  }

  /** In the table, so that it is known after a restart too. */
  private async noteOwed(): Promise<void> {
    const { table, group } = this.owed!;
    const server = table.server.address;
    await lastValueFrom(
      table.files.local.edit((files) => files.map((file) => (file.group === group ? { ...file, server } : file))),
    );
  }
}

/** Hands the photos whose record has gone out to the pending uploads; begins at once. */
export function sendOwed(files: LocalFiles, pending: PendingUploads): void {
  const error = Velmor.error();
  files
    .removeAll((file) => file.server && isSent(file))
    .pipe(
      concatMap(() => files.findAll(({ server }) => server)),
      concatMap((owed) => owed),
    )
    .subscribe({
      error,
      next: (file) =>
        pending
          .send({ ...file }, file.server!, ({ url }) => file.server! + url)
          // Only the record leaves this table: the content is the other one's now.
          .subscribe({
            error,
            next: () => files.local.edit((all) => all.filter(({ id }) => id !== file.id)).subscribe({ error }),
          }),
    });
}
