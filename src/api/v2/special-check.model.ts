/** The state of a plan of checks. */
export const PlanStatus = { Open: 1, Done: 2 } as const;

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
  /** 3 when the supervisor returned it. */
  shipState: number;
  property?: string;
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
  values?: string;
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
  dataType: number;
  result: number;
  lat?: string | number;
  lng?: string | number;
}
