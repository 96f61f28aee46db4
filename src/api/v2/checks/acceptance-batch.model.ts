import type { CheckingParty, RatedParty, Responsibility } from './batch.model';

/** The first and the last check of every party. */
export interface PartyChecks
  extends
    Partial<Record<`${CheckingParty}${'First' | 'Last'}${'Date' | 'UserName'}`, string>>,
    /** "1" passed. */
    Partial<Record<`${CheckingParty}${'First' | 'Last'}Result`, string>>,
    /** 0 to 1. */
    Partial<Record<`${RatedParty}${'First' | 'Last'}ResultPercent`, number>> {}

/** A batch with the results of everyone who checked it. */
export interface AcceptanceBatch
  extends PartyChecks, Partial<Record<`${RatedParty}Control${'First' | 'Last'}Percent`, number>> {
  id: string;
  name: string;
  batchNo: number;
  batchType: number;
  regionId: string;
  regionName: string;
  libraryId: string;
  libraryName: string;
  teamName?: string;
  /** Only when asked for. */
  matters?: AcceptanceMatter[];
}

/** One role's check of the batch. */
export interface AcceptanceMatter {
  id: string;
  enterpriseType: number;
  roleType: number;
  checkedUser: string;
  librarys: AcceptanceLibrary[];
}

export interface AcceptanceLibrary extends Responsibility {
  targets: AcceptanceTarget[];
}

/** The result of a target at the role's first check and, named `to_…`, at its last one. */
export interface TargetResult {
  targetId: string;
  libraryId: string;
  result?: string | number;
  rate?: number;
  resultDescribe?: string;
  to_Result?: string | number;
  to_Rate?: number;
  to_ResultDescribe?: string;
}

/** Each `tag_…` field may also come without its underscore. */
export interface AcceptanceTarget extends TargetResult {
  batchId?: string;
  matterId?: string;
  regionId?: string;
  creatorUserName?: string;
  /** Its levels joined by ">". */
  tag_TargetName: string;
  /** "1" for a control item. */
  tag_Target: string;
  tag_Formula?: number;
  /** How some answers spell `tag_Formula`. */
  tagFormula?: number;
  tag_WarpOperate?: string | number;
  tag_WarpValue?: string;
  tag_Unit?: string;
  tag_MeasurementsNumber?: number;
  tag_Remark?: string;
  tag_CheckOkDescription?: string;
  tag_CheckNotOkDescription?: string;
  maxOffsetValue?: string | number;
  offset?: string | number;
  values: AcceptancePoint[];
}

export interface AcceptancePoint {
  result: number;
  values: string;
  groupId?: string;
  liabilityName?: string;
  relevantName?: string;
}

/** The target results of one batch. */
export interface MeasureReport {
  id: string;
  regionId: string;
  regionName: string;
  resultItems: MeasureReportItem[];
}

export interface MeasureReportItem extends TargetResult {
  roleType: number;
  matterId: string;
  targetName: string;
  tagFormula?: number;
}
