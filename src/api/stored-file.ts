import { UrlEncryption } from '../core/connection/url-encryption';
import type { FileRecord } from './v2/files/file.model';

export interface FileForm {
  /** Asks for a thumbnail of that many pixels instead of the content. */
  size?: number;
  /** Players need the ending in an address. */
  name?: string;
}

/** The unsigned address of a stored file on a file server or a document server. */
export function fileAddress(server: string, uniqueId: string, { size, name }: FileForm = {}): string {
  const file = `${server}/api/v2/files/${uniqueId}`;
  const encoded = name && encodeURIComponent(name);
  if (size) return `${file}/thumb?size=${size}${encoded ? `&name=${encoded}` : ''}`;
  return `${file}/content${encoded ? `/${encoded}` : ''}`;
}

/** An address to load a file from: of a server's file signed, since the servers refuse it otherwise. */
export function loadable(address: string): string {
  return address.includes('/api/v2/files/') ? UrlEncryption.encryption(address) : address;
}

/** With a new signature, if it has one: a page may be open longer than an address is good for. */
export function renewed(address: string): string {
  const bare = address.replace(/[?&]qd=[^&]*$/, '');
  return bare === address ? address : UrlEncryption.encryption(bare);
}

/** Whether the file lies on a server; otherwise it is on the phone. */
export function isOnServer({ url }: Pick<FileRecord, 'url'>): boolean {
  return !!url?.includes('/api/');
}

export const isPicture = ({ name }: Pick<FileRecord, 'name'>) => /\.(jpe?g|gif|png)$/i.test(name);

export function isVideo({ url, name, type }: Pick<FileRecord, 'url' | 'name' | 'type'>): boolean {
  return /\.(mp4|mov)/i.test(`${url} ${name}`) || !!type?.startsWith('video');
}

/** Whether a server's answer to an upload is the stored file's record. */
export function isStoredFile(answer: unknown): answer is FileRecord {
  const record = answer as (FileRecord & { error?: unknown }) | null | undefined;
  return !!record?.uniqueId && !record.error;
}

/** The slowest line on which an upload still arrives, in bytes a millisecond. */
const SLOW_LINE = 16;

/** The time limit of a file's upload, in milliseconds. */
export function uploadTime({ size }: Pick<Blob, 'size'>): number {
  return 90_000 + Math.ceil(size / SLOW_LINE);
}
