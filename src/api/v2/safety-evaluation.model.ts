import type { CategoryScore } from './safety-scoring.model';

/** The standardization evaluation of a project in a month. */
export interface EvaluationTaskRecord {
  /** Missing until the server has it. */
  id?: string;
  taskName: string;
  /** The month, "YYYY-MM". */
  evaluationQuarter: string;
  superviseQuarterId: string;
  superviseQuarterName: string;
  engineeringId: string;
  engineeringName: string;
  /** 1 building works, 2 municipal works, empty when not known. */
  engineeringType: number | '';
  buildUnitName: string;
  mainUnitName: string;
  projectManagerName: string;
  superUnitName: string;
  supervisorName: string;
  /** 1 while it runs. */
  status: number;
  score?: number;
  enterpriseId: string;
  batchType: number;
  /** Of all members, joined by ",". */
  userId: string;
  userName: string;
  members: EvaluationMember[];
}

export interface EvaluationMember {
  /** None for a member whom the server doesn't know yet. */
  id: string | null;
  userId: string;
  userName: string;
  /** 2 leads the group. */
  type: number;
  isDeleted?: boolean;
}

/** The evaluations of one supervision body. */
export interface EvaluationStatistics {
  rowNo: number;
  superviseQuarterId: string;
  superviseQuarterName: string;
  num: number;
  minScore: number;
  maxScore: number;
  avgScore: number;
}

export interface EvaluationDetail {
  id: string;
  details: CategoryScore[];
}

export interface EvaluationProblem {
  id: string;
  targetId: string;
  targetName: string;
  libraryName: string;
  /** The subcategory: its category's id and five more characters. */
  lib_CategoryId: string;
  regionName: string;
  groupId: string;
}

export interface EvaluationScore {
  taskId: string;
  categoryName: string;
  subCategoryId: string;
  subCategoryName: string;
  libraryId: string;
  libraryName: string;
  targetId: string;
  targetName: string;
  shouldScore: number;
  realScore: number;
  creatorUserName: string;
  creationTime: string;
}
