import { concatMap, forkJoin, map, of, type Observable } from 'rxjs';
import { parentOf } from '@app/api/region-ids';
import type { FileRecord } from '@app/api/v2/files/file.model';
import { LAYOUT_DRAWING, type RegionDrawing } from '@app/api/v2/files/region-drawing.model';
import type { LocalBizModule } from '@app/core/local/modules/local-biz-module';
import type { OutlineFeature } from '../markers/map-markers.directive';
import { readOutlines } from './read-outlines';

/** A drawing of a package, with the outline that it was given for a region. */
export type FoundDrawing = Pick<RegionDrawing, 'drawingId' | 'regionId' | 'polygon'> & { uniqueId?: string };

/** The drawings that the phone can show. */
export function usableDrawings<Drawing extends FoundDrawing>(
  drawings: readonly Drawing[],
  files: readonly Pick<FileRecord, 'id' | 'uniqueId' | 'name'>[],
): Drawing[] {
  // No phone can show a ".dwg".
  const shown = files.filter(({ name }) => !name?.includes('.dwg'));
  const keys = new Set(shown.flatMap(({ id, uniqueId }) => [id, uniqueId]));
  return drawings.filter(({ drawingId, uniqueId }) => keys.has(drawingId) || (uniqueId && keys.has(uniqueId)));
}

/** Those among the drawings of a downloaded package. */
export function packageDrawings({ drawings }: Pick<LocalBizModule, 'drawings'>): Observable<RegionDrawing[]> {
  return forkJoin([drawings.findAll(), drawings.files.findAll()]).pipe(map((found) => usableDrawings(...found)));
}

/** The drawing on which a region's points are marked: its own, at best one of it alone, or its parent's. */
export function preferredDrawing<Drawing extends FoundDrawing>(
  drawings: readonly Drawing[],
  regionId: string,
): Drawing | undefined {
  const own = drawings.filter((drawing) => drawing.regionId === regionId);
  return own.find(({ polygon }) => !polygon) ?? own[0] ?? drawings.find((one) => one.regionId === parentOf(regionId));
}

/** Looks for it in a downloaded package. */
export function findDrawing(
  local: Pick<LocalBizModule, 'drawings'>,
  regionId: string,
): Observable<RegionDrawing | undefined> {
  return packageDrawings(local).pipe(map((drawings) => preferredDrawing(drawings, regionId)));
}

/** The region's outline on the drawing, or where its house layout has one. */
export function findOutlines(
  { houseModel, houseDrawing }: Pick<LocalBizModule, 'houseModel' | 'houseDrawing'>,
  { polygon }: Pick<RegionDrawing, 'polygon'>,
  regionId: string,
): Observable<OutlineFeature[]> {
  if (polygon) return of(readOutlines(polygon));
  return houseModel
    .find((house) => house.regionId === regionId)
    .pipe(
      concatMap((house) =>
        house
          ? houseDrawing.findAll(
              ({ houseId, drawingTypeId }) => houseId === house.houseId && drawingTypeId === LAYOUT_DRAWING,
            )
          : of([]),
      ),
      map((layouts) => layouts.flatMap((layout) => readOutlines(layout.polygon))),
    );
}
