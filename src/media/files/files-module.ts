import type { Api } from '@app/api/api';
import type { LocalFiles } from '@app/core/local/local-files';

/** What a business module keeps its records' attachments in; pages hand it to the widgets as `local`. */
export interface FilesModule {
  files: LocalFiles;
  api?: Api | null;
}
