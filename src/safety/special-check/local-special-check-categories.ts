import type { Api } from '@app/api/api';
import { siteOf } from '@app/api/region-ids';
import { IN_USE, type LibraryCategory } from '@app/api/v2/checks/library.model';
import { DownloadTable } from '@app/core/local/transfer/download-table';

/** The library categories as one region has them. Without a key they lie in the table of the type's categories. */
export class LocalSpecialCheckCategories extends DownloadTable<LibraryCategory> {
  constructor(api: Api, enterpriseId: string, regionId: string, type: number, key: string | number = type) {
    super(api, enterpriseId, regionId, {
      table: `librariesCategories_${key}-${siteOf(enterpriseId)}`,
      name: '分部分项',
      request: (options) => api.libraries.queryLibrariesCategory(enterpriseId, regionId, type, '', '', IN_USE, options),
    });
  }
}
