import { map, type Observable } from 'rxjs';
import { isLibrary, type CategoryNode, type LibraryNode } from '@app/api/library-tree';
import type { LibraryTarget } from '@app/api/v2/checks/library.model';
import type { Region } from '@app/api/v2/organisation/region.model';
import { BaseSelectCtrl } from './base-select-ctrl';
import type { CheckedTargets } from './checked-targets';
import { fitsScope, fitsTags } from './library-fit';
import { chosenOfType, selectedOf, type SelectionPath } from './selection-path';

export type LibraryTreeNode = CategoryNode | LibraryNode;

/** Offers the categories and libraries that fit the chosen region. */
export class LibraryCategoryCtrl extends BaseSelectCtrl {
  constructor(
    private readonly checked: CheckedTargets,
    /** The types of regions that count as the building. */
    public buildingTypes: number,
  ) {
    super();
  }

  getBuilding(path?: SelectionPath<Region>): Region | undefined {
    return chosenOfType(path, this.buildingTypes);
  }

  override isVisible(node: LibraryTreeNode, regionPath?: SelectionPath<Region>, _bid?: string): boolean {
    const building = this.getBuilding(regionPath);
    return !!building && fits(node, building, selectedOf(regionPath)!);
  }

  /** Nothing for a library: the targets have a list of their own. */
  getChildren(node: LibraryTreeNode, regionPath?: SelectionPath<Region>): Observable<LibraryTreeNode[] | null> {
    const children = isLibrary(node) ? null : node.children;
    return this.checked.ofRegion(selectedOf(regionPath)?.id).pipe(map(() => children));
  }

  name(node: LibraryTreeNode): string {
    return node.name;
  }
}

/** A category fits when something in it does. */
function fits(node: LibraryTreeNode, building: Region, region: Region): boolean {
  if (!isLibrary(node)) return node.children.some((child) => fits(child, building, region));
  const targets: LibraryTarget[] = node.children ?? node.targets;
  return (
    (!node.regionId || region.id.startsWith(node.regionId)) &&
    fitsScope(node, region) &&
    targets.some((target) => fitsTags(target, building))
  );
}
