/** The longest side of every drawing, in the degrees of its flat map. */
const SIDE = 256;

type Corners = [[latitude: number, longitude: number], [latitude: number, longitude: number]];

/** What a map shows when it shows a whole drawing. */
export const WHOLE_DRAWING: Corners = [
  [0, SIDE - 1],
  [1 - SIDE, 0],
];

export const DRAWING_SQUARE: Corners = [
  [-SIDE, 0],
  [0, SIDE],
];

/**
 * Where a drawing lies on its map: the top left corner at 0, 0, longitude to the right, latitude falling downwards, in
 * its own proportions. Every stored point depends on this.
 */
export function drawingBounds(width: number, height: number): Corners {
  const longest = Math.max(width, height);
  return [
    [(-SIDE * height) / longest, 0],
    [0, (SIDE * width) / longest],
  ];
}

type Degrees = string | number | null;

/** The place that a record holds as numbers or texts; nothing when it has none. */
export function placeOf({ lat, lng }: { lat?: Degrees; lng?: Degrees }): [number, number] | undefined {
  const [latitude, longitude] = [lat, lng].map((degrees) => (degrees === '' ? NaN : Number(degrees ?? NaN)));
  return Number.isFinite(latitude) && Number.isFinite(longitude) ? [latitude, longitude] : undefined;
}
