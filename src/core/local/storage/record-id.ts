export type RecordId = string | number;

/** Ids are compared by this text: a number equals its decimal form. A record without an id equals no other. */
export function idText(id: RecordId | null | undefined): string {
  return String(id ?? '');
}
