/*
 * Builds the tree from which a material is picked, and the lists and lookups around it. The
 * catalogue's categories and subcategories become nodes, and the placement decides where the
 * user's own materials join them. A typed name is looked up in the finished tree first or made
 * into a new material with its own id.
 */
import type { Material, MaterialCategory } from '@app/api/v2/materials/material.model';
import { Velmor } from '@app/core/velmor';
import { isCustom, type FoundMaterial } from '../store/local-material';
import type { MaterialConfig } from '../store/material-config';

type Placement = NonNullable<MaterialConfig['materialSelectCustom']>['position'];

/** A category or subcategory, a material, or the item by which one is typed in. */
export interface MaterialNode {
  id: string;
  name: string;
  children?: MaterialNode[];
  material?: Material;
  /** Of an item for typing: the subcategory in which it stands. */
  categoryId?: string;
}

export const MANUAL_ENTRY = '-';

export function materialTree(catalogue: MaterialCategory[], custom: Material[], placement: Placement): MaterialNode[] {
  const leaf = (material: Material) => ({ id: material.id, name: material.name, material });
  const manualEntry = (categoryId?: string) => ({ id: MANUAL_ENTRY, name: '手动录入', categoryId });
  // With 'list2' a subcategory ends with the custom materials of its id, then the item for typing,
  // which carries that id.
  const typedIn = (id: string) =>
    placement === 'list2' ? [...custom.filter(({ categoryId }) => categoryId === id).map(leaf), manualEntry(id)] : [];

  const categories = catalogue.map(({ id, name, children }) => ({
    id,
    name,
    children: (children ?? []).map(({ id, name, material }) => ({
      id,
      name,
      children: [...(material ?? []).map(leaf), ...typedIn(id)],
    })),
  }));
  // With 'list2' the custom materials already stand in the subcategories, so they are not added
  // again at the top.
  if (placement === 'header') return [...categories, ...custom.map(leaf)];
  return placement === 'list' ? [...categories, ...custom.map(leaf), manualEntry()] : categories;
}

export function catalogueMaterials(catalogue: MaterialCategory[]): FoundMaterial[] {
  return catalogue.flatMap((category) =>
    (category.children ?? []).flatMap(({ name, material }) =>
      (material ?? []).map((one) => ({ ...one, parentName: `${category.name}/${name}` })),
    ),
  );
}

/** The material of that name among those that the tree shows; one that was typed into a subcategory counts only there. */
export function listedMaterial(tree: MaterialNode[], name: string, categoryId?: string): Material | undefined {
  const all = (nodes: MaterialNode[]): Material[] => nodes.flatMap((node) => node.material ?? all(node.children ?? []));
  // Without a categoryId no material is ruled out.
  const isElsewhere = (one: Material) => !!categoryId && isCustom(one.id) && one.categoryId !== categoryId;
  return all(tree).find((one) => one.name === name && !isElsewhere(one));
}

export function customMaterial(name: string, unit: string, categoryId?: string): Material {
  // In a subcategory the id follows from the name, so typing "Sand" twice into 7 gives
  // "custom-7-Sand" both times. Elsewhere a new id is made per call.
  return categoryId
    ? { id: `custom-${categoryId}-${name}`, name, unit, categoryId }
    : { id: `custom-${Velmor.uuid()}`, name, unit };
}
