/*
 * Makes up the piles for a region of type Pile, one grid of COLUMNS by ROWS for each matching
 * library, computed anew on each call and empty for other regions.
 */
import type { Pile } from '../../src/api/v2/pile.model';
import { RegionType } from '../../src/api/v2/region.model';
import type { Site } from '../site';
import { libraries } from './libraries';
import { regions } from './regions';

const COLUMNS = 8;
const ROWS = 6;

/** The piles of a region as they lie on its drawing, with what is accepted of each: the upper rows first. */
export function pilesOf(site: Site, regionId: string): Pile[] {
  if (site.get(regions).find(regionId)?.regionType !== RegionType.Pile) return [];
  return site
    .get(libraries)
    .all(({ name }) => /桩|钢筋笼/.test(name))
    .flatMap((library) =>
      Array.from({ length: COLUMNS * ROWS }, (_, index) => {
        const items = library.targets!.length;
        // The cut grows by items / COLUMNS per pile and is held between 0 and items. With 5 items,
        // indexes 0 to 24 get all 5, index 28 gets 20 - 17 = 3, and from index 32 on there are
        // none.
        const accepted = Math.max(0, Math.min(items, 4 * items - Math.floor((index * items) / COLUMNS)));
        return {
          geomeryPointId: `${regionId}pile${index + 1}`,
          regionId,
          libraryId: library.id,
          name: `ZH${String(index + 1).padStart(2, '0')}`,
          targetTotal: accepted,
          targetNumber1: items,
          drawingId: 'piles',
          lat: -47.9 - 31 * Math.floor(index / COLUMNS),
          lng: 30 + 28 * (index % COLUMNS),
          geoData: null,
        };
      }),
    );
}
