import { ProblemStatus, type ProblemResult } from '@app/api/v2/checks/problem.model';
import { RegionType, type Region } from '@app/api/v2/organisation/region.model';

/** A region that has problems, itself or below it. */
export interface RegionEntry {
  region: Region;
  /** The problems of exactly this region. */
  num: number;
  /** The state that they share, 0 when they differ. */
  status?: number;
  children: RegionEntry[];
  expand: boolean;
}

/** A stage among the regions stands beside its buildings, not above them. */
export function topRegions(regions: Region[]): Region[] {
  return regions.flatMap((region) =>
    region.regionType === RegionType.Stage ? [{ ...region, children: [] }, ...(region.children ?? [])] : region,
  );
}

export function regionEntries(regions: Region[], problems: ProblemResult[]): RegionEntry[] {
  const states = new Map<string, (number | undefined)[]>();
  for (const { regionId, compareValue } of problems)
    (states.get(regionId) ?? states.set(regionId, []).get(regionId)!).push(compareValue);

  const entriesOf = (level: Region[] = []): RegionEntry[] =>
    level.flatMap((region) => {
      const own = states.get(region.id) ?? [];
      const children = entriesOf(region.children);
      const status = new Set(own).size > 1 ? ProblemStatus.All : own[0];
      return own.length || children.length ? { region, num: own.length, status, children, expand: true } : [];
    });
  return entriesOf(regions);
}

/** The entry and all below it that have problems of their own, however deep the tree is. */
export function withProblems(entry: RegionEntry): RegionEntry[] {
  return [...(entry.num ? [entry] : []), ...entry.children.flatMap(withProblems)];
}

/** From the top down to a region; empty when the tree lacks it. */
export function pathTo(regions: Region[], regionId: string): Region[] {
  for (const region of regions.filter(({ id }) => regionId.startsWith(id))) {
    if (region.id === regionId) return [region];
    const below = pathTo(region.children ?? [], regionId);
    if (below.length) return [region, ...below];
  }
  return [];
}
