import { EMPTY, concatMap, map, of, type Observable } from 'rxjs';
import type { TargetValuePoint } from '@app/api/v2/checks/batch.model';
import type { RegionDrawing } from '@app/api/v2/files/region-drawing.model';
import type { Navigator } from '@app/core/navigator';
import { toast } from '@app/core/toast';
import { placeOf } from '../raster/drawing-plane';
import type { DrawingStore } from './drawing-marker.page';
import { findDrawing } from './find-drawing';

export interface MarkProblemParams<Problem> {
  /** The problem as marked so far. */
  value?: Problem | null;
  /** The drawing on which it was marked. */
  drawing?: RegionDrawing | null;
  region: { id: string; name?: string };
  /** The business module whose package has the drawings. */
  local: DrawingStore;
}

/** The place of a problem, beside whatever else its record holds. */
export interface MarkedProblem {
  id: string;
  geomeryPointId: string;
  lat: string;
  lng: string;
  drawingId: string;
  drawing: RegionDrawing;
}

/**
 * Lets the user mark a problem on the drawing of its region. Yields the problem with its place; just completes when he
 * cancels, or when the region has no drawing.
 */
export function markProblem<Problem extends Partial<TargetValuePoint>>(
  nav: Navigator,
  { value, drawing, region, local }: MarkProblemParams<Problem>,
): Observable<Problem & MarkedProblem> {
  return (drawing ? of(drawing) : findDrawing(local, region.id)).pipe(
    concatMap((found) => {
      if (!found) {
        toast('未给区域配置图纸!');
        return EMPTY;
      }
      const vps = value && placeOf(value) ? [value as unknown as TargetValuePoint] : [];
      return nav
        .modal(() => import('./drawing-marker.page'), { singleModel: true, vps, region, local, drawing: found })
        .pipe(
          map(([{ id, geomeryPointId, lat, lng }]: TargetValuePoint[]) => {
            const place = { id: value?.id ?? id, geomeryPointId, lat, lng, drawingId: found.drawingId, drawing: found };
            return { ...value, ...place } as Problem & MarkedProblem;
          }),
        );
    }),
  );
}
