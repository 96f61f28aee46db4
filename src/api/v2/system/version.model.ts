/** Which version of an answer a local table holds. */
export interface VersionRecord {
  /** The address below the REST base address. */
  id: string;
  /** The id of the local table. */
  key: string;
  version: string;
}
