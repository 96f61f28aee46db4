import type { Observable } from 'rxjs';
import type { LibraryRecord } from '@app/api/v2/checks/library.model';
import type { NamedBuilding } from '@app/widgets/building/building-header.component';
import type { LegendEntry } from '@app/widgets/chart/chart-legend.component';
import type { MosaicCell, MosaicFloor, MosaicGrid, MosaicVerdict } from '@app/widgets/chart/mosaic-grid';
import type { MosaicColor } from '@app/widgets/chart/mosaic-option';

/** What a block of columns shows: a subcategory of procedures, or a library. */
export interface Candidate {
  id: string;
  name: string;
  aliasName?: string;
  libraries?: LibraryRecord[];
}

export interface RoomVerdict extends MosaicVerdict {
  hasRecord?: boolean;
  /** As the record names it. */
  libraryName?: string;
}

export type RoomOfChart = MosaicCell<Candidate, RoomVerdict>;

export interface RoomChart {
  grid: MosaicGrid<Candidate, RoomVerdict>;
  /** The state of a region's very own record. Without it the chart takes no taps. */
  ownState?: (regionId: string, block: Candidate) => number | undefined;
}

/** One business in a chart of a building's rooms. */
export interface ChartTab {
  name: string;
  /** Its `BatchType`. */
  value: number;
  colors: MosaicColor[];
  legend: LegendEntry[];
  candidates(): Observable<Candidate[]>;
  /** Asked only when something is chosen. */
  draw(building: NamedBuilding, floors: MosaicFloor[], chosen: Candidate[]): Observable<RoomChart>;
  /** Shows the record of a region near the tapped room. */
  open?(regionId: string, tapped: RoomOfChart): void;
}
