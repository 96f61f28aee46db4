import type { Observable } from 'rxjs';
import type { Api } from '@app/api/api';
import { Drawing, type DrawingGeometry } from '@app/api/v2/files/drawing.model';
import type { Task } from '../../task-queue';
import { DownloadTable } from '../../transfer/download-table';
import type { UploadOutcome } from '../../transfer/upload-outcome';
import { uploadRows } from '../../transfer/upload-rows';
import { UPLOAD_TIMEOUT } from '../../transfer/upload-timeout';

/** Points and shapes on the drawings: those of the server whose group begins with the table's, or the phone's own. */
export class LocalGeo extends DownloadTable<DrawingGeometry> {
  constructor(
    api: Api,
    enterpriseId: string,
    group: string,
    table?: string | null,
    readonly uniqueId?: string | null,
  ) {
    super(
      api,
      enterpriseId,
      group,
      {
        table: table || `geo_${group}${uniqueId ?? ''}`,
        request: (options) => api.drawings.query(uniqueId || Drawing.All, group, true, options),
      },
      [group, table, uniqueId],
    );
  }

  /** What has no drawing or no shape never reached one, and stays away from the server. */
  upload(outcome: UploadOutcome, prepared?: Observable<DrawingGeometry[]>): Task<DrawingGeometry[]> {
    const send = (rows: DrawingGeometry[]) =>
      this.api.drawings.batchs(
        this.enterpriseId,
        rows.filter(({ uniqueId, geometry }) => uniqueId && geometry),
        { timeout: UPLOAD_TIMEOUT },
      );
    return uploadRows(this, send, outcome, { prepared });
  }
}
