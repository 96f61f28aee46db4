import { firstValueFrom, map, type Observable } from 'rxjs';
import type { LocalMeasure } from '@app/core/local/modules/local-measure';
import type { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { findDrawing } from '@app/map/drawing/find-drawing';
import { markProblem } from '@app/map/drawing/mark-problem';
import type { BatchSelection } from '../../select/batch-selection.model';
import type { PositionRequest } from '../check-row';

/** A region may have no drawing: a fault is then recorded without its place. */
export async function canMark(local: LocalMeasure, { event: { region, drawing } }: BatchSelection): Promise<boolean> {
  return !!(drawing ?? (await firstValueFrom(findDrawing(local, region.id))));
}

/** Lets the user mark on the drawing where a target was checked; yields when its points stand there. */
export function markPosition(
  nav: Navigator,
  local: LocalMeasure,
  { event: { region, library, drawing }, batch }: BatchSelection,
  { target, value, isYb }: PositionRequest,
): Observable<void> {
  const placed = value.values.find(({ lat }) => lat);
  return markProblem(nav, { value: placed, drawing, region, local }).pipe(
    map(({ lat, lng, drawingId }) => {
      const shared = placed?.geomeryPointId || Velmor.uuid();
      for (const point of value.values) {
        Object.assign(point, { lat, lng, drawingId });
        point.geomeryPointId ||= isYb ? shared : Velmor.uuid();
        point.groupId ||= ['bizgx', batch.id, region.id, library.id, target.id, point.geomeryPointId].join('-');
      }
    }),
  );
}
