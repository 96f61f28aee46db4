import { HouseDrawingTable } from './house-drawing-table';

/** Kept up to date by the version sync. */
export class LocalHouseDrawing extends HouseDrawingTable {}
