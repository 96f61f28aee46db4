/** The event "measure:check:batch": a page asks for the spot check of a batch. */
export interface MeasureCheckBatchEvent {
  batchId: string;
  batchType: number;
  regionId: string;
  libraryId: string;
  /** The region's name for the user. */
  fullName?: string;
  /** The checked region's own id, where `regionId` names the works that it is a part of. */
  real?: string;
}
