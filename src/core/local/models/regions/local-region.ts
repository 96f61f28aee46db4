import type { Api } from '@app/api/api';
import { RegionTable } from './region-table';

const REGION_TYPES = 8241149;

/** Kept up to date by the version sync. */
export class LocalRegion extends RegionTable {
  constructor(api: Api, enterpriseId: string, regionId: string, regionType?: number | null, model?: string | null) {
    super(api, enterpriseId, regionId, regionType || REGION_TYPES, model);
  }
}
