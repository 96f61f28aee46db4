/*
 * Downloads the libraries of one type and keeps their categories and attachments in two tables of
 * their own. When the type calls for attachments, the callback given to the base class receives
 * the downloaded rows and the queue, and appends one task for each library with a file group, then
 * a last one that stores the file records those tasks have found.
 */
import { concatMap, defer, of } from 'rxjs';
import type { Api } from '@app/api/api';
import { siteOf } from '@app/api/region-ids';
import { IN_USE, type LibraryCategory, type LibraryRecord, type LibraryTarget } from '@app/api/v2/checks/library.model';
import type { FileRecord } from '@app/api/v2/files/file.model';
import { LocalFiles } from '../../local-files';
import type { TaskQueue } from '../../task-queue';
import { DownloadTable, listOf } from '../../transfer/download-table';
import { fileTask } from '../../transfer/file-task';

/** Libraries of the types that have this bit come with an attachment. */
const WITH_ATTACHMENT = 64;

/** The check libraries of a type with their targets, and their categories. Each site has its own. */
export class LocalLibraries extends DownloadTable<LibraryRecord> {
  readonly categories: DownloadTable<LibraryCategory>;
  readonly files: LocalFiles;

  /**
   * `key` only separates the stored tables, while the requests go by `type`. Two keys of one type
   * thus have their own libraries and categories, but share the table of files, whose name holds
   * neither key nor site.
   */
  constructor(api: Api, enterpriseId: string, type: number, key: string | number = type) {
    const scope = `${key}-${siteOf(enterpriseId)}`;
    super(api, enterpriseId, '', {
      table: `libraries_${scope}`,
      name: '分项指标',
      // The bit test decides on the callback: type 80 contains 64 and fetches attachments, type 16
      // does not and gets `undefined`.
      request: (options) =>
        api.libraries.query(enterpriseId, null, type, 'targets,secondaries', IN_USE, null, null, options),
      callback: type & WITH_ATTACHMENT ? (rows, queue) => this.fetchAttachments(rows, queue) : undefined,
    });
    this.files = new LocalFiles(api, enterpriseId, `libraries_files_${type}`);
    this.categories = new DownloadTable(api, enterpriseId, '', {
      table: `librariesCategories_${scope}`,
      name: '分部分项',
      request: (options) => api.libraries.categories(enterpriseId, type, '', '', IN_USE, options),
    });
  }

  /**
   * The list is a copy, so a caller may sort or shorten it without changing the library; the
   * targets in it are still the same objects.
   */
  getTargets(library: { targets?: LibraryTarget[] }): LibraryTarget[] | undefined {
    return library.targets && [...library.targets];
  }

  /** The first file of each library's group. */
  private fetchAttachments(libraries: LibraryRecord[], queue: TaskQueue): void {
    // Libraries without a group fall out here, as `flatMap` flattens the empty array away.
    const groups = libraries.flatMap(({ groupId }) => groupId || []);
    const found: FileRecord[] = [];
    const fetchFirst = (group: string) =>
      listOf(this.api.files.query(group)).pipe(
        concatMap(([file]) => {
          if (!file) return of([]);
          found.push(file);
          return this.files.downUniqueFile(file.uniqueId);
        }),
      );
    const attachments = groups.map((group) => fileTask(queue, fetchFirst(group)));
    // Deferred and put last, because `found` is still empty while the tasks are being queued and
    // fills only as they run.
    queue.append([...attachments, { observe: defer(() => this.files.append(found)) }]);
  }
}
