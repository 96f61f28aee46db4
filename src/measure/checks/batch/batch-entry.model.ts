import type {
  BatchRecord,
  CoreBatchRecord,
  LibraryExtendField,
  LibraryValueRecord,
  MatterRecord,
  PersonalResponsibility,
  TargetValuePoint,
  TargetValueRecord,
} from '@app/api/v2/checks/batch.model';
import type { DrawingGeometry } from '@app/api/v2/files/drawing.model';
import type { Region } from '@app/api/v2/organisation/region.model';
import type { BatchSelection } from '../../select/batch-selection.model';

export interface BatchLists {
  /** Those of the package, with what the phone has saved, by their numbers. */
  batchs: CoreBatchRecord[];
  batchsStash: CoreBatchRecord[];
}

/** A batch that is open. Its records are copies of its own: the tables learn of a change when it is saved. */
export interface BatchEntry {
  core: CoreBatchRecord;
  batch: BatchRecord;
  matter: MatterRecord;
  library: LibraryValueRecord;
  /** One for each target of the selection, in their order. */
  targetValues: TargetValueRecord[];
  /** The fields under 基本信息. */
  forms: LibraryExtendField[];
  /** The work area's selection with this batch's records, for form rows and drawing pages. */
  selection: BatchSelection;
  /** The regions that its range may take. */
  batchRang: Region[];

  isNew: boolean;
  /** Unit, team and range are as the first party gave them. */
  isReview: boolean;
  /** Saving counts as a further check of the role. */
  addTimes: boolean;
  /** The targets that apply, as the phone has the check; missing when that is new. */
  savedTargets?: string[];
  /** Who answers for the check on the phone. */
  answering?: PersonalResponsibility & Pick<TargetValuePoint, 'timeLimit'>;
  /** The app had ended while the batch was open, and it goes on from there. */
  restored?: BatchDraft;
  /** Told by the panel, once it shows the batch. */
  choices?: () => PanelChoices;

  /** What the photo groups of its targets begin with, and the group of its own photos. */
  groupPre: string;
  groupId: string;
}

/** What a panel knows of its batch beyond the records. */
export interface PanelChoices {
  answering: Answering;
  /** The targets that apply, also those without a point. */
  ticked?: string[];
}

/** All that an open batch says. */
export interface BatchDraft extends PanelChoices {
  batch: BatchRecord;
  matter: MatterRecord;
  /** Those that drawings had before. */
  marks: DrawingGeometry[];
  /** The part of the site, where the panel lets the user change it. */
  region?: Region;
}

/** Who answers for a batch. The persons and the days to put a fault right go to its points only. */
export interface Answering extends PersonalResponsibility {
  timeLimit?: number;
}
