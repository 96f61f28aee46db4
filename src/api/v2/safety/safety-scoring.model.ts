import type { TargetValuePoint } from '../checks/batch.model';
import type { LibraryRecord, LibraryTarget } from '../checks/library.model';
import type { Region } from '../organisation/region.model';

/** The scores of a month's scoring task, by category. */
export interface ScoringDetail {
  details: CategoryScore[];
  result: number;
  subCategoryResult: ScoringSheet[];
}

export interface CategoryScore {
  categoryId: string;
  categoryName: string;
  /** Full marks; percent in an evaluation. */
  weights: number;
  /** None while the category is not checked. */
  score?: number | null;
}

/** A score sheet of a category. */
export interface ScoringSheet {
  categoryId: string;
  subCategoryId: string;
  subCategoryName: string;
}

/** Kinds of items on a score sheet. */
export const ScoringItemKind = { Guarantee: 1, General: 2, Other: 4 } as const;

export interface ScoringItem {
  /** `ScoringItemKind` */
  flags: number;
  lib_LibraryName: string;
  librarys: { tag_TargetName: string; flag: number }[];
  lib_Weights?: number | null;
  deductScore?: number | null;
  /** None while the item is not scored. */
  score?: number | null;
  members: ScoringMember[];
  problem: { matterId: string; groupId: string; targetName: string; regionFullName: string }[];
}

export interface ScoringMember {
  matterId: string;
  creatorUserName: string;
  creationTime: string;
  /** The points taken off. */
  avgDescribe: string | number;
  problemNum: number;
}

/** The `status` of a point that only says that its problem was ticked on the score sheet. */
export const TICKED_ONLY = 1;

/** A problem that was recorded in a scoring, with copies of its check item and problem item. */
export interface ScoringPoint extends TargetValuePoint {
  region?: Pick<Region, 'id' | 'name'>;
  _library?: Omit<LibraryRecord, 'targets'>[];
  _target?: LibraryTarget[];
}
