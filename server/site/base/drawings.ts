import { stageOf } from '../../../src/api/region-ids';
import type { LayoutDrawing, RegionDrawing, RegionLayout } from '../../../src/api/v2/files/region-drawing.model';
import { RegionType } from '../../../src/api/v2/organisation/region.model';
import type { Region } from './regions';

type Rectangle = [left: number, top: number, width: number, height: number];

/** Where the four dwellings of a floor lie on its drawing, which measures 256 by 256. */
const dwellings: Rectangle[] = [
  [16, 56, 96, 72],
  [144, 56, 96, 72],
  [16, 128, 96, 72],
  [144, 128, 96, 72],
];

const layouts = {
  A: { drawingId: 'layout-a', outline: [24, 36, 208, 176] as Rectangle },
  B: { drawingId: 'layout-b', outline: [28, 44, 200, 160] as Rectangle },
};

const drawingByType: Record<number, string> = {
  [RegionType.Stage]: 'site',
  [RegionType.Building]: 'floor',
  [RegionType.Floor]: 'floor',
  [RegionType.Room]: 'floor',
  [RegionType.Basement]: 'basement',
  [RegionType.Landscaping]: 'site',
  [RegionType.Pile]: 'piles',
  [RegionType.Outdoor]: 'site',
  [RegionType.FoundationPit]: 'piles',
};

/** The drawing that shows a region, with the region's outline when it is a part of the drawing. */
export function drawingOf({ id, name, regionType }: Region): (RegionDrawing & { id: string })[] {
  const drawingId = drawingByType[regionType];
  if (!drawingId) return [];
  const polygon = regionType === RegionType.Room ? outline(dwellings[(numberOf(id) - 1) % dwellings.length]) : null;
  return [{ id: `drawing-${id}`, name, drawingId, drawingTypeId: 'plan', regionId: id, polygon }];
}

/** The house layout of a dwelling: the outer ones have three bedrooms. */
export const layoutOf = ({ id }: Region): RegionLayout => ({
  houseId: `${stageOf(id)}-${numberOf(id) % 3 === 1 ? 'A' : 'B'}`,
  regionId: id,
});

/** The house layouts of a stage, each with its drawing. */
export const layoutDrawingsOf = ({ id }: Region): (LayoutDrawing & { id: string })[] =>
  Object.entries(layouts).map(([letter, { drawingId, outline: edge }]) => ({
    id: `layout-${id}-${letter}`,
    houseId: `${id}-${letter}`,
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
