/* Lists of ids and of names are single texts, joined by ",". */

interface Resumption {
  id: string;
  engineeringId: string;
  engineeringName: string;
  /** The stop-work orders that it lifts. */
  planDocumentId?: string | string[];
  unitType: number | string;
  unitTypeName: string;
}

/** The notice to resume work (复工通知书) as the first station writes it. */
export interface ResumptionOrder extends Resumption {
  state: number;
  enterpriseId: string;
  /** Of the stop-work order. */
  docCode: string;
  blameCompany: string;
  stopWorkDate?: string;
  stopWorkRange?: string;
  recoverWorkRange?: string;
  content?: string;
  /** The inspectors. */
  signUserIds?: string;
  signUserNames?: string;
  signDate?: string;
  copyCompanyIds?: string;
  copyCompanyNames?: string;
}

/** The same as every other station writes it. */
export interface ReviewNotice extends Resumption {
  status: number;
  constructionLicence?: string;
  stopWorkNumber: string;
  responsibilityUnit: string;
  responsibilityUnitId: string;
  /** 1 when all conditions are met. */
  allCondition?: string | number;
  /** The parts that may resume. */
  partCondition?: string;
  noticeContext?: string;
  returnReason?: string;
  supervisorPersonalId?: string;
  supervisorPersonalName?: string;
  supervisorDate?: string;
  /** Who approves it next; 0 for nobody. */
  nextUserId?: string | number;
  nextUserName?: string;
}

/** What a station keeps of a project beside its name. */
export interface SupervisedProject {
  workPermit?: string;
  code?: string;
  supervisionGroupName?: string;
  supervisionGroupId?: string;
}

export const StopOrderEntryType = { Reply: 1, Problem: 2 } as const;

/** A problem of a stop-work order, or the reply to the order. */
export interface StopOrderEntry {
  /** `StopOrderEntryType` */
  type: number;
  docCheckProblem?: string;
  groupID?: string;
  rectifyImageGroupId?: string;
}

/** Tells a project that its supervision is suspended, resumed or ended (告知书). */
export interface SupervisionNotice {
  id: string;
  /** 1 resumed, 2 suspension proposed, 4 suspended, 8 ended. */
  type: number;
  state: number;
  reason?: string;
  content?: string;
  projectAddress?: string;
  /** The last day for objections. */
  endDate?: string;
}

export interface ProjectCompany {
  companyType: number;
  contactName?: string;
  contactPhone?: string;
}

/** The plan on which an inspection opinion (监督检查意见书) was written. */
export interface OpinionPlan {
  id: string;
  name?: string;
  checkDate?: string;
}
