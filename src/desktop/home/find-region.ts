import type { MainProgressRecord } from '@app/api/v2/progress/progress.model';

/** A region's progress in the answers for several projects, at most three levels down. */
export function findRegion(lists: readonly MainProgressRecord[][], id: string): MainProgressRecord | undefined {
  for (const list of lists) {
    let level: MainProgressRecord[] | undefined = list;
    for (let depth = 0; depth < 3 && level; depth++) {
      const found: MainProgressRecord | undefined = level.find(({ regionId }) => id.startsWith(regionId));
      if (found?.regionId === id) return found;
      level = found?.childs;
    }
  }
  return undefined;
}
