import type { BatchRecord, TargetValuePoint } from '@app/api/v2/checks/batch.model';
import type { LibraryRecord, LibraryTarget } from '@app/api/v2/checks/library.model';
import type { FileRecord } from '@app/api/v2/files/file.model';
import type { Region } from '@app/api/v2/organisation/region.model';
import type { ProblemMatter } from '../store/local-biz-problems';

/** One recorded point of a problem. */
export interface ProblemRow {
  batchId: string;
  matterId: string;
  region?: Region;
  target?: LibraryTarget;
  library?: LibraryRecord;
  geomeryPointId?: string;
  /** The first photo; empty when there is none. */
  url: string;
  level?: number;
  _value: Partial<TargetValuePoint>;
}

/** A row for each point of a check's first library, and for each at a pin; a check without a library has its answers alone. */
export function problemRows(batches: BatchRecord[], matters: ProblemMatter[], files: FileRecord[]): ProblemRow[] {
  const known = new Set(batches.map(({ id }) => id));
  const photos = new Map([...files].reverse().map(({ group, url = '' }) => [group, url]));

  const toRow = (matter: ProblemMatter, point: Partial<TargetValuePoint>, targetId?: string, libraryId?: string) => ({
    batchId: matter.batchId,
    matterId: matter.id,
    region: matter.region,
    target: matter._target?.find(({ id }) => id === targetId),
    library: matter._library?.find(({ id }) => id === libraryId),
    geomeryPointId: point.geomeryPointId,
    url: photos.get(point.groupId ?? '') ?? '',
    level: matter.level,
    _value: point,
  });

  return matters
    .filter(({ batchId }) => known.has(batchId))
    .flatMap((matter) => {
      if (!matter.libraries.length) return toRow(matter, matter._value ?? {});
      return (matter._pins ? matter.libraries : matter.libraries.slice(0, 1)).flatMap(({ libraryId, targets }) =>
        targets.flatMap(({ targetId, values }) =>
          values.filter(Boolean).map((point) => toRow(matter, point, targetId, libraryId)),
        ),
      );
    });
}

/** The check with only the row's target, and in it only the row's point. */
export function narrowed(matter: ProblemMatter, { target, geomeryPointId, _value }: ProblemRow): ProblemMatter {
  const targetId = target?.id ?? _value.targetId;
  return {
    ...matter,
    _target: target ? [target] : matter._target,
    libraries: matter.libraries.map((library) => ({
      ...library,
      targets: library.targets
        .filter((value) => value.targetId === targetId)
        .map((value) => ({ ...value, values: value.values.filter((one) => one?.geomeryPointId === geomeryPointId) })),
    })),
  };
}
