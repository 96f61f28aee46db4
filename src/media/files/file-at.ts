import { Tables } from '@app/core/local/storage/tables';
import type { AppFile } from '@app/platform/files/app-files';

/** The app's own file that a local address shows. */
export async function fileAt(address: string): Promise<AppFile | undefined> {
  const files = await Tables.app.files.list('file');
  return files.find(({ url }) => url === address);
}
