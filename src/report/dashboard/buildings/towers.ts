import type { Region } from '@app/api/v2/organisation/region.model';

/** A building as its drawing needs it: `children` are all its floors, the top one first. */
export interface Tower extends Region {
  currentLayer?: number;
  /** The built floors, the top one first. */
  floors: Region[];
  zoom: number;
}

const PUBLIC_AREA = 1;
const TALL = 32;

/** All towers of a phase share one scale, at which the tallest fits. */
export function towers(buildings: Region[]): Tower[] {
  const tallest = Math.max(0, ...buildings.map(({ children }) => children?.length ?? 0));
  const zoom = tallest > TALL ? 8 / tallest : 0.3;
  return buildings.map((building) => {
    const kept = (building.children ?? [])
      .filter(({ flags }) => flags != PUBLIC_AREA)
      .sort((one, other) => (one.orderNo ?? 0) - (other.orderNo ?? 0));
    const floors = kept.filter((_, position) => position < (building.progres ?? 0)).reverse();
    return { ...building, currentLayer: building.progres, floors, children: kept.reverse(), zoom };
  });
}
