/*
 * Checks the two library trees by flattening them into one line of names, with children in
 * brackets, so that an expected tree can be read at a glance. Online trees end at the libraries
 * and drop what is not in use; package trees are joined from two separate lists and go down to the
 * targets.
 */
import { libraryTree, packageLibraryTree, type LibraryTree } from './library-tree';
import type { LibraryCategory, LibraryRecord, LibraryTarget } from './v2/checks/library.model';

/**
 * The name doubles as the id, so a library can point to its category by name.
 */
const category = (name: string, children: LibraryCategory[], libraries: LibraryRecord[] = [], state = 2) =>
  ({ id: name, name, state, children, libraries }) as LibraryCategory;
/**
 * `categoryId` is present even when empty, which is enough for `isLibrary` to recognise the node.
 */
const library = (name: string, categoryId = '', targets: string[] = [], state = 2) =>
  ({ id: name, name, state, categoryId, targets: targets.map((id) => ({ id, name: id })) }) as LibraryRecord;

/** 主体(钢筋 模板) */
function outline(nodes: LibraryTree | LibraryTarget[] | undefined): string {
  return (nodes ?? [])
    .map((node) => {
      // Online libraries carry `targets` but no `children`, so they end a branch here and their
      // targets do not show.
      const inside = outline((node as { children?: LibraryTree }).children);
      return inside ? `${node.name}(${inside})` : node.name;
    })
    .join(' ');
}

describe('the tree of online pickers', () => {
  const concrete = category('混凝土', [], [library('钢筋'), library('旧模板', '', [], 1)]);
  it.each<[string, LibraryCategory[], string]>([
    [
      'several categories keep what is in use',
      [category('主体', [concrete, category('停用', [], [], 1)]), category('旧', [], [library('砌体')], 1)],
      '主体(混凝土(钢筋))',
    ],
    [
      'a category without subcategories holds its libraries',
      [category('主体', [concrete]), category('屋面', [], [library('防水')])],
      '主体(混凝土(钢筋)) 屋面(防水)',
    ],
    ['a single category is skipped, whatever its state', [category('主体', [concrete], [], 1)], '混凝土(钢筋)'],
    ['a single category without subcategories shows its libraries', [concrete], '钢筋'],
    ['no categories', [], ''],
  ])('%s', (_, categories, expected) => expect(outline(libraryTree(categories))).toBe(expected));
});

describe('the tree of an offline package', () => {
  const rebar = library('钢筋', '混凝土', ['间距', '保护层']);
  // In the second case 主体 and then 混凝土 are unwrapped, and 钢筋 stops the loop because it is a
  // library. 屋面 in the third has no children and therefore stays, though it is single.
  it.each<[string, LibraryCategory[], LibraryRecord[], string]>([
    [
      'libraries hang under their categories, after the subcategories',
      [category('主体', [category('混凝土', [])]), category('屋面', [])],
      [rebar, library('防水', '屋面', ['坡度']), library('沉降', '主体')],
      '主体(混凝土(钢筋(间距 保护层)) 沉降) 屋面(防水(坡度))',
    ],
    [
      'single categories are skipped down to the libraries',
      [category('主体', [category('混凝土', [])])],
      [rebar],
      '钢筋(间距 保护层)',
    ],
    ['a library of an unknown category is left out', [category('屋面', [])], [rebar], '屋面'],
    ['without categories the libraries are the tree', [], [rebar], '钢筋(间距 保护层)'],
  ])('%s', (_, categories, libraries, expected) =>
    expect(outline(packageLibraryTree(categories, libraries))).toBe(expected),
  );

  // The same records are hung twice: had the first call added 钢筋 to the category's own `children`,
  // the second would meet it there.
  it('leaves the records of the tables as they are', () => {
    const top = category('混凝土', []);
    packageLibraryTree([top], [rebar]);
    expect(outline(packageLibraryTree([top], [rebar]))).toBe('钢筋(间距 保护层)');
    expect(top.children).toEqual([]);
  });
});
