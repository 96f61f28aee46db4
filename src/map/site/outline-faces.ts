import type { Feature, Geometry } from 'geojson';

/** The edge of a building's outline that begins at the point with its number. */
export interface OutlineFace {
  /** From 1. */
  seq: number;
  /** What stands for it in a set of faces. */
  bit: number;
  isOnStreet: boolean;
}

/** A feature that a vector map has handed out has its shape as `_geometry`. */
export function outlineFaces(footprint?: Feature & { _geometry?: Geometry }): OutlineFace[] {
  const outline = footprint?.geometry ?? footprint?._geometry;
  if (outline?.type !== 'Polygon') return [];
  const streets = String(footprint!.properties?.['actives'] ?? '')
    .split(',')
    .map(Number);
  // The last point only closes the ring.
  return (outline.coordinates[0] ?? []).slice(1).map((_, index) => {
    const seq = index + 1;
    return { seq, bit: 2 ** seq, isOnStreet: streets.includes(seq) };
  });
}

/** Without `&`, which knows only 32 bits: a building may have more faces. */
export const hasFace = (faces: number, bit: number) => Math.floor(faces / bit) % 2 === 1;
