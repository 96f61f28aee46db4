import type { Region } from '@app/api/v2/organisation/region.model';

interface Node {
  scope?: number;
  tags?: string;
}

/** Whether a library or target may be used in a building with this mark; a missing mark fits everywhere. */
export function fitsTags({ tags }: Node, building: Pick<Region, 'tags'>): boolean {
  return !tags || !building.tags || tags.split(',').includes(building.tags);
}

/** Whether a library or target applies to a region of this type. */
export function fitsScope({ scope }: Node, region: Pick<Region, 'regionType'> | undefined): boolean {
  return !scope || (scope | (region?.regionType ?? 0)) === scope;
}
