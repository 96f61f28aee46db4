/** How a store opens its table. */
export class LocalStoreSettings {
  /** The record field that identifies a record. */
  id = 'id';
  /** How long a table that nobody uses stays in memory, in milliseconds. */
  clearTimeout = 60_000;

  constructor(readonly table: string) {}
}
