/** The business that a batch, a library or a report belongs to. Filters join several into a bit set. */
export const BatchType = {
  Measurement: 1,
  SafetyMeasurement: 2,
  RoutineAssessment: 4,
  SpecialAssessment: 8,
  PicketCheck: 16,
  SixPercentCheck: 32,
  /** Seepage prevention in the quality reports, patrols (安全巡查) among the inspections. */
  Patrol: 64,
  /** The older procedure acceptance; piles and progress charts still use it. */
  ProcedureCheck: 128,
  DailyInspection: 256,
  SafetyInspection: 512,
  QuarterlyMeasurement: 1024,
  MonthlyMeasurement: 2048,
  QuarterlySafety: 4096,
  MonthlySafety: 8192,
  ProcedureAcceptance: 16384,
  Snapshot: 32768,
  HazardInspection: 65536,
  HazardSource: 131072,
  /** Also the inspection of finished homes (移动验房). */
  SpecialCheck: 262144,
  SafetyAcceptance: 524288,
  DailySafetyCheck: 1048576,
  WeeklySafetyCheck: 2097152,
  ContractorMonthlyCheck: 4194304,
  DeveloperMonthlyCheck: 8388608,
  SafetyEvaluation: 67108864,
  SpecialInspectionPlan: 536870912,
  SafetyScoring: 1073741824,
} as const;

export const PointResult = { Pass: 1, Fail: 2, Burst: 4 } as const;

/** What a point holds: measured values, or a record with photos. */
export const PointKind = { Values: 1, Record: 2 } as const;

/** The unit and team that answer for what was checked. */
export interface Responsibility {
  accountabilityUnitId?: string;
  accountabilityUnitName?: string;
  teamId?: string;
  teamName?: string;
}

/** The persons behind a problem as well: who answers for it and, joined by ",", who is told. */
export interface PersonalResponsibility extends Responsibility {
  branchAccountabilityUnitId?: string;
  branchAccountabilityUnitName?: string;
  liabilityId?: string;
  liabilityName?: string;
  relevantId?: string;
  relevantName?: string;
}

export interface BatchRegionShip {
  batchId: string;
  regionId: string;
  finishRate: number;
  defaultLibraryId?: string;
}

/** A batch as it is recorded on the phone and uploaded. */
export interface BatchRecord extends Responsibility {
  id: string;
  enterpriseId: string;
  batchType: number;
  name: string;
  regionId: string;
  /** "1" passed, "0" failed; some businesses keep other marks here. */
  tags?: string;
  batchRegionShipsDto?: BatchRegionShip[];
  libraryId?: string;
  libraryName?: string;
  batchNo?: number;
  /** How often this role has checked the batch. */
  times?: number;
  /** The task, plan or device that the batch belongs to. */
  bid?: string;
  /** The part of a floor, the bit set of a building's faces, or the half-day of a picket check. */
  opinion?: string | number;
  /** 1 keeps the data from the supervision station. */
  isownerType?: number;
}

export interface AttendUser {
  matterId: string;
  userId: string;
  userName: string;
  enterpriseType?: number | null;
}

/** One role's check of a batch. */
export interface MatterRecord {
  id: string;
  batchId: string;
  batchType: number;
  regionId: string;
  roleType: number;
  libraries: LibraryValueRecord[];
  /** How some server answers name `libraries`. */
  librarys?: LibraryValueRecord[];
  attendUsers?: AttendUser[];
  /** Missing while a picket check runs. */
  checkedDate?: string;
  checkedUnit?: string;
  checkedUser?: string;
  enterpriseType?: number;
  bid?: string;
  batchTimes?: number;
  description?: string;
  remark?: string | null;
  tags?: string;
  flags?: number;
  options?: string | number;
  libraryId?: string;
  libraryName?: string;
  /** False once "测量完成" has been taken back. */
  _better?: boolean;
}

export interface LibraryValueRecord extends Responsibility {
  matterId: string;
  batchId: string;
  regionId: string;
  libraryId: string;
  targets: TargetValueRecord[];
  libraryExtends?: LibraryExtendForm[];
  bid?: string;
  regionName?: string;
  regionType?: number;
  partnerId?: string | null;
  result?: string;
  passStatus?: number;
  passDescribe?: string;
  avgRate?: number;
  avgDescribe?: string;
  minRate?: number;
  minDescribe?: string;
  /** The photos of an item at which an inspection found no problem. */
  groupId?: string;
  /** The category, under both of the names that the server reads. */
  libCategoryId?: string;
  lib_CategoryId?: string;
}

/** `id` is that of its marker. */
export interface DescribedMark {
  id: string;
  text: string;
}

export interface TargetValueRecord extends Responsibility {
  matterId: string;
  batchId: string;
  regionId: string;
  libraryId: string;
  targetId: string;
  /** 0 not judged, 1 passed, 4 failed. */
  result: number;
  /** The share of passing points, 0 to 1. */
  rate: number;
  resultDescribe: string;
  values: TargetValuePoint[];
  regionName?: string;
  problemLevel?: number | null;
  /** Marked with "测量完成". */
  _well?: boolean;
  /** What is being said of a mark on the drawing. It is never saved. */
  described?: DescribedMark;
}

export interface TargetValuePoint extends PersonalResponsibility {
  id: string;
  matterId: string;
  batchId: string;
  regionId: string;
  libraryId: string;
  targetId: string;
  /** The marker on the drawing that holds the point. */
  geomeryPointId: string;
  /** `PointKind` */
  dataType: number;
  values: string[];
  /** `PointResult` */
  result: number;
  /** The group of its photos. */
  groupId: string;
  groupIndex: number;
  recordType: number;
  lat?: string | number;
  lng?: string | number;
  drawingId?: string;
  description?: string;
  /** Also names a problem that is in no library of the server. */
  targetName?: string;
  /** What was last compared with the tolerance. */
  compareValue?: number;
  /** The design value (设计值). */
  limitValue?: string | number | null;
  /** Days until it must be put right. */
  timeLimit?: string | number | null;
  status?: number;
  problemLevel?: number | null;
}

/** The form of a place or point: the size of a batch, the data of a pile. */
export interface LibraryExtendForm {
  regionId?: string;
  matterId?: string;
  geomeryPointId?: string;
  name?: string;
  /** The type of the pile. */
  aliasName?: string;
  type?: number;
  /** Percent. */
  finishedRate?: number;
  /** "1" when it came from the server; it can't be changed then. */
  online?: string;
  fields: LibraryExtendField[];
}

export interface LibraryExtendField {
  name: string;
  /** "text" and "number" are typed. */
  type: string;
  value?: string | number | null;
  values?: { value: string }[];
  /** Computes the field from others, named as "{name}". */
  formula?: string;
  /** The field of the form that it mirrors. */
  bind?: string;
  /** The kinds of form that show it, a bit set. */
  btype?: number;
  /** The types of pile that it applies to; none for all. */
  extend?: string[];
}

/** The parties that check batches. Fields named after them may miss the "A" of the developer's. */
export type CheckingParty = 'main' | 'super' | 'project' | 'third' | 'partyA';
export type RatedParty = 'main' | 'super' | 'project' | 'third' | 'party';

/** A batch of a region as the server sums it up, with the last check of every party. */
export interface CoreBatchRecord
  extends
    Responsibility,
    /** "1" passed, "4" failed; none while the party has not checked. */
    Partial<Record<`${CheckingParty | 'branch'}Result`, string | number>>,
    /** 0 to 1. */
    Partial<Record<`${RatedParty | 'branch'}ResultPercent`, number>>,
    Partial<Record<`${CheckingParty | 'branch'}Date`, string>>,
    Partial<Record<`${CheckingParty | 'branch'}Times`, number>> {
  id: string;
  regionId: string;
  libraryId: string;
  batchNo: number;
  name?: string;
  /** "0" when the contractor has not confirmed a check of his own. */
  tags?: string;
  /** Ids of the checked targets. */
  targets?: string[];
  /** Its range. */
  regions?: BatchRegionShip[];
  opinion?: BatchRecord['opinion'];
  /** "local" for a batch made on the phone. */
  s?: string;
  /** The server's batch, without the phone's changes. */
  bak?: CoreBatchRecord;
  /** The same, as it was when the phone began to change it: a download renews `bak`. */
  begun?: CoreBatchRecord;
  /** An acceptance of equipment was saved under it. */
  checked?: boolean;
  title?: string;
}

/** A point as the server holds it. */
export interface MeasuredPoint extends TargetValuePoint {
  regionFullName?: string;
}

/** One of the batches of a place and library, in the order of their numbers. */
export interface BatchTab {
  batchid: string;
  name: string;
  batchNo?: number;
}

/** A target that the user's role has accepted at that place. */
export interface CheckedTarget {
  regionId: string;
  targetId: string;
}

/** A place that an inspection covers. */
export interface MatterRegion {
  id: string;
  matterId: string;
  regionId: string;
  regionName: string;
}
