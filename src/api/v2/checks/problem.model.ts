import type { PersonalResponsibility } from './batch.model';

/** What was done about a problem. */
export const RectifyAction = {
  Submit: 1,
  Reject: 2,
  Close: 4,
  Unable: 8,
  WrongUnit: 16,
  Divide: 32,
  ConfirmUnable: 64,
  ConfirmDone: 128,
  Raise: 1024,
  /** Takes back what is not uploaded yet; never sent. */
  Undo: -1,
} as const;

/** Where the server sees a problem. Queries join several into a bit set. */
export const RectifyStatus = {
  Open: 4,
  Working: 8,
  Submitted: 16,
  Unable: 32,
  /** The responsible unit is still to be set or confirmed. */
  Undivided: 64,
} as const;

/** Where the phone shows a problem. */
export const ProblemStatus = { All: 0, Open: 1, Submitted: 2, Closed: 3, Overdue: 4 } as const;

/** Who raised a problem. The codes above 8 are the developer's levels. */
export const PartyRoleType = {
  Supervision: 1,
  Construction: 2,
  ThirdParty: 4,
  Subcontractor: 5,
  Developer: 8,
} as const;

/** How grave a problem is that was marked online. */
export const MarkLevel = { Exemplary: 1, Common: 2, Serious: 4 } as const;

/** A failed result of a check, with what was done about it. */
export interface ProblemResult extends PersonalResponsibility {
  id: string;
  batchType: number;
  regionId: string;
  regionName: string;
  targetId: string;
  /** The same as `targetId` for a problem in free text, which `description` holds. */
  targetName: string;
  description?: string;
  libraryId?: string;
  libraryName?: string;
  lib_CategoryId?: string;
  lib_CategoryName?: string;
  /** `PointKind` */
  dataType: number;
  tag_Formula?: number;
  /** Joined by ",", possibly in parentheses. */
  values?: string;
  result: number;
  status?: number;
  rectifyStatus: number;
  roleType: number;
  /** 2 urgent. */
  problemLevel?: number;
  creationTime: string;
  rectificationTimeLimit?: string;
  timeLimit?: number;
  groupId: string;
  lat?: string | number;
  lng?: string | number;
  drawingId?: string;
  geomeryPointId?: string;
  groupIndex?: string | number;
  /** Its `ProblemStatus`, worked out on the phone. */
  compareValue?: number;
  /** The `RectifyAction` that is on the phone and waits for the upload. */
  pendingAction?: number;
  /** The group of the photos that the user has taken for his next step; found on the phone. */
  answerGroup?: string;
  /** Oldest first, from the moment it was raised; only when asked for. */
  rectifyRecords?: RectifyRecord[];
  /** Of a problem item that belongs to another problem: that one's id, and the item's name. */
  extend1?: string;
  problemItem?: string;
  /** Added by the pages: the target's name with its problem items; the values of all points at its place. */
  targetName1?: string;
  dv?: string;
}

/** One step of a problem's history. The phone names the `RectifyAction` `action`, the server `status`. */
export interface RectifyRecord {
  action?: number;
  status?: number;
  values: string;
  groupId?: string;
  /** How some answers name `groupId`. */
  GroupId?: string;
  /** The note, or JSON text whose own `remark` is the note. */
  remark: string;
  creationTime?: string;
  creatorUserId?: string;
  creatorUserName?: string;
  enterpriseId?: string;
  enterpriseName?: string;
}

/** Who answers for a problem from now on. */
export interface ResultAssignment extends PersonalResponsibility {
  /** The problem. */
  id: string;
  batchType: number;
  regionId: string;
  /** The id of who answered for it when the user acted, empty for nobody. It stays on the phone. */
  knownUnit?: string;
}

/** What is sent to take a step. */
export interface RectifySubmission extends Omit<ResultAssignment, 'knownUnit'> {
  targetId?: string;
  /** -100 when nothing was measured again, like `result`. */
  rate?: number;
  result?: number;
  records: RectifyRecord[];
}

/** The one step on a problem that waits on the phone for its upload. */
export interface LocalActionRecord extends RectifySubmission, Pick<ResultAssignment, 'knownUnit'> {
  /** How many steps of the problem the user knew when he took his own. It stays on the phone, as the name does. */
  knownSteps?: number;
  problemName?: string;
}

/** The server's log of a result: one entry for each action and value. */
export interface RectifyLogEntry {
  resultId: string;
  /** `RectifyAction` */
  status: number;
  creationTime: string;
  creatorUserName: string;
  enterpriseName: string;
  enterpriceType: number;
  /** The group of the photos, where `groupId` is missing. */
  drawingId?: string;
  groupId?: string;
  remark?: string;
  values?: string;
}

/** The `rate` and `result` of an action with which nothing was measured again. */
export const NOT_MEASURED = -100;
