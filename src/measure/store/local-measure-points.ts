import { concatMap, type Observable } from 'rxjs';
import type { Api } from '@app/api/api';
import { Drawing, type DrawingGeometry } from '@app/api/v2/files/drawing.model';
import { LocalTable } from '@app/core/local/local-table';
import type { Task } from '@app/core/local/task-queue';
import type { UploadOutcome } from '@app/core/local/transfer/upload-outcome';
import { confirmedRows, removeSent, uploadRows } from '@app/core/local/transfer/upload-rows';
import { UPLOAD_TIMEOUT } from '@app/core/local/transfer/upload-timeout';

/**
 * The preset points that were placed or changed on this phone. A group is always kept and sent whole, since it takes
 * the place of the server's; one without points is a single record without a place.
 */
export class LocalMeasurePoints extends LocalTable<DrawingGeometry> {
  constructor(
    private readonly api: Api,
    readonly enterpriseId: string,
    regionId: string,
    /** Points without a value are not sent. */
    private readonly checkExtend?: boolean,
  ) {
    super(`points-${regionId}`);
  }

  setGroup(group: string, points: DrawingGeometry[]): Observable<unknown> {
    const rows = points.length ? points : [{ ...emptied(group), id: `emptied-${group}` }];
    return this.local.exchange((point) => point.group === group, rows);
  }

  upload(outcome: UploadOutcome): Task<DrawingGeometry[]> {
    const send = (rows: DrawingGeometry[]) =>
      this.api.drawings.batchs(Drawing.All, this.toSend(rows), { timeout: UPLOAD_TIMEOUT });
    return uploadRows(this, send, outcome, { pieceOf: ({ group = '' }) => group });
  }

  /** Removes the groups that the server has as they are now. */
  removeSent(): Observable<unknown> {
    return confirmedRows(this).pipe(
      concatMap((isConfirmed) => this.findAll((point) => !isConfirmed(point))),
      concatMap((open) => removeSent(this, ({ group }) => open.some((point) => point.group === group))),
    );
  }

  private toSend(rows: DrawingGeometry[]): DrawingGeometry[] {
    const points = rows.filter(({ geometry, extend }) => geometry && (!this.checkExtend || extend));
    return [...new Set(rows.map(({ group }) => group))].flatMap((group) => {
      const own = points.filter((point) => point.group === group);
      return own.length ? own : emptied(group);
    });
  }
}

const emptied = (group: string) => ({ id: null, group, geometry: null }) as DrawingGeometry;
