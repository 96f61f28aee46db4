import type { MatterRecord, TargetValuePoint } from '@app/api/v2/checks/batch.model';
import { Velmor } from '@app/core/velmor';
import type { ProblemItem } from '../../library/problem-tree';

/** Where a problem was marked on a drawing. */
export type Position = Partial<Pick<TargetValuePoint, 'geomeryPointId' | 'lat' | 'lng' | 'drawingId'>>;

export function pointsOf({ libraries }: Pick<MatterRecord, 'libraries'>): TargetValuePoint[] {
  return libraries.flatMap(({ targets }) => targets.flatMap(({ values }) => values.filter(Boolean)));
}

/** Takes points out of a check, with the targets and libraries that had no others. */
export function removePoints(matter: Pick<MatterRecord, 'libraries'>, points: TargetValuePoint[]): void {
  const goes = (point: TargetValuePoint) => points.includes(point);
  matter.libraries = matter.libraries.filter((library) => {
    const touched = library.targets.filter(({ values }) => values.some(goes));
    for (const target of touched) target.values = target.values.filter((point) => !goes(point));
    library.targets = library.targets.filter((target) => target.values.length || !touched.includes(target));
    return !touched.length || library.targets.some(({ values }) => values.length);
  });
}

/** The list with the record, unless it has one of that id. */
export function including<Row extends { id: string }>(rows: Row[] | undefined, row: Row): Row[] {
  return rows?.some(({ id }) => id === row.id) ? rows : [...(rows ?? []), row];
}

/** A problem item as records keep it. */
export function bareItem({ _lib, ...item }: ProblemItem): ProblemItem {
  return item;
}

/** What a check says of the enterprise that made it. */
export function checkingUnit(): Pick<MatterRecord, 'enterpriseType' | 'checkedUnit'> {
  const enterprise = Velmor.user?.enterprise;
  return { enterpriseType: enterprise?.type, checkedUnit: enterprise?.name };
}
