import { of, type Observable } from 'rxjs';
import type { LibraryRecord } from '@app/api/v2/checks/library.model';
import type { LocalMeasure } from '@app/core/local/modules/local-measure';
import { Velmor } from '@app/core/velmor';
import type { ProblemItem } from './problem-tree';

export type LibraryStore = Pick<LocalMeasure, 'libraries'>;

/** A problem in the user's own words, in all else like the template. */
export function ownProblem(
  library: Pick<LibraryRecord, 'id' | 'type'>,
  text: string,
  template?: ProblemItem,
): ProblemItem {
  const like = template ? Velmor.copy(template, true) : { libraryId: library.id, type: library.type };
  return { ...like, id: Velmor.uuid(), name: text, remark: text, _id: `${library.id}${Date.now()}` } as ProblemItem;
}

/** Adds it to the phone's copy of its library, when there is a store. */
export function keepOwnProblem(
  local: LibraryStore | null | undefined,
  libraryId: string,
  problem: ProblemItem,
): Observable<unknown> {
  const added = (library: LibraryRecord) => ({ ...library, targets: [...(library.targets ?? []), problem] });
  return local?.libraries.local.edit((all) => all.map((one) => (one.id === libraryId ? added(one) : one))) ?? of(null);
}
