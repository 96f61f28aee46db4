/*
 * Decodes a drawing into a JPEG file, stores it on the phone and makes it the single record of its
 * group.
 */
import { concatMap, defer, type Observable } from 'rxjs';
import type { LocalFiles } from '@app/core/local/local-files';
import { Velmor } from '@app/core/velmor';

/** Keeps what was drawn on the pad, a data address, as the only file of its group. */
export function keepSignature(files: LocalFiles, group: string, drawing: string): Observable<unknown> {
  // Nothing happens before subscription, and each subscription gets its own id and time.
  return defer(() => {
    const id = Velmor.uuid();
    // The base64 part starts after the comma: "data:image/jpeg;base64,AAAA" leaves "AAAA".
    const bytes = Uint8Array.from(atob(drawing.slice(drawing.indexOf(',') + 1)), (char) => char.charCodeAt(0));
    const record = {
      id,
      uniqueId: id,
      group,
      name: `${Date.now()}.jpg`,
      description: '',
      creationTime: new Date(),
      uid: Velmor.user?.id,
      __upload: true,
    };
    // The file is written before the old records go, so a failed write leaves the previous
    // signature in place.
    return files
      .writeFile(id, new Blob([bytes], { type: 'image/jpeg' }), { replace: true }, '.jpg')
      .pipe(
        concatMap((url) =>
          files.removeAll((file) => file.group === group).pipe(concatMap(() => files.addOrUpdate({ ...record, url }))),
        ),
      );
  });
}
