import type { PartyChecks } from '../checks/acceptance-batch.model';
import type { CheckingParty } from '../checks/batch.model';

/** The checks of one library at one place. */
export interface QualityReportRow extends PartyChecks, Partial<Record<`${CheckingParty}ResultTotal`, number>> {
  id?: string;
  regionId: string;
  regionName: string;
  /** "0" for an item that the user made himself. */
  libraryId: string;
  libraryName?: string;
  superFirstResultStatusDescription?: string;
  superLastResultStatusDescription?: string;
}

export interface CheckSummaryRow {
  regionId: string;
  regionFullName: string;
  categoryName: string;
  libraryId: string;
  libraryName: string;
  totalNum: number;
  compeleteRate: number | string;
  checkUserName: string;
  checkTime: string;
}

export interface ExcellentPractice {
  enterpriseName: string;
  projectName: string;
  libraryName: string;
  totalNum: number;
  batchType: number;
}

export const CompareLevel = { Company: 1, Project: 2, Parties: 3 } as const;

/** One row of the comparison of companies and projects, which come in one flat list. Rates are 0 to 1. */
export interface MeasurementCompareRow {
  /** `CompareLevel` */
  level: number;
  enterpriseId?: string;
  enterpriseName?: string;
  projectId?: string;
  projectName?: string;
  total_PointNum?: number;
  passRate?: number;
  mainTotal_PointNum?: number;
  mainPassRate?: number;
  superTotal_PointNum?: number;
  superPassRate?: number;
  partyTotal_PointNum?: number;
  partyPassRate?: number;
}

export interface WeakTarget {
  targetName: string;
  batchType: number;
  /** 0 to 1, like `popPointRate`. */
  qualifiedRate: number;
  popPointRate: number;
}
