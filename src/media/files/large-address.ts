import { fileAddress, isVideo } from '@app/api/stored-file';
import type { FileRecord } from '@app/api/v2/files/file.model';
import { UrlEncryption } from '@app/core/connection/url-encryption';

/** The signed address of what the viewer shows of a server's file. */
export function largeAddress(server: string, file: FileRecord): string {
  const form = isVideo(file) ? { name: file.name } : { size: 2048 };
  return UrlEncryption.encryption(fileAddress(server, file.uniqueId, form));
}
