/* Every group begins with the id of its record: by that the upload finds the record's photos. */

export const optionGroup = (recordId: string, type: string | number) => `${recordId}-options-${type}`;

/** The photos of the sample, of the test report, or of what was done with a failed line. */
export type LinePhotos = 'sample' | 'inspection' | 'handle';

/** Without an enterprise type: what the groups of all roles begin with. */
export function lineGroup(kind: LinePhotos, recordId: string, rowId: string, lineId: string, role: number | '' = '') {
  return `${recordId}-${kind}-${rowId}${lineId}${role}`;
}
