import { IN_USE, type LibraryCategory, type LibraryRecord, type LibraryTarget } from '@app/api/v2/checks/library.model';

/** A category, a library or a problem item in the tree that the user walks. */
export interface ProblemNode {
  id: string;
  name: string;
  children?: ProblemNode[];
  /** A user has added it. */
  _self?: boolean;
}

/** What can be wrong (问题项). */
export interface ProblemItem extends LibraryTarget {
  /** The library in which it was chosen. */
  _lib?: LibraryRecord;
  /** Only of one that a user typed: its library's id and the time. */
  _id?: string;
  _self?: boolean;
  /** It comes from the phone's own list of typed problems. */
  zdy?: boolean;
}

export const LEVEL_TITLES = ['一级分类', '二级分类', '检查分类', '问题项'];

/** Categories and libraries of this name hold the problems that users add. */
export const holdsOwnProblems = ({ name }: { name?: string }): boolean => !!name?.includes('自定义');

/** The server gives some ids as numbers. */
export const isSame = (one: { id: string | number }, other: { id: string | number }): boolean =>
  String(one.id) === String(other.id);

/** A library as records keep it: without its problems. */
export function bareLibrary(library: ProblemNode | LibraryRecord): LibraryRecord {
  const { children, targets, ...bare } = library as ProblemNode & LibraryRecord;
  return bare as LibraryRecord;
}

/** Category, sub-category, library and problem, as far as they are in use. */
export function problemTree(
  categories: LibraryCategory[],
  libraries: LibraryRecord[],
  isOffered = ({ state }: LibraryRecord) => state === IN_USE,
): ProblemNode[] {
  const inUse = (all: LibraryCategory[] = []) => all.filter(({ state }) => state === IN_USE);
  const librariesOf = ({ id }: LibraryCategory) =>
    libraries
      .filter((library) => library.categoryId === id && isOffered(library))
      .map((library) => ({ ...library, children: library.targets }));
  return inUse(categories).map((top) => ({
    ...top,
    children: inUse(top.children).map((category) => ({ ...category, children: librariesOf(category) })),
  }));
}

/** The way down to each library of a tree of so many levels. */
export function libraryPaths(nodes: ProblemNode[] | undefined, levels: number): ProblemNode[][] {
  return (nodes ?? []).flatMap((node) =>
    levels <= 2 ? [[node]] : libraryPaths(node.children, levels - 1).map((path) => [node, ...path]),
  );
}
