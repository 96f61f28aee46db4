import type { Observable } from 'rxjs';
import type { Api } from '@app/api/api';
import { parentOf } from '@app/api/region-ids';
import { LAYOUT_DRAWING, type RegionDrawing } from '@app/api/v2/files/region-drawing.model';
import { LocalFiles } from '../../local-files';
import { DownloadTable } from '../../transfer/download-table';
import { fetchDrawings } from './fetch-drawings';

/** The types of regions whose drawings can lie in parts of their own. */
const PART_TYPES = 2622404;

/** The drawings of a package's regions, with their files. */
export class DrawingTable extends DownloadTable<RegionDrawing> {
  readonly files = new LocalFiles(this.api, this.enterpriseId);

  constructor(api: Api, enterpriseId: string, regionId: string, regionType: number, key = regionId) {
    super(api, enterpriseId, regionId, {
      table: `drawing_${key}`,
      regionType,
      partType: PART_TYPES,
      request: (options, asked) => api.regions.darwings(enterpriseId, asked.regionId, asked.regionType, null, options),
      callback: (rows, queue) => fetchDrawings(this.files, rows, queue),
    });
  }

  /** Those of a region and of the regions above it: a large package has one for each room. */
  upFrom(id: string): Observable<RegionDrawing[]> {
    return this.findAll(({ regionId }) => id.startsWith(regionId));
  }

  /**
   * The drawing to show for a region: its own, its parent's or that of a region above, and at each of these the wanted
   * type first. A given drawing id stands for itself.
   */
  static query(
    drawings: RegionDrawing[],
    region: { id: string },
    type?: { drawingTypesId?: string } | null,
    drawingId?: string | null,
  ): RegionDrawing | undefined {
    if (drawingId) return { drawingId, name: '', regionId: '', drawingTypeId: '', polygon: null };

    const wanted = type?.drawingTypesId;
    const isOfType = ({ drawingTypeId }: RegionDrawing) => drawingTypeId === wanted;
    const isOwn = ({ regionId }: RegionDrawing) => regionId === region.id;
    const isOfParent = ({ regionId }: RegionDrawing) => regionId === parentOf(region.id);
    const isAbove = ({ regionId }: RegionDrawing) => region.id.startsWith(regionId);
    const rules = [
      type && ((one: RegionDrawing) => isOwn(one) && isOfType(one)),
      (one: RegionDrawing) => isOwn(one) && (!wanted || isOfType(one) || one.drawingTypeId === LAYOUT_DRAWING),
      isOwn,
      type && ((one: RegionDrawing) => isOfParent(one) && isOfType(one)),
      isOfParent,
      type && ((one: RegionDrawing) => isAbove(one) && isOfType(one)),
      isAbove,
    ];
    for (const rule of rules) {
      const found = rule && drawings.find(rule);
      if (found) return found;
    }
    return undefined;
  }
}
