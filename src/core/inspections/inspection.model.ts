import type { BatchRecord, MatterRecord, TargetValuePoint } from '@app/api/v2/checks/batch.model';
import type { LibraryRecord, LibraryTarget } from '@app/api/v2/checks/library.model';
import type { Region } from '@app/api/v2/organisation/region.model';

/** The check of an inspection, with copies of what its problems name. */
export interface InspectionMatter extends MatterRecord {
  /** The group of the inspection's own photos. */
  groupId?: string;
  region?: Region[];
  level?: number;
  _library?: LibraryRecord[];
  _target?: LibraryTarget[];
}

/** The records that all pages of an inspection share and change in place. */
export interface InspectionData {
  bathch: BatchRecord;
  matter: InspectionMatter;
}

/** A recorded problem, as the list of a library's problems has it. */
export interface CheckedPointRow {
  region: Region;
  target: LibraryTarget;
  library: LibraryRecord;
  value: TargetValuePoint;
  geomeryPointId: string;
}
