import { concatMap, EMPTY, forkJoin, type Observable } from 'rxjs';
import type { MatterRecord } from '@app/api/v2/checks/batch.model';
import type { LocalMeasure } from '@app/core/local/modules/local-measure';
import { pointsAt } from './matter-edits';

/** Writes a matter. An empty one is deleted, and with the last of its matters the batch. */
export function storeMatter({ matters, batchs }: LocalMeasure, matter: MatterRecord): Observable<unknown> {
  if (matter.libraries.length) return matters.addOrUpdate(matter);
  return matters.delete(matter.id).pipe(
    concatMap(() => matters.find(({ batchId }) => batchId === matter.batchId)),
    concatMap((other) => (other ? EMPTY : batchs.delete(matter.batchId))),
  );
}

/** All floors and targets of a library share the points on a drawing, so a point stays while any value lies at it. */
export function deleteUnusedGeometry(
  local: LocalMeasure,
  markerId: string,
  matter?: MatterRecord,
): Observable<unknown> {
  const uses = (one: MatterRecord) => pointsAt(one, markerId).length > 0;
  if (matter && uses(matter)) return EMPTY;
  return forkJoin([local.matters.find(uses), local.stashMatters.find(uses)]).pipe(
    concatMap((found) => (found.some(Boolean) ? EMPTY : local.localGeo.delete(markerId))),
  );
}
