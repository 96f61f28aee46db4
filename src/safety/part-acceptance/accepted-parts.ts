import { firstValueFrom, forkJoin } from 'rxjs';
import type { LibraryValueRecord } from '@app/api/v2/checks/batch.model';
import type { Region } from '@app/api/v2/organisation/region.model';
import type { LocalSecurityAcceptance } from './local-security-acceptance';
import { FIT_ITEM, type SubItem } from './point-entry.model';

const ACCEPTED = 2;

/** Its `status` is `ACCEPTED`, or 0. */
export type Part = Pick<Region, 'id' | 'name' | 'regionType'> & { status: number };

/** The parts of a package. One is accepted for a sub-item when the server says so, or the phone has a point of it. */
export async function readParts(local: LocalSecurityAcceptance, secItem: SubItem): Promise<Part[]> {
  const [stored, libraries, matters, safe] = await firstValueFrom(
    forkJoin([local.regions.findAll(), local.libraries.findAll(), local.matters.findAll(), local.safe.findAll()]),
  );
  // A server may begin with the package's own region.
  const own = stored[0]?.id === local.regionId ? stored[0].children : undefined;
  const regions = own?.length ? own : stored;
  const subItemOf = ({ libraryId, libCategoryId }: LibraryValueRecord) =>
    libraryId === FIT_ITEM.libraryId ? libCategoryId : libraries.find(({ id }) => id === libraryId)?.categoryId;
  const recorded = matters.flatMap((matter) => matter.libraries).filter((value) => subItemOf(value) === secItem.id);
  const accepted = new Set([
    ...safe.filter(({ categoryId }) => categoryId === secItem.id).map(({ regionid }) => regionid),
    ...recorded.map(({ regionId }) => regionId),
  ]);
  return regions.map(({ id, name, regionType }) => ({ id, name, regionType, status: accepted.has(id) ? ACCEPTED : 0 }));
}

/** By the captions of the state bar. */
export function partsInState(parts: Part[], state: string): Part[] {
  if (state === '已验') return parts.filter(({ status }) => status === ACCEPTED);
  return state === '未验' ? parts.filter(({ status }) => status !== ACCEPTED) : parts;
}
