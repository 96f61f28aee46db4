import { catchError, concatMap, map, of, type Observable } from 'rxjs';
import type { Api } from '@app/api/api';
import { siteOf } from '@app/api/region-ids';
import { LibraryType } from '@app/api/v2/checks/library.model';
import type { FileRecord } from '@app/api/v2/files/file.model';
import { LocalFiles } from '@app/core/local/local-files';
import { LocalTable } from '@app/core/local/local-table';
import type { AuthService } from '@app/core/user/auth-service';

/** A category of an enterprise's library of documents, with its documents. */
export interface DocumentCategory {
  id: string;
  name: string;
  /** Who sees it: an enterprise, or projects by a part of their ids; empty for everybody. */
  extend?: string;
  /** A search hides those that it doesn't find. */
  children: (FileRecord & { hidden?: boolean })[];
}

/** The library of documents of an enterprise, as it was when the server last answered. */
export class LocalDoc extends LocalTable<DocumentCategory> {
  /** The documents that were fetched to the phone. */
  readonly files: LocalFiles;

  constructor(
    private readonly api: Api,
    private readonly enterpriseId: string,
    private readonly auth: AuthService,
  ) {
    super('doc');
    this.files = new LocalFiles(api, enterpriseId, 'doc-files');
  }

  /** The categories that the user may see: first those on the phone, then the server's. Fails when neither has any. */
  query(): Observable<DocumentCategory[]> {
    const { api, enterpriseId } = this;
    const categories = api.libraries.categories(enterpriseId, LibraryType.Document).pipe(
      concatMap((all) =>
        api.files.query(`doc-${siteOf(enterpriseId)}`, true).pipe(
          map((documents) =>
            all
              .filter(({ extend }) => this.isShown(extend))
              .map((category) => ({
                ...category,
                children: documents.filter(({ group }) => group.includes(category.id)),
              })),
          ),
        ),
      ),
    );
    return this.findAll(null, true).pipe(
      catchError(() => of([])),
      concatMap((kept) => (kept.length ? this.offlineFirst(categories) : this.renewed(categories))),
    );
  }

  private isShown(extend?: string): boolean {
    const user = this.auth.current();
    return !extend || extend === user?.enterprises[0]?.id || !!user?.projects?.some(({ id }) => id.includes(extend));
  }
}
