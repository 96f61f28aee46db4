import { md5 } from '@noble/hashes/legacy.js';
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js';

/** The MD5 digest of a text as the servers write it: 32 lower-case hexadecimal digits. */
export function hashStr(text: string): string {
  return bytesToHex(md5(utf8ToBytes(text)));
}
