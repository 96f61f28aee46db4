import { isOnServer } from '@app/api/stored-file';
import type { FileRecord } from '@app/api/v2/files/file.model';
import type { Dialogs } from '@app/core/dialogs';
import type { Navigator } from '@app/core/navigator';

/** Opens a file of a list, which lies on the phone, on the given server or on the file server. */
export function openDocument(
  file: FileRecord,
  server: string | null | undefined,
  nav: Pick<Navigator, 'push'>,
  dialogs: Dialogs,
): void {
  if (!/\.pdf$/i.test(file.name)) return dialogs.toast('该类型文件暂不支持页面查看！', 2000);
  const place = isOnServer(file) ? { uri: server ?? undefined } : { pic: file.url };
  nav.push(() => import('../pdf/file-preview.page'), { item: file, ...place });
}
