import type { PointGroup } from 'signature_pad';

/** What was drawn, made smaller where it would not fit into a place of that size. */
export function fitStrokes(strokes: readonly PointGroup[], width: number, height: number): PointGroup[] {
  const points = strokes.flatMap((stroke) => stroke.points);
  const scale = Math.min(1, ...points.flatMap(({ x, y }) => [width / x, height / y].filter((ratio) => ratio > 0)));
  return strokes.map((stroke) => ({
    ...stroke,
    points: stroke.points.map((point) => ({ ...point, x: point.x * scale, y: point.y * scale })),
  }));
}
