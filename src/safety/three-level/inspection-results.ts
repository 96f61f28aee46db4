import type { LibraryCategory, LibraryRecord } from '@app/api/v2/checks/library.model';
import type { InspectedCategory } from '@app/api/v2/reports/safety-report.model';
import type { CheckedPointRow, InspectionMatter } from '@app/core/inspections/inspection.model';

/** The status of a category beside those of `InspectionResult`. */
const NOTHING_RECORDED = 8;

/** The libraries of a category and of those below it. */
export function librariesIn(category: LibraryCategory, libraries: LibraryRecord[]): LibraryRecord[] {
  const ids = idsIn(category);
  return libraries.filter(({ categoryId }) => ids.includes(categoryId));
}

/** A library has an entry for each place at which it has a problem. */
export function libraryStatus({ libraries }: InspectionMatter, id: string): number | undefined {
  return highest(libraries.filter(({ libraryId }) => libraryId === id).map(({ passStatus }) => passStatus));
}

/** What this inspection found counts before what the server has of the period. */
export function categoryStatus(
  category: LibraryCategory,
  libraries: LibraryRecord[],
  matter: InspectionMatter,
  earlier: InspectedCategory[],
): number {
  const ids = idsIn(category);
  const uploaded = earlier.filter(
    ({ batchId, lib_CategoryId }) => batchId === matter.batchId && ids.includes(lib_CategoryId),
  );
  return (
    highest(librariesIn(category, libraries).map(({ id }) => libraryStatus(matter, id))) ??
    highest(uploaded.map(({ passStatus }) => passStatus)) ??
    NOTHING_RECORDED
  );
}

export function checkedPoints(matter: InspectionMatter, id: string): CheckedPointRow[] {
  const named = <Row extends { id: string }>(rows: Row[] | undefined, id: string) =>
    rows!.find((row) => row.id === id)!;
  return matter.libraries
    .filter(({ libraryId }) => libraryId === id)
    .flatMap(({ targets }) => targets)
    .flatMap(({ regionId, targetId, values }) =>
      values.map((value) => ({
        region: named(matter.region, regionId),
        target: named(matter._target, targetId),
        library: named(matter._library, id),
        geomeryPointId: value.geomeryPointId,
        value,
      })),
    );
}

const idsIn = ({ id, children }: LibraryCategory): string[] => [id, ...(children ?? []).flatMap(idsIn)];

const highest = (states: (number | undefined)[]) => Math.max(0, ...states.map((state) => state ?? 0)) || undefined;
