/** The state of a plan of checks. */
export const PlanStatus = { Open: 1, Done: 2 } as const;

/** The `shipState` of a task that the supervisor has returned. */
export const RETURNED = 3;

/** The result of a special check that did not concern the project; the others are `InspectionResult`s. */
export const NOT_INVOLVED = 8;

/** How a target of a special check is answered. Without `flags` it passes or has a problem. */
export const SpecialCheckTargetFlags = {
  PassProblem: 1,
  YesNo: 2,
  Text: 4,
  Number: 8,
  Date: 16,
  SingleChoice: 32,
  MultipleChoice: 64,
} as const;

/** A special check with its tasks, one for each project. */
export interface SpecialCheckGroup {
  id: string;
  name: string;
  status: number;
  data: SpecialCheckTask[];
}

export interface SpecialCheckTask {
  id: string;
  /** The region that is checked. */
  projectId: string;
  projectName: string;
  taskName: string;
  startTime: string;
  restDay: number;
  shipState: number;
  /** Why it was returned. */
  remark?: string;
  property?: string;
}

/** An uploaded special check. */
export interface SpecialCheckRecord {
  /** Of its batch. */
  id: string;
  matterId: string;
  regionId: string;
  region: string;
  name: string;
  checkedUnit?: string;
  checkedUser?: string;
  checkedDate?: string;
  /** The gravest `InspectionResult` of its items, or `NOT_INVOLVED`. */
  targetResultMax: number;
  /** 1 passed, 2 failed. */
  passStatus: number;
  /** `ClosingState` */
  resultStatus?: number;
}

export interface SpecialCheckDetail {
  checkResults: SpecialCheckResult[];
}

export interface SpecialCheckResult {
  batchId: string;
  libraryId: string;
  libraryName: string;
  targetId: string;
  targetName: string;
  /** `InspectionResult` */
  result: number;
  values?: unknown[] | string;
  /** `ClosingState` */
  status?: number;
  groupId: string;
}

/** A plan of checks: a month's scoring of a project, or a special inspection. */
export interface SpecialTaskGroup {
  id: string;
  taskName: string;
  regionId: string;
  regionName: string;
  batchType: number;
  /** `PlanStatus` */
  status: number;
  /** The month, "YYYY-MM". */
  missionTime?: string;
  superUnitId?: string;
  superUnitName?: string;
  mainUnitId?: string;
  mainUnitName?: string;
  floorArea?: number;
  sructureType?: string;
  level?: string | number;
  creatorUserId?: string | number;
}

export interface SpecialExaminationReport {
  specialExaminationInfo: { regionId: string };
  inspectionStatistics: SpecialExaminationStatistics[];
}

export interface SpecialExaminationStatistics {
  categoryId: string;
  categoryName: string;
  totalNum: number;
  passNum: number;
  targetValues: SpecialExaminationPoint[];
}

export interface SpecialExaminationPoint {
  id: string;
  batchId: string;
  batchType: number;
  bid: string;
  regionId: string;
  /** "0" when it belongs to no library. */
  libraryId: string;
  targetId: string;
  geomeryPointId: string;
  regionName?: string;
  targetName?: string;
  description?: string;
  dataType: number;
  result: number;
  lat?: string | number;
  lng?: string | number;
}
