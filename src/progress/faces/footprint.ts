import type { Feature, Geometry } from 'geojson';
import { map, type Observable } from 'rxjs';
import type { Api } from '@app/api/api';
import { Drawing } from '@app/api/v2/files/drawing.model';
import { RegionType, type Region } from '@app/api/v2/organisation/region.model';
import { listOf } from '@app/core/local/transfer/download-table';
import { readFeature } from '@app/map/home/project-shapes';

const METRES_A_FLOOR = 3;

/** A building's outline. One that a vector map has handed out has it as `_geometry`. */
export type Footprint = Feature<Geometry, { id: string; actives?: string }> & { _geometry?: Geometry };

export function footprintsOf(api: Api, projectId: string): Observable<Footprint[]> {
  const isBuilding = (feature?: Feature): feature is Footprint =>
    feature?.properties?.['regionType'] === RegionType.Building && !!feature.properties['id'];
  return listOf(api.drawings.query(Drawing.World, `epc-world-${projectId}`, true)).pipe(
    map((records) => records.map(readFeature).filter(isBuilding)),
  );
}

export const floorCount = ({ tags }: Pick<Region, 'tags'>) => Math.max(0, parseInt(tags ?? '', 10) || 0);

/** The footprint with what the 3D map reads: how high the building will be, and how high it is. */
export function volumeOf(footprint: Footprint, building: Region): Feature {
  const floors = floorCount(building);
  return {
    type: 'Feature',
    geometry: footprint.geometry ?? footprint._geometry,
    properties: {
      color: '#9aa7b4',
      color1: '#1e82d2',
      base_height: 0,
      height: METRES_A_FLOOR,
      ...footprint.properties,
      ...(floors > 0 && { height: floors * METRES_A_FLOOR }),
      ...(building.progres ? { progress: building.progres * METRES_A_FLOOR } : {}),
    },
  };
}
