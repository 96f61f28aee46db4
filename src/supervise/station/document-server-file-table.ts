import { concatMap, defer, from, toArray, type Observable } from 'rxjs';
import type { Api } from '@app/api/api';
import type { DocumentServer } from '@app/api/station/document-server';
import { LocalFiles, type UploadResult } from '@app/core/local/local-files';
import { noteRecordedTable } from '@app/core/local/recorded-tables';

/** Files that wait on the phone until a page sends them to a document server. Photo widgets take it as `local`. */
export class DocumentServerFileTable {
  readonly files: LocalFiles;

  constructor(
    readonly api: Api,
    enterpriseId: string,
    table: string,
    readonly server: DocumentServer,
  ) {
    this.files = new LocalFiles(api, enterpriseId, table);
    noteRecordedTable(this.files);
  }

  upload(...groups: (string | undefined)[]): Observable<UploadResult[]> {
    return uploadGroups(this.files, this.server, groups);
  }

  /** Removes the files of the groups, and no others. */
  remove(...groups: (string | undefined)[]): Observable<unknown> {
    return this.files.removeAll(({ group }) => groups.includes(group));
  }
}

/** Fails at the first file that the server does not take. What has arrived stays on the phone and is not sent again. */
export function uploadGroups(
  files: LocalFiles,
  server: DocumentServer,
  groups: (string | undefined)[],
): Observable<UploadResult[]> {
  return defer(() => files.findAll(({ group }) => groups.includes(group))).pipe(
    concatMap((waiting) => from(waiting)),
    concatMap((file) => files.uploadFile(file, server.uploadAddress())),
    toArray(),
  );
}
