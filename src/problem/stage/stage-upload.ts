import { Injectable, inject } from '@angular/core';
import { concatMap, filter, tap, type Observable } from 'rxjs';
import { Api } from '@app/api/api';
import { Dialogs } from '@app/core/dialogs';
import type { TaskProgress } from '@app/core/local/task-queue';
import type { LocalProblemOffline } from '@app/core/problems/local-problem-offline';
import { LocalProblemPackages } from '@app/core/problems/local-problem-packages';
import { Velmor } from '@app/core/velmor';
import { PackageTransfers } from '@app/widgets/offline/package-transfers';

class CountingPackages extends LocalProblemPackages {
  protected override progressText({ index, length }: TaskProgress): string {
    return `${index}/${length}`;
  }
}

type Stage = Pick<LocalProblemOffline, 'enterpriseId' | 'regionId'>;

/** The upload of a stage from the pages of its problems. It goes on when the user leaves them. */
@Injectable({ providedIn: 'root' })
export class StageUpload {
  private readonly api = inject(Api);
  private readonly dialogs = inject(Dialogs);
  private readonly transfers = inject(PackageTransfers);
  private readonly anySite = new CountingPackages(this.api, '');

  /** How far it is, such as "3/7"; nothing when none runs. */
  progress({ regionId }: Stage): string | undefined {
    return this.transfers.progress(this.anySite, regionId);
  }

  /**
   * Asks, uploads, clears what was sent and tells the user. Yields only after a success; the messages then learn that
   * the problem with the given id has been dealt with.
   */
  run({ enterpriseId, regionId }: Stage, problemId?: string): Observable<unknown> {
    const stage = { id: regionId, name: '' };
    return this.dialogs.confirm('是否上传数据？', { ok: '上传' }).pipe(
      concatMap(() => this.transfers.upload(new CountingPackages(this.api, enterpriseId), stage, stage)),
      filter(Boolean),
      tap(() => problemId && Velmor.events.emit('msg:callback', { type: 'problem', id: problemId })),
    );
  }
}
