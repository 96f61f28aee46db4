import { IN_USE, type LibraryCategory, type LibraryRecord, type LibraryTarget } from './v2/checks/library.model';

export interface CategoryNode extends Omit<LibraryCategory, 'children'> {
  children: LibraryTree;
}

export interface LibraryNode extends LibraryRecord {
  /** Its targets, in the trees that go down to them. */
  children?: LibraryTarget[];
}

export type LibraryTree = (CategoryNode | LibraryNode)[];

/** Online answers may leave out the category; businesses with categories of their own mark the last level by it alone. */
export function isLibrary(node: CategoryNode | LibraryNode): node is LibraryNode {
  return 'targets' in node || 'categoryId' in node;
}

/**
 * The tree that filters and pickers offer online, down to the libraries: what is in use, without the
 * top category when there is just one. The server answers the categories with their libraries inside.
 */
export function libraryTree(categories: LibraryCategory[]): LibraryTree {
  const [first] = categories;
  if (categories.length === 1) return branches(first);
  return inUse(categories).map((category) => ({ ...category, children: branches(category) }));
}

/** The subcategories with their libraries, or the category's own libraries when it has no subcategories. */
function branches(category: LibraryCategory): LibraryTree {
  if (!category.children?.length) return inUse(category.libraries);
  return inUse(category.children).map((child) => ({ ...child, children: inUse(child.libraries) }));
}

function inUse<Item extends { state?: number }>(items: Item[] | undefined): Item[] {
  return items?.filter(({ state }) => state === IN_USE) ?? [];
}

/**
 * The tree of an offline package, down to the targets: the package keeps categories and libraries apart.
 * A library whose category is missing is left out; without categories the libraries are the tree.
 */
export function packageLibraryTree(categories: LibraryCategory[], libraries: LibraryRecord[]): LibraryTree {
  const nodes = libraries.map((library): LibraryNode => ({ ...library, children: library.targets }));
  let tree = categories.length ? hang(categories, nodes) : nodes;
  while (tree.length === 1 && !isLibrary(tree[0]) && tree[0].children.length) tree = tree[0].children;
  return tree;
}

function hang(categories: LibraryCategory[], libraries: LibraryNode[]): LibraryTree {
  return categories.map((category) => ({
    ...category,
    children: [
      ...hang(category.children ?? [], libraries),
      ...libraries.filter(({ categoryId }) => categoryId === category.id),
    ],
  }));
}
