import { filter, map, type Observable } from 'rxjs';
import type { Region } from '@app/api/v2/organisation/region.model';
import type { Navigator } from '@app/core/navigator';
import type { BatchEntry } from '@app/measure/checks/batch/batch-entry.model';
import { shipsOf } from '@app/measure/checks/batch/batch-range';

/** Lets the user choose the range of a batch; yields when the batch has it. An empty choice changes nothing. */
export function chooseRange(nav: Navigator, { batch, batchRang, selection }: BatchEntry): Observable<void> {
  return nav
    .modal(() => import('./check-regions.component'), { data: batchRang, selected: batch.batchRegionShipsDto })
    .pipe(
      filter((regions: Region[]) => regions.length > 0),
      map((regions) => {
        batch.batchRegionShipsDto = shipsOf(batch, [selection.event.region, ...regions]);
      }),
    );
}
