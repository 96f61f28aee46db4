import type { Api } from '@app/api/api';
import { siteOf } from '@app/api/region-ids';
import type { LibraryTarget } from '@app/api/v2/checks/library.model';
import { DownloadTable } from '../../transfer/download-table';

/** The targets of a library. Each site has its own, since some libraries have the same id everywhere. */
export class LocalTarget extends DownloadTable<LibraryTarget> {
  constructor(
    api: Api,
    enterpriseId: string,
    readonly libraryId: string,
    readonly type?: number | null,
  ) {
    super(
      api,
      enterpriseId,
      '',
      {
        table: `targets_${libraryId}-${type || 1}-${siteOf(enterpriseId)}`,
        request: (options) => api.libraries.targets(enterpriseId, libraryId, type || 1, null, options),
      },
      [libraryId, type],
    );
  }
}
