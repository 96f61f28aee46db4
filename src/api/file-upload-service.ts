import { Observable } from 'rxjs';
import { ApiClientBase } from '../core/connection/api-client-base';
import { ApiConnection } from '../core/connection/api-connection';
import { parseBody } from '../platform/http';
import { fileAddress, isStoredFile, uploadTime } from './stored-file';
import type { FileRecord } from './v2/files/file.model';

/** One report of a running upload. The last one has a `percent` of 0 and tells the outcome in `total`. */
export interface UploadProgress {
  loaded: string;
  total: 'serve' | 'error' | 'abort' | (string & {});
  percent: number;
}

const UNITS = ['B', 'KB', 'MB', 'GB', 'TB', 'PB', 'EB', 'ZB', 'YB'];

/** Sends single files and tells how far it is. */
export class FileUploadService extends ApiClientBase {
  readonly uri = '/api/v2/files';

  /**
   * Never fails: the last report tells the outcome. The stored record is merged into the given one, which stays as it
   * is when the server has not confirmed it. Unsubscribing does not stop the transfer.
   */
  upload(record: FileRecord, file: File): Observable<UploadProgress> {
    return new Observable((subscriber) => {
      const end = (total: UploadProgress['total']) => {
        subscriber.next({ loaded: '', total, percent: 0 });
        subscriber.complete();
      };
      // `fetch` does not tell how much of a body is sent.
      const request = new XMLHttpRequest();
      request.upload.onprogress = ({ lengthComputable, loaded, total }) => {
        if (!lengthComputable) return;
        record.progress = Math.round((100 * loaded) / total);
        subscriber.next({
          loaded: this.formatSizeUnits(loaded),
          total: this.formatSizeUnits(total),
          percent: record.progress,
        });
      };
      request.onload = () => end(this.merge(record, parseBody(request.responseText)) ? 'serve' : 'error');
      request.onerror = request.ontimeout = () => end('error');
      request.onabort = () => end('abort');
      request.open('POST', this.url(this.uri));
      request.timeout = uploadTime(file);
      request.setRequestHeader('Authorization', `Bearer ${ApiConnection.token}`);
      request.send(form(record, file));
    });
  }

  /** The unsigned address of a thumbnail, or without a size of the content. */
  thumb(uniqueId: string, size?: number): string {
    return fileAddress(this.url(''), uniqueId, { size });
  }

  /** In steps of a thousand: "1.536 KB". */
  formatSizeUnits(bytes: number): string {
    const step = Math.floor((String(Math.floor(bytes)).length - 1) / 3);
    return `${Number((bytes / 1000 ** step).toFixed(3))} ${UNITS[step]}`;
  }

  private merge(record: FileRecord, answer: unknown): boolean {
    if (!isStoredFile(answer)) return false;
    Object.assign(record, answer, { url: this.thumb(answer.uniqueId) });
    return true;
  }
}

function form({ id, group, formField }: FileRecord, file: File): FormData {
  const data = new FormData();
  if (id) data.append('id', id);
  data.append('group', group);
  data.append(formField ?? file.name, file, file.name);
  return data;
}
