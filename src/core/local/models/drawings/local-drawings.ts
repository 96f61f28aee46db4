/*
 * Fixes the region type of a `DrawingTable` at 2047; the rest is inherited.
 */
import type { Api } from '@app/api/api';
import { DrawingTable } from './drawing-table';

export class LocalDrawings extends DrawingTable {
  constructor(api: Api, enterpriseId: string, regionId: string, key?: string) {
    super(api, enterpriseId, regionId, 2047, key);
  }
}
