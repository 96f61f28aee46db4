/** The counts of the problem reports, by the code that asks for the problems behind them. */
export const ProblemOffCountType = { All: 1, Closed: 2, Open: 3, Overdue: 4, Submitted: 5 } as const;

interface UnitProblems {
  accountabilityUnitId: string;
  accountabilityUnitName: string;
  contractCode: string;
  batchType: number;
  totalnum: number;
}

/** How far a unit's problems are closed. */
export interface ProblemOffRow extends UnitProblems {
  rectifynum: number;
  overTimenum: number;
  verifynum: number;
  closenum: number;
  closerate: number;
}

/** The problems of a unit in a project. */
export interface ProblemStatisticsRow extends UnitProblems {
  enterpriseId: string;
  enterpriseName: string;
  projectId: string;
  projectName: string;
  soureProblem?: string | number;
  rectifyNum: number;
  overTimeNum: number;
  verifyNum: number;
  closeNum: number;
}

/** A problem behind the counts. */
export interface ProblemOffDetail {
  batchId: string;
  matterId?: string;
  regionId: string;
  regionName: string;
  libraryId: string;
  /** Missing for a problem that is in no library. */
  categoryLibraryName?: string;
  targetId?: string;
  targetName: string;
  geomeryPointId?: string;
  creatorUnitName?: string;
  /** The same, as the statistics spell it. */
  creatorunitname?: string;
  creatorUserName: string;
  creationTime: string;
  rectificationUnitName?: string;
  rectificationUserName?: string;
  rectificationDate?: string;
  closeUnitName?: string;
  closeUserName?: string;
  closeDate?: string;
  /** 1 open, 2 closed, 4 can't be put right, else done. */
  status: number;
  /** `RectifyStatus` */
  rectifyStatus: number;
}
