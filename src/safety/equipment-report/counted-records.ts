import type { LibraryCategory, LibraryRecord } from '@app/api/v2/checks/library.model';
import type { EquipmentAcceptance } from '@app/api/v2/reports/safety-report.model';
import { libraryGroups } from '../equipment/library-groups';

/** What the tables show of an acceptance. */
export type AcceptanceRow = Omit<EquipmentAcceptance, 'details'>;

/** A phase of a project, as the filter knows it. */
export interface Phase {
  sId: string;
  pName: string;
  sName: string;
}

/** Gives each library the records that bear its name. */
export function countedLibraries(categories: LibraryCategory[], libraries: LibraryRecord[], records: AcceptanceRow[]) {
  const counted = libraries.map((library) => {
    const items = records.filter(({ libraryName }) => libraryName === library.name);
    return { ...library, items, total: items.length };
  });
  return libraryGroups(categories, counted);
}

/** Names the records by what follows the project and the phase. Those of other phases keep their whole names. */
export function withinPhase(records: AcceptanceRow[], prefix: string): AcceptanceRow[] {
  return records.map((record) =>
    record.regionName?.startsWith(prefix)
      ? { ...record, regionName: record.regionName.slice(prefix.length) || '-' }
      : record,
  );
}
