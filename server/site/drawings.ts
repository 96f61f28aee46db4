import { regionType, type Region } from './regions';

type Rectangle = [left: number, top: number, width: number, height: number];

/** Where the four dwellings of a floor lie on its drawing, which measures 256 by 256. */
const dwellings: Rectangle[] = [
  [16, 56, 96, 72],
  [144, 56, 96, 72],
  [16, 128, 96, 72],
  [144, 128, 96, 72],
];

const layouts = {
  A: { name: 'A户型', drawingId: 'layout-a', outline: [24, 36, 208, 176] as Rectangle },
  B: { name: 'B户型', drawingId: 'layout-b', outline: [28, 44, 200, 160] as Rectangle },
};

const drawingByType: Record<number, string> = {
  [regionType.stage]: 'site',
  [regionType.building]: 'floor',
  [regionType.floor]: 'floor',
  [regionType.room]: 'floor',
  [regionType.basement]: 'basement',
  [regionType.garden]: 'site',
  [regionType.piles]: 'piles',
  [regionType.outdoor]: 'site',
  [regionType.pit]: 'piles',
};

/** The drawing that shows a region, with the region's outline when it is a part of the drawing. */
export function drawingOf({ id, name, regionType: type }: Region) {
  const drawingId = drawingByType[type];
  if (!drawingId) return [];
  const polygon = type === regionType.room ? outline(dwellings[numberOf(id) - 1]) : null;
  return [{ id: `${drawingId}-${id}`, name, drawingId, drawingTypeId: 'plan', regionId: id, polygon }];
}

/** The house layout of a dwelling: the outer ones have three bedrooms. */
export const layoutOf = ({ id }: Region) => ({
  houseId: `${id.slice(0, 20)}-${numberOf(id) % 3 === 1 ? 'A' : 'B'}`,
  regionId: id,
});

/** The house layouts of a stage, each with its drawing. */
export const layoutDrawingsOf = ({ id }: Region) =>
  Object.entries(layouts).map(([letter, { name, drawingId, outline: edge }]) => ({
    id: `${id}-${letter}`,
    houseId: `${id}-${letter}`,
    name,
    drawingId,
    drawingTypeId: 'layout',
    regionId: id,
    polygon: outline(edge),
  }));

export const drawingTypes = [
  { id: 'plan', name: '建筑平面图', scope: 1 },
  { id: 'layout', name: '户型图', scope: 1 },
  { id: 'structure', name: '结构图', scope: 1 },
];

const numberOf = (id: string) => Number(id.slice(-5));

function outline([left, top, width, height]: Rectangle): string {
  const [right, bottom] = [left + width, top + height];
  const ring = [left, -top, right, -top, right, -bottom, left, -bottom, left, -top];
  const coordinates = [ring.flatMap((x, index) => (index % 2 ? [] : [[x, ring[index + 1]]]))];
  return JSON.stringify({ type: 'Feature', properties: {}, geometry: { type: 'Polygon', coordinates } });
}
