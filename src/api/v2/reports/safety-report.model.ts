import type { ToleranceRecord } from '../checks/library.model';
import type { MachineFiling } from '../safety/hoisting.model';

/** What an inspection found, in all or at one item. */
export const InspectionResult = { NotApplicable: 1, NoProblem: 2, Problem: 4 } as const;

/** Whether the problems of an inspection are closed; as a filter both together. */
export const ClosingState = { Open: 1, Closed: 2 } as const;

export interface ThreeLevelInspection {
  region: string;
  regionName?: string;
  checkedDate: string;
  /** When it began, as it is shown, and when it ended. */
  checkedTime?: string;
  endTime?: string;
  /** What the groups of its photos begin with. */
  groupId?: string;
  attachs?: { url: string }[];
  /** 1 in the morning. */
  timeType: number;
  teamName: string;
  checkedUsers: string;
  /** `InspectionResult` */
  passStatus: number;
  /** `ClosingState` */
  options: number;
  creationTime: string;
  matterLibrary?: InspectedCategory[];
}

export interface InspectedCategory {
  id: string;
  batchId?: string;
  lib_CategoryId: string;
  lib_CategoryName?: string;
  lib_LibraryName?: string;
  /** `ClosingState` of its problems. */
  enterpriseType?: number;
  /** The group of its photos, and the id of its problem. */
  groupId?: string;
  targetValueId?: string;
  /** `InspectionResult` */
  passStatus: number;
}

/** What a dust-control check found, in all or at one item. */
export const SixPercentResult = { Pass: 1, Fail: 2 } as const;

export interface SixPercentInspection {
  regionName: string;
  checkedTime: string;
  checkUserName: string;
  /** `SixPercentResult` */
  passStatus: number;
  /** `ClosingState` */
  options: number;
  result: SixPercentItem[];
}

export interface SixPercentItem {
  lib_LibraryName: string;
  passStatus: number;
  options: number;
  targetValueId: string;
  groupId: string;
}

export interface RoutineExamination {
  batchId: string;
  matterId: string;
  regionId: string;
  libraryId: string;
  targetId: string;
  tagFormula?: number;
  regionName: string;
  targetName: string;
  creatorUserName: string;
  creationTime: string;
}

/** How far the safety acceptance of a region is; a region without a record is not accepted yet. */
export const AcceptanceStatus = { Overdue: -1, Open: -2, Submitted: -4, Accepted: -8 } as const;

export interface SafetyAcceptanceRecord {
  regionid: string;
  categoryId: string;
  /** `AcceptanceStatus` */
  rectifyStatus: number;
}

export interface EquipmentAcceptance {
  matterId: string;
  projectName: string;
  regionName: string;
  libraryId: string;
  libraryName: string;
  total: number;
  /** 1 passed. */
  result: number;
  checkedUser: string;
  checkedDate: string;
  details: EquipmentTarget[];
}

export interface EquipmentAcceptanceDetail extends MachineFiling {
  name: string;
  regionName?: string;
  accountabilityUnitName?: string;
  teamName?: string;
  checkedUser?: string;
  checkedDate?: string;
  /** The library's own form as it was filled in, as JSON text. */
  remark?: string | null;
  details: EquipmentTarget[];
  values: { targetId: string; formula: number; values: string }[];
}

export interface EquipmentTarget extends ToleranceRecord {
  id: string;
  targetId: string;
  /** Its levels joined by ">". */
  name: string;
  remark?: string;
  /** 1 passed, none while it is not checked. */
  result?: number | null;
}

export interface SafetyMeasurement {
  batchId: string;
  matterId: string;
  regionId: string;
  regionName: string;
  accountabilityUnitName?: string;
  roleType?: number;
  creatorUserName?: string;
  creationTime?: string;
  /** 0 to 1. */
  rate?: number;
}

export interface SafetyMeasurementTarget {
  libraryId: string;
  libraryName: string;
  targetId: string;
  targetName: string;
  tagFormula: number;
  /** Its points, and the share of them that passed. */
  totalNum?: number;
  rate?: number;
}

/** The result of a target at a point, as the reports show it on the drawing. */
export interface ReportTargetValue {
  id: string;
  targetId: string;
  /** Missing for a result without a place. */
  geomeryPointId?: string;
  /** `PointKind` */
  dataType: number;
  /** `PointResult`; 8 repaired. */
  result: number;
  /** Other than 1: a passing point that was a problem. */
  status?: number;
  rectifyStatus?: number;
  roleType: number;
  formula: number;
  /** Joined by ",". */
  values?: string;
  limitValue?: string | number;
  groupIndex?: string | number;
  lat?: string | number;
  lng?: string | number;
  drawingId?: string;
  icon?: string;
  tag_AliasName?: string;
  targetName?: string;
  /** "1" for a target of records. */
  tagTarget?: string;
  creatorUserName: string;
  creationTime: string;
}
