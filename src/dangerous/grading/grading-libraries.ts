/*
 * Asks for a category's libraries with their targets and gives back copies whose targets are
 * sorted by `flags`.
 */
import { map, type Observable } from 'rxjs';
import type { Api } from '@app/api/api';
import { IN_USE, LibraryType, type LibraryRecord } from '@app/api/v2/checks/library.model';
import { listOf } from '@app/core/local/transfer/download-table';
import { Velmor } from '@app/core/velmor';

/** The libraries by which a sub-project of a category is graded when it is reported. */
export function gradingLibraries(api: Api, categoryId: string): Observable<LibraryRecord[]> {
  // The order counts because `matchTarget` takes the first target that fits; missing `flags` weigh
  // 0 and so precede 1.
  const inOrder = (library: LibraryRecord) => ({
    ...library,
    targets: [...(library.targets ?? [])].sort((one, other) => (one.flags ?? 0) - (other.flags ?? 0)),
  });
  const query = api.libraries.query(Velmor.enterpriseId, categoryId, LibraryType.DangerousProject, 'targets', IN_USE);
  return listOf(query).pipe(map((libraries) => libraries.map(inOrder)));
}
