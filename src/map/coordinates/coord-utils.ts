/*
 * Walks GeoJSON down to its positions and replaces each set of coordinates with converted ones.
 * The object-level methods change the caller's features and hand them back, while the
 * position-level ones return arrays. Both end in `transLngLat`, which settles the target system
 * and asks `conversion` for a function. Nothing records that an object has been converted, so a
 * second call with the same systems shifts it again.
 */
import type { Feature, FeatureCollection, Geometry } from 'geojson';
import { Velmor } from '@app/core/velmor';
import { CoordTransform, type Position } from './coord-transform';
import { CoordType } from './coord-type';

/** Coordinates in whatever depth a geometry nests them. */
type Nested = number[] | Nested[];

/**
 * How many arrays wrap a position in each type: a Polygon is rings of positions, so 2. A type
 * without an entry keeps its coordinates.
 */
const DEPTH: Record<string, number> = { Point: 0, LineString: 1, Polygon: 2, MultiLineString: 2, MultiPolygon: 3 };

/** Converts GeoJSON between coordinate systems, in place. Without a target it takes the system of the configured map. */
export class CoordUtils {
  readonly transform = new CoordTransform();

  trans<T extends FeatureCollection | Feature>(object: T): T {
    return this.transTo(object, Velmor.config.get('coordType'))!;
  }

  transTo<T extends object>(object: T, target?: CoordType, source = CoordType.Geode): T | undefined {
    // A missing target is never the same, so it passes through here and is settled for each
    // position in `transLngLat`.
    if (isSame(source, target)) return object;
    const { type } = object as { type?: string };
    if (type === 'FeatureCollection')
      this.transFeatureCollection(object as unknown as FeatureCollection, target, source);
    else if (type === 'Feature') this.transFeature(object as unknown as Feature, target, source);
    else return undefined;
    return object;
  }

  transFeatureCollection(
    collection: FeatureCollection,
    target?: CoordType,
    source = CoordType.Geode,
  ): FeatureCollection {
    for (const feature of collection.features) this.transFeature(feature, target, source);
    return collection;
  }

  transFeature(feature: Feature, target?: CoordType, source = CoordType.Geode): Feature {
    // GeoJSON allows a feature whose geometry is null.
    if (feature.geometry) this.transGeometry(feature.geometry, target, source);
    return feature;
  }

  transGeometry(geometry: Geometry, target?: CoordType, source = CoordType.Geode): Geometry {
    if (geometry.type === 'GeometryCollection')
      for (const member of geometry.geometries) this.transGeometry(member, target, source);
    else if (geometry.type in DEPTH) {
      const shape = geometry as { coordinates: Nested };
      shape.coordinates = this.transNested(shape.coordinates, DEPTH[geometry.type], target, source);
    }
    return geometry;
  }

  transLngLats(positions: number[][], target?: CoordType, source = CoordType.Geode): number[][] {
    return positions.map((position) => this.transLngLat(position, target, source));
  }

  transLngLat(position: number[], target?: CoordType, source = CoordType.Geode): number[] {
    const system = target ?? Velmor.config.get('coordType')!;
    if (isSame(source, system)) return position;
    // Where no function is needed, such as from GCJ-02 to Google, the position itself comes back
    // with any further numbers. A converted one is built from the first two only.
    return this.conversion(source, system)?.(position[0], position[1]) ?? position;
  }

  private conversion(source: CoordType, target: CoordType): ((lng: number, lat: number) => Position) | undefined {
    const { transform } = this;
    if (isSame(source, CoordType.WGS84))
      return isSame(target, CoordType.Geode) ? (lng, lat) => transform.wgs84togcj02(lng, lat) : undefined;
    if (isSame(target, CoordType.Baidu)) return (lng, lat) => transform.gcj02tobd09(lng, lat);
    if (isSame(target, CoordType.WGS84)) return (lng, lat) => transform.gcj02towgs84(lng, lat);
    return undefined;
  }

  /**
   * Depth counts down to the position: for a Polygon 2 is the list of rings, 1 a ring and 0 a
   * position.
   */
  private transNested(coordinates: Nested, depth: number, target?: CoordType, source?: CoordType): Nested {
    return depth
      ? (coordinates as Nested[]).map((inner) => this.transNested(inner, depth - 1, target, source))
      : this.transLngLat(coordinates as number[], target, source);
  }
}

/** Configured types may arrive as text. */
function isSame(one: unknown, other: unknown): boolean {
  // Number(null) and Number('') are both 0, which would pass for Geode, so an unset `other` is
  // ruled out first. The text '2' equals WGS84.
  return other != null && other !== '' && Number(one) === Number(other);
}
