/*
 * Keeps the drawing types of one scope. The region stays empty, and the table name joins the scope
 * with the enterprise's site, so that each scope has a table of its own.
 */
import type { Api } from '@app/api/api';
import { siteOf } from '@app/api/region-ids';
import { DownloadTable } from '../../transfer/download-table';

export class LocalDrawingType extends DownloadTable<{ id: string }> {
  constructor(
    api: Api,
    enterpriseId: string,
    readonly scope: string | number,
  ) {
    super(
      api,
      enterpriseId,
      '',
      {
        table: `drawingTypes-${scope}-${siteOf(enterpriseId)}`,
        request: (options) => api.settings.drwingtypes(enterpriseId, scope, null, options),
      },
      [scope],
    );
  }
}
