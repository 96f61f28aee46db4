import { forkJoin, map, type Observable } from 'rxjs';
import { LAYOUT_DRAWING, type RegionDrawing } from '@app/api/v2/files/region-drawing.model';
import type { LocalBizModule } from '@app/core/local/modules/local-biz-module';

/** One drawing for a region and for each above it: its house layout's, or else the last of its own. */
export function regionDrawings(local: LocalBizModule, { id }: { id: string }): Observable<RegionDrawing[]> {
  return forkJoin([
    local.drawings.upFrom(id),
    local.houseModel.findAll(({ regionId }) => id.startsWith(regionId)),
    local.houseDrawing.findAll(({ drawingTypeId }) => drawingTypeId === LAYOUT_DRAWING),
  ]).pipe(
    map(([drawings, houses, layouts]) => {
      const ofHouses = houses.flatMap(({ houseId, regionId }) => {
        const layout = layouts.find((one) => one.houseId === houseId);
        if (!layout) return [];
        const { drawingId, drawingTypeId, polygon } = layout;
        return { drawingId, drawingTypeId, polygon, regionId, name: '' };
      });
      const known = new Set<string>();
      return [...drawings, ...ofHouses].reverse().filter(({ regionId }) => !known.has(regionId) && known.add(regionId));
    }),
  );
}

/** The region's own drawing, or else one of a region above it, the library's type of drawing first. */
export function ownOrAbove(
  drawings: RegionDrawing[],
  region: { id: string },
  { drawingTypesId }: { drawingTypesId?: string },
): RegionDrawing | undefined {
  return (
    drawings.find(({ regionId }) => regionId === region.id) ??
    drawings.find(({ drawingTypeId }) => drawingTypeId === drawingTypesId) ??
    drawings[0]
  );
}
