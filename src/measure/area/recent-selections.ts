/*
 * Keeps the user's last two choices in the local cache table, which other records share. A row
 * counts as a choice when its id joins its own region and library ids, and the other rows are
 * passed through untouched.
 */
import type { Observable } from 'rxjs';
import type { LocalMeasure } from '@app/core/local/modules/local-measure';
import type { BatchSelectEvent, RecentSelection, SelectionTags } from '../select/batch-selection.model';

/** Check panels keep records of their own in the same table. */
const isRecent = ({ id, regionId, libraryId }: Partial<RecentSelection>) => id === `${regionId}_${libraryId}`;

/** The newest first. */
export function recentSelections(local: LocalMeasure): Observable<RecentSelection[]> {
  return local.localCache.findAll(isRecent);
}

/** Keeps the choice, and one before it. */
export function rememberSelection(local: LocalMeasure, event: BatchSelectEvent): Observable<unknown> {
  const { region, library, targets, tags } = event;
  const record: RecentSelection = {
    id: `${region.id}_${library.id}`,
    regionId: region.id,
    region,
    libraryId: library.id,
    library,
    targetId: targets.map(({ id }) => id).join(','),
    targets,
    tags,
  };
  // A repeated choice moves to the front instead of appearing twice: from B, A, choosing A gives
  // A, B, and choosing C then gives C, A.
  return local.localCache.local.edit((rows) => [
    record,
    ...rows.filter((row) => isRecent(row) && row.id !== record.id).slice(0, 1),
    ...rows.filter((row) => !isRecent(row)),
  ]);
}

export function rememberTags(local: LocalMeasure, tags: SelectionTags): Observable<unknown> {
  // Both remembered choices get the tags, not just the current one.
  return local.localCache.local.edit((rows) => rows.map((row) => (isRecent(row) ? { ...row, tags } : row)));
}
