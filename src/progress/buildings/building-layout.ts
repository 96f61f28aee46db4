import type { MainProgressRecord } from '@app/api/v2/progress/progress.model';
import { FLOOR_HEIGHT } from '@app/widgets/building/floor-slabs.component';
import { floorStack, isNumbered, type FloorStack } from '@app/widgets/building/floor-stack';

/** Of a building's drawing with the room around it, before it is scaled. */
const NOMINAL_WIDTH = 500;
const ROOF_AND_BASE = 143;
const CAPTION = 50;
/** However many buildings there are, a cell keeps room for its caption; the page then scrolls. */
const SMALLEST = { width: 88, height: 110 };

/** The size of a building's cell in pixels, and the scale of the drawing in it. */
interface Cell {
  width: number;
  height: number;
  zoom: number;
}

export type PlacedBuilding = FloorStack & Cell;

/** Shares an area among buildings, all at one scale. */
export function placeBuildings(records: MainProgressRecord[], width: number, height: number): PlacedBuilding[] {
  const mostFloors = Math.max(0, ...records.map(({ childs }) => childs?.filter(isNumbered).length ?? 0));
  const nominalHeight = FLOOR_HEIGHT * mostFloors + ROOF_AND_BASE + CAPTION;
  const scale = Math.sqrt((width * height) / (nominalHeight * NOMINAL_WIDTH * records.length));
  const columns = Math.min(Math.ceil(width / (scale * NOMINAL_WIDTH)), Math.floor(width / SMALLEST.width));
  const rowHeight = Math.max(height / Math.ceil(height / (scale * nominalHeight)), SMALLEST.height);
  const cell = { width: width / columns, height: rowHeight, zoom: (rowHeight - CAPTION) / nominalHeight };
  return records.map((record) => ({ ...floorStack(record, [], isNumbered), ...cell }));
}
