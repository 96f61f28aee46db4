import { maplibreGL } from '@maplibre/maplibre-gl-leaflet';
import type L from 'leaflet';
import type { Map as VectorMap, MapOptions } from 'maplibre-gl';
import { CoordUtils } from '../coordinates/coord-utils';

const coordinates = new CoordUtils();

/**
 * Puts a vector map below a raster map. The raster map and whatever stands on it keep their GCJ-02 positions; the vector
 * map moves to the same place in its own coordinate system.
 */
export function addVectorMap(map: L.Map, options: MapOptions): VectorMap {
  const vectorMap = maplibreGL(options).addTo(map).getMaplibreMap();
  const jumpTo = vectorMap.jumpTo.bind(vectorMap);
  vectorMap.jumpTo = (view, data) => {
    const { lng, lat } = map.getCenter();
    return jumpTo({ ...view, center: coordinates.transLngLat([lng, lat]) as [number, number] }, data);
  };
  return vectorMap.jumpTo({});
}

export type AddVectorMap = typeof addVectorMap;
