/*
 * Joins categories and libraries into groups; a category without libraries stays with an empty
 * list, and a library whose category is not listed is left out.
 */
import type { LibraryCategory, LibraryRecord } from '@app/api/v2/checks/library.model';

export type LibraryGroup<Library> = Pick<LibraryCategory, 'id' | 'name'> & { libraries: Library[] };

/** Each category with its own libraries, both in their order. */
export function libraryGroups<Library extends Pick<LibraryRecord, 'categoryId'>>(
  categories: LibraryCategory[],
  libraries: Library[],
): LibraryGroup<Library>[] {
  return categories.map(({ id, name }) => ({
    id,
    name,
    libraries: libraries.filter(({ categoryId }) => String(categoryId) === String(id)),
  }));
}
