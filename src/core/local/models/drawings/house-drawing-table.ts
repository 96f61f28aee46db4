/*
 * Downloads the layout drawings into a table named after the given region, but asks for those of
 * the region that `shareRegionId` finds above it. Once rows arrive, their files are queued.
 */
import type { Api } from '@app/api/api';
import type { LayoutDrawing } from '@app/api/v2/files/region-drawing.model';
import { LocalFiles } from '../../local-files';
import { DownloadTable } from '../../transfer/download-table';
import { fetchDrawings } from './fetch-drawings';
import { shareRegionId } from './share-region-id';

/** The drawings of the house layouts, with their files. */
export class HouseDrawingTable extends DownloadTable<LayoutDrawing> {
  readonly files = new LocalFiles(this.api, this.enterpriseId);

  constructor(api: Api, enterpriseId: string, regionId: string) {
    super(api, enterpriseId, regionId, {
      table: `house-drawing-${regionId}`,
      request: (options) =>
        api.regions.layoutDrawings(enterpriseId, shareRegionId(regionId), null, null, null, options),
      // `files` is set only after `super` returns, so it is read when the callback runs.
      callback: (rows, queue) => fetchDrawings(this.files, rows, queue),
    });
  }

  getShareRegionId(): string {
    return shareRegionId(this.regionId);
  }
}
