import type { LibraryTarget } from '@app/api/v2/checks/library.model';

/** A point that is checked at a hazard source. */
export interface HazardTarget {
  id: string;
  name: string;
  libraryId: string;
  /** It shows a problem. */
  checked?: boolean;
  /** What the user has typed for "其它". */
  description?: string;
}

export interface TargetGroup {
  name: string;
  libraryId: string;
  children: HazardTarget[];
}

export type TargetRow = HazardTarget | TargetGroup;

export const isGroup = (row: TargetRow): row is TargetGroup => 'children' in row;

export const targetsOf = (row: TargetRow): HazardTarget[] => (isGroup(row) ? row.children : [row]);

/** Whether the user says in his own words what is wrong. */
export const isTyped = ({ name }: HazardTarget) => name.includes('其它');

/** Targets of one standard stand together under it, where the first of them stood. */
export function targetGroups(libraryId: string, targets: LibraryTarget[]): TargetRow[] {
  const rows: TargetRow[] = [];
  for (const { id, name, checkOkDescription: standard, libraryId: own } of targets) {
    const target = { id, name, libraryId: own ?? libraryId };
    const group = rows.filter(isGroup).find((one) => one.name === standard);
    if (group) group.children.push(target);
    else rows.push(standard ? { name: standard, libraryId: target.libraryId, children: [target] } : target);
  }
  return rows;
}
