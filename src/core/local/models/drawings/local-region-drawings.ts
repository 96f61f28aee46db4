import type { Api } from '@app/api/api';
import { DrawingTable } from './drawing-table';

/** Also has the drawings of pits, municipal works and the other later types of regions. */
export class LocalRegionDrawings extends DrawingTable {
  constructor(api: Api, enterpriseId: string, regionId: string, key?: string) {
    super(api, enterpriseId, regionId, 55060479, key);
  }
}
