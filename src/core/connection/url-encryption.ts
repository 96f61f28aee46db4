import { cbc } from '@noble/ciphers/aes.js';
import { utf8ToBytes } from '@noble/ciphers/utils.js';
import dayjs from 'dayjs';
import { settings } from '../../settings';

const BLOCK = 16;

/** Signs the addresses that the web view loads by itself: the file servers accept them only with a fresh "qd". */
export class UrlEncryption {
  /** With `encode`, the signed address comes back encoded whole, to travel inside another one. */
  static encryption(url: string, encode = false): string {
    const signed = url.includes('qd=') ? url : `${url}${url.includes('?') ? '&' : '?'}qd=${signature()}`;
    return encode ? encodeURIComponent(signed) : signed;
  }
}

function signature(): string {
  const time = utf8ToBytes(dayjs().format('YYYY-MM-DD HH:mm:ss'));
  const padded = new Uint8Array(Math.ceil(time.length / BLOCK) * BLOCK);
  padded.set(time);
  const { key, vector } = settings.fileSigning;
  const cipher = cbc(utf8ToBytes(key), utf8ToBytes(vector), { disablePadding: true });
  return btoa(String.fromCharCode(...cipher.encrypt(padded)));
}
