import type { RegionDrawing } from '../files/region-drawing.model';
import type { Region } from '../organisation/region.model';
import type { CategoryScore } from './safety-scoring.model';

/** The standardization evaluation of a project in a month. */
export interface EvaluationTaskRecord {
  /** Missing until the server has it. */
  id?: string;
  taskName: string;
  /** The month, "YYYY-MM". */
  evaluationQuarter: string;
  superviseQuarterId: string | number;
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
  superviseQuarterId: string | number;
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

/** A rating as the server has it. */
export interface EvaluationScore extends EvaluationResultRecord {
  creatorUserId?: string;
  creatorUserName: string;
  creationTime: string;
}

export const MemberType = { Ordinary: 1, Leader: 2 } as const;
export const EngineeringType = { Building: 1, Municipal: 2 } as const;

/** The id of the rating that says that a target fails the standard. */
export const FAILS_STANDARD = 8;

/** The category whose points come on top of the weighted ones, up to a limit. */
export const BONUS = { name: '推荐性项目', limit: 10 } as const;

/** A rating that a target can be given. */
export interface EvaluationOptionRecord {
  id: number;
  name: string;
  shouldScore: number;
  realScore: number;
}

/** The rating of one target. */
export interface EvaluationResultRecord {
  id: string;
  taskId: string;
  categoryId: string;
  categoryName: string;
  weights?: number;
  subCategoryId: string;
  subCategoryName: string;
  libraryId: string;
  libraryName: string;
  targetId: string;
  targetName: string;
  /** The chosen option. */
  specificId: number | string;
  specificName: string;
  shouldScore: number;
  realScore: number;
  /** Its place among the rated targets of its check item when it was made. */
  orderNo: number;
}

/** A problem of a target that fails the standard, as it is recorded and uploaded. */
export interface EvaluationProblemRecord {
  id: string;
  targetId: string;
  /** The target's subcategory. */
  categoryId: string;
  regionId: string;
  geomeryPointId: string;
  groupId: string;
  lat?: string | number;
  lng?: string | number;
  drawingId?: string;
  drawing?: RegionDrawing;
  /** Named by all its levels. */
  region?: Pick<Region, 'id' | 'name'>;
  regionType?: number;
  timeLimit?: number;
  /** The task. */
  bid?: string;
  roleType?: number;
  enterpriseId?: string;
  enterpriseName?: string;
  enterpriseType?: number;
  description?: string;
  unitId?: string;
  unitName?: string;
}
