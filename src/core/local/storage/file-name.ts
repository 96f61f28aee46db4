import { utf8ToBytes } from '@noble/hashes/utils.js';
import { hashStr } from '../../values/hash-str';

/** The longest file name that every phone takes, less what a file's working names add, in bytes. */
const NAME_LENGTH = 200;

/** A key loses what a file name cannot hold: it may be an address, or whatever a server calls a file. */
export function fileName(key: string): string {
  const name = key.replace(/[%/?#\\]/g, encodeURIComponent);
  // A character has at most three bytes. Lists ask for thousands of names, and encoding each takes long.
  const isLong = name.length * 3 > NAME_LENGTH && utf8ToBytes(name).length > NAME_LENGTH;
  return isLong ? hashStr(name) : name;
}

/** Where an attachment's content lies. No key leads out of the directory, nor does "..". */
export function contentPath(key: string, extension = ''): string {
  const name = fileName(String(key)).replace(/^\./, '%2E');
  return extension ? `file/${name}.${fileName(extension.replace('.', ''))}` : `file/${name}`;
}
