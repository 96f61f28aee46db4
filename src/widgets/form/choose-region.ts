import { concatMap, filter, map, type Observable } from 'rxjs';
import type { Region } from '@app/api/v2/organisation/region.model';
import type { CascadeSelectService } from '../tree/cascade-select.component';
import type { TreeSelection } from '../tree/select-ctrl';

interface RegionQuestion {
  /** The region at which the tree opens. */
  from?: string;
  /** Yields false to keep the tree open. */
  confirm?: (region: Region) => Observable<boolean>;
}

/** Asks where a problem lies. Yields the region without those below it, named by all its levels: "1#楼2层201". */
export function chooseRegion(
  tree: Pick<CascadeSelectService, 'open'>,
  regions: Observable<Region[]>,
  { from = '', confirm }: RegionQuestion = {},
): Observable<Region> {
  const mayGoOn = confirm && ((selected: TreeSelection<Region>) => confirm(joinedRegion(selected) ?? ({} as Region)));
  return regions.pipe(
    concatMap((all) => tree.open(all, [], pathTo(all, from), '选择位置', {}, mayGoOn)),
    map(({ selected }) => joinedRegion(selected)),
    filter(Boolean),
  );
}

export function pathTo(regions: Region[] | undefined, id: string): TreeSelection<Region> {
  const region = regions?.find((one) => id.includes(one.id));
  return region ? [[region], ...pathTo(region.children, id)] : [];
}

export function joinedRegion(selected: TreeSelection<Region>): Region | undefined {
  const path = selected.flatMap((level) => level.slice(0, 1));
  if (!path.length) return undefined;
  return { ...bareRegion(path.at(-1)!), name: path.map(({ name }) => name).join('') };
}

/** A region as records keep it. */
export function bareRegion({ children, ...region }: Region): Region {
  return region as Region;
}
