import { EMPTY, catchError, concat, concatMap, forkJoin, map, of, type Observable } from 'rxjs';
import type { Api } from '@app/api/api';
import { LAYOUT_DRAWING } from '@app/api/v2/files/region-drawing.model';
import { Velmor } from '@app/core/velmor';
import { preferredDrawing } from '@app/map/drawing/find-drawing';
import { readOutlines, WHOLE_SHEET } from '@app/map/drawing/read-outlines';
import type { OutlineFeature } from '@app/map/markers/map-markers.directive';

/** Every type of region that may have a drawing. */
const DRAWN_REGIONS = 2113535;

/** Empty where the region has no drawing. */
export interface RegionSheet {
  pic?: string;
  geometry?: OutlineFeature[];
}

/** Yields a region's drawing, and once more with the outlines of its house layout, which it doesn't wait for. */
export function loadRegionDrawing(api: Api, regionId: string): Observable<RegionSheet> {
  return api.regions.darwings(Velmor.enterpriseId, regionId, DRAWN_REGIONS).pipe(
    map((links) => preferredDrawing(links ?? [], regionId)),
    concatMap((link) => {
      if (!link) return of({});
      return api.files.get(link.drawingId).pipe(
        map(({ uniqueId }) => api.upload.thumb(uniqueId!)),
        concatMap((pic) =>
          link.polygon
            ? of({ pic, geometry: readOutlines(link.polygon) })
            : concat(of({ pic }), layoutOutlines(api, regionId).pipe(map((geometry) => ({ pic, geometry })))),
        ),
      );
    }),
  );
}

/** The points are readable without them, so a failure only leaves them out. */
function layoutOutlines({ regions }: Api, regionId: string): Observable<OutlineFeature[]> {
  const { enterpriseId } = Velmor;
  return forkJoin([
    regions.regionAndLayoutQuery(enterpriseId, regionId),
    regions.layoutDrawings(enterpriseId, regionId),
  ]).pipe(
    map(([houses, layouts]) => {
      const house = houses?.[0];
      const outlines = (layouts ?? [])
        .filter(({ houseId, drawingTypeId }) => house && houseId === house.houseId && drawingTypeId === LAYOUT_DRAWING)
        .flatMap(({ polygon }) => readOutlines(polygon));
      return outlines.length ? outlines : [WHOLE_SHEET];
    }),
    catchError(() => EMPTY),
  );
}
