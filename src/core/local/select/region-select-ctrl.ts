/*
 * Lists the child regions of a node without the hidden types, and names a region with a tag where
 * a target was accepted.
 */
import { map, type Observable } from 'rxjs';
import type { LibraryTarget } from '@app/api/v2/checks/library.model';
import type { Region } from '@app/api/v2/organisation/region.model';
import { BaseSelectCtrl } from './base-select-ctrl';
import type { CheckedTargets } from './checked-targets';
import type { SelectionPath, TaggedName } from './selection-path';

/** Offers the regions of a package. */
export class RegionSelectCtrl extends BaseSelectCtrl {
  constructor(
    private readonly checked: CheckedTargets,
    /** The types of regions that are left out. */
    public hiddenTypes: number,
  ) {
    super();
  }

  getChildren(region: Region, targetPath?: SelectionPath<LibraryTarget>): Observable<Region[]> {
    // One shared bit hides a region: with 1024 hidden, type 1024 goes and type 8 stays.
    const children = region.children?.filter(({ regionType }) => !(regionType & this.hiddenTypes)) ?? [];
    // The children wait for the accepted ids, because name() reads them synchronously from the
    // shared CheckedTargets.
    return this.checked.ofTargets(targetPath?.at(-1)).pipe(map(() => children));
  }

  name(region: Region): string | TaggedName {
    return this.checked.nameRegion(region);
  }
}
