import { Capacitor } from '@capacitor/core';
import { loadable } from '@app/api/stored-file';
import { Velmor } from '@app/core/velmor';

/**
 * The address at which the web view shows a file, given any `url` that a file record may hold: a local one, a server's
 * own path or a full address. Signed where it has to be, so it is another one each time: take it once, not in a template.
 */
export function displayAddress(url: string | null | undefined): string {
  if (!url) return '';
  if (url.startsWith('file://')) return Capacitor.convertFileSrc(url);
  return loadable(url.startsWith('/api/') ? Velmor.file + url : url);
}
