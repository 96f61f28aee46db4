import { map, type Observable } from 'rxjs';
import type { Api } from '@app/api/api';
import { fileAddress, type FileForm } from '@app/api/stored-file';
import { UrlEncryption } from '@app/core/connection/url-encryption';
import { Velmor } from '@app/core/velmor';

/** The signed address of the first file of a group; nothing when the group has none. */
export function firstPhoto(api: Api, group: string, form?: FileForm): Observable<string | undefined> {
  const addressOf = (uniqueId: string) =>
    UrlEncryption.encryption(fileAddress(Velmor.nApi || Velmor.api, uniqueId, form));
  return api.files.query(group).pipe(map(([file]) => file && addressOf(file.uniqueId)));
}
