import { ProblemStatus, type ProblemResult } from '@app/api/v2/checks/problem.model';
import { RegionType, type Region } from '@app/api/v2/organisation/region.model';

/** A region that has problems, itself or below it. */
export interface RegionEntry {
  region: Region;
  /** The problems of exactly this region. */
  num: number;
  /** The state that they share, 0 when they differ. */
  status?: number;
  /** An answer to one of them waits for its upload. */
  isAnswered: boolean;
  children: RegionEntry[];
  expand: boolean;
}

/** A stage among the regions stands beside its buildings, not above them. */
export function topRegions(regions: Region[]): Region[] {
  return regions.flatMap((region) =>
    region.regionType === RegionType.Stage ? [{ ...region, children: [] }, ...(region.children ?? [])] : region,
  );
}

/** The stage as a region of its own, for the problems that lie in none of its buildings. */
export function stageAlone({ id, name }: Pick<Region, 'id' | 'name'>): Region {
  return { id, name, regionType: RegionType.Stage, children: [] };
}

export function regionEntries(regions: Region[], problems: ProblemResult[]): RegionEntry[] {
  const byRegion = new Map<string, ProblemResult[]>();
  for (const problem of problems) {
    const { regionId } = problem;
    (byRegion.get(regionId) ?? byRegion.set(regionId, []).get(regionId)!).push(problem);
  }

  const entriesOf = (level: Region[] = []): RegionEntry[] =>
    level.flatMap((region) => {
      const own = byRegion.get(region.id) ?? [];
      const children = entriesOf(region.children);
      const isMixed = own.some(({ compareValue }) => compareValue !== own[0].compareValue);
      const status = isMixed ? ProblemStatus.All : own[0]?.compareValue;
      const isAnswered = own.some(({ pendingAction }) => pendingAction);
      const entry = { region, num: own.length, status, isAnswered, children, expand: true };
      return own.length || children.length ? entry : [];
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
