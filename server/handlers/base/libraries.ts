/*
 * Serves the libraries of check items and the category trees in which they are arranged. The two
 * are stored apart and joined here by `categoryId`, on copies, so that the stored trees stay as
 * they are. The `fields` text of a request decides how deep the answer goes. Requests for the
 * older procedure type are answered from the procedure acceptance categories and reshaped for the
 * charts.
 */
import { BatchType } from '../../../src/api/v2/checks/batch.model';
import type { LibraryCategory } from '../../../src/api/v2/checks/library.model';
import { RegionType } from '../../../src/api/v2/organisation/region.model';
import { answers } from '../../handlers';
import type { Site } from '../../site';
import { categories, libraries, type Library } from '../../site/base/libraries';

/**
 * Types are bits: asked for 6, this passes the types 2 and 4. Without a type everything passes.
 */
const isAsked = (type: string | undefined) => (one: { type: number }) => !type || !!(one.type & Number(type));

/** Without a word for them a library has no targets and a target no secondaries. */
function withFields(library: Library, fields = ''): Library {
  // This test comes first, so "secondaries" without "targets" still gives no targets.
  if (!fields.includes('targets')) return { ...library, targets: [] };
  if (fields.includes('secondaries')) return library;
  return { ...library, targets: library.targets.map(({ secondaries, ...target }) => target) };
}

/**
 * Goes down the whole tree. The libraries come without targets here, because `withFields` gets no
 * fields.
 */
function withLibraries(site: Site, category: LibraryCategory): LibraryCategory {
  return {
    ...category,
    children: category.children.map((child) => withLibraries(site, child)),
    libraries: site
      .get(libraries)
      .all(({ categoryId }) => categoryId === category.id)
      .map((library) => withFields(library)),
  };
}

/** The progress charts ask for the procedures by the older type, and take those with option 2 that lie indoors. */
const asCharted = (category: LibraryCategory): LibraryCategory => ({
  ...category,
  children: category.children.map(asCharted),
  libraries: category.libraries?.map(({ scope = 0, ...library }) => ({
    ...library,
    options: 2,
    scope: scope & (RegionType.Building | RegionType.Floor | RegionType.Room) || scope,
  })),
});

function categoriesOf(site: Site, type?: string, parentId?: string, fields = ''): LibraryCategory[] {
  // The inner call asks for the other type and so passes this branch, which ends the recursion
  // after one step.
  if (Number(type) === BatchType.ProcedureCheck)
    return categoriesOf(site, String(BatchType.ProcedureAcceptance), parentId, fields).map(asCharted);
  const top = site.get(categories).all(isAsked(type));
  // A parent is sought only among the top categories of the asked type; an unknown one gives an
  // empty list.
  const found = parentId ? (top.find(({ id }) => id === parentId)?.children ?? []) : top;
  return fields.includes('libraries') ? found.map((category) => withLibraries(site, category)) : found;
}

export default answers({
  'libraries.categories': ({ type, parentId, fields }, { site }) => categoriesOf(site, type, parentId, fields),

  'libraries.queryLibrariesCategory': ({ type, parentId, fields }, { site }) =>
    categoriesOf(site, type, parentId, fields),

  'libraries.query': ({ categoryId, type, fields }, { site }) =>
    site
      .get(libraries)
      .all((library) => isAsked(type)(library) && (!categoryId || library.categoryId === categoryId))
      .map((library) => withFields(library, fields)),

  /** A library of this id stands for all of its type. */
  'libraries.targets': ({ libraryId, type }, { site }) =>
    site
      .get(libraries)
      .all((library) => library.id === libraryId || (libraryId === '00.00.00' && isAsked(type)(library)))
      .flatMap(({ targets }) => targets),
});
