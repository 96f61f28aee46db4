import type { MaterialAcceptanceRecord } from '@app/api/v2/materials/material.model';
import { linesOf } from './result-rules';

/* Every group begins with the id of its record: by that the upload finds the record's photos. */

export const optionGroup = (recordId: string, type: string | number) => `${recordId}-options-${type}`;

/** The photos of the sample, of the test report, or of what was done with a failed line. */
export type LinePhotos = 'sample' | 'inspection' | 'handle';

/** Without an enterprise type: what the groups of all roles begin with. */
export function lineGroup(kind: LinePhotos, recordId: string, rowId: string, lineId: string, role: number | '' = '') {
  return `${recordId}-${kind}-${rowId}${lineId}${role}`;
}

/** Whether the group is of a line that the record has no longer. */
export function isStray(group = '', record: MaterialAcceptanceRecord): boolean {
  const isOfLine = group.startsWith(record.id) && !group.startsWith(optionGroup(record.id, ''));
  return isOfLine && !linesOf(record).some(({ id }) => group.includes(id));
}
