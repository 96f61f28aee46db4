export const SupplyType = { Developer: 1, Contractor: 2, ContractorByDeveloper: 4 } as const;

/** The result of an accepted line, a power of two: downloads ask for several at once. */
export const MaterialResult = {
  Pass: 1,
  Fail: 2,
  /** To be tested, the photo of the sample is missing. */
  TestPending: 4,
  SentBack: 8,
  Exchanged: 16,
  Testing: 32,
  Concession: 64,
  /** The test report is there, the result is to be chosen again. */
  Reported: 256,
} as const;

/** What the last check of a line found. */
export const LineState = { Passed: 1, Failed: 2, Tested: 4 } as const;

export const CheckType = { First: 1, AfterTest: 2 } as const;

export interface MaterialCategory {
  /** The first 10 characters of its materials' ids. */
  id: string;
  name: string;
  children: MaterialSubcategory[];
}

export interface MaterialSubcategory {
  id: string;
  name: string;
  material: Material[];
}

export interface Material {
  id: string;
  name: string;
  /** The subcategory; a material that was typed in may have none. */
  categoryId?: string;
  /** Joined by ",". */
  unit: string;
  /** Joined by ",". */
  brand?: string;
  /** Groups "name:model,model" joined by "|"; a group may be a name alone. */
  model?: string;
  /** The sampling standard. */
  remark?: string;
  acceptanceRequire?: string;
}

/** The brands that a region's contract allows for a material. */
export interface ContractBrand {
  materialId: string;
  /** Joined by ",". */
  agreementBrand: string;
}

/** A sealed sample of a contract. */
export interface ContractModel {
  name: string;
  brandName: string;
  /** The name of the model. */
  extend1: string;
  parameter?: string;
}

export interface DeliveryNoteLine {
  invoiceId: string;
  deliveryNumber: string;
  unitId: string;
  unitName: string;
  materialId: string;
  materialName: string;
  brandName: string;
  modelName: string;
  unit: string;
  sourceId: string;
  number: number;
}

/** One delivery to a region, recorded and accepted. */
export interface MaterialAcceptanceRecord {
  id: string;
  enterpriseId: string;
  /** `SupplyType` */
  supplyType: number;
  regionId: string;
  regionName: string;
  approachDate: string;
  /** When it was recorded, as "YYYYMMDDHHmm". */
  batchNumber: string;
  /** The delivery note that it was made from. */
  sourceId?: string;
  /** The number of that note. */
  extend1?: string;
  unitId?: string | null;
  unitName?: string | null;
  mainId?: string;
  mainName?: string;
  mainDate?: string;
  superId?: string | null;
  superName?: string | null;
  superDate?: string;
  partyId?: string | null;
  partyName?: string | null;
  partyDate?: string;
  remark?: string;
  materialAcceptance: MaterialAcceptanceRow[];
}

/** One material of one brand. Its status and state sum up its lines; neither is set while they differ. */
export interface MaterialAcceptanceRow {
  id: string;
  batchId: string;
  enterpriseId: string;
  materialId: string;
  materialName: string;
  brandName: string;
  unit: string;
  /** Where it is used, joined by ",". */
  userBuilding?: string;
  /** The brands of the contract, joined by ",". */
  contractClaim?: string;
  status?: number | '';
  state?: number | '';
  approachDetails: ApproachDetail[];
}

/** What every role found; the setting "materialConfig" tells which fields a role writes. */
export interface RoleResults {
  status?: number;
  superStatus?: number;
  partyStatus?: number;
  remark?: string;
  superRemark?: string;
  partyRemark?: string;
}

/** One model of a material. */
export interface ApproachDetail extends RoleResults {
  id: string;
  enterpriseId: string;
  /** The row that it belongs to. */
  acceptanceId: string;
  materialId: string;
  modelName: string;
  /** The line of the delivery note. */
  sourceId?: string;
  number?: string | number;
  /** The quantity on the delivery note. */
  actualNum?: number;
  /** `CheckType` */
  checkType?: number;
  /** `LineState` */
  state?: number;
  /** How much was sent back, exchanged or accepted by concession. */
  receiveNumber?: string;
  reportNumber?: string;
  /** The acceptor's result when the line was downloaded, where that left something to do. */
  isHandleStatus?: number;
}

/** A line of a batch as its page shows it. */
export interface MaterialBatchDetail extends RoleResults {
  id: string;
  detailsId: string;
  rowNumber: number;
  /** May be a path, joined by ">". */
  materialName: string;
  brandName: string;
  modelName: string;
  number?: string | number;
  /** `CheckType` */
  checkType?: number;
  receiveNumber?: string;
  reportNumber?: string;
}

/** How far the review of a batch is, a power of two: lists ask for several at once. */
export const ApprovalAction = { Submitted: 2, InReview: 4, Rejected: 8, Passed: 16 } as const;

export interface MaterialApprovalRecord {
  /** The batch. */
  id: string;
  regionName: string;
  creationTime: string;
  creatorUserName: string;
  text: string;
  /** `ApprovalAction` */
  status: number;
}

export const BatchCompletion = { Open: 1, Done: 2 } as const;

/** A batch as the report counts it. */
export interface MaterialReportRow extends Pick<
  MaterialAcceptanceRecord,
  'id' | 'batchNumber' | 'regionName' | 'mainName' | 'superName' | 'superDate' | 'partyName' | 'partyDate'
> {
  creatorUserName: string;
  /** Its lines: all, the passed ones, the failed ones, and those that are being tested. */
  total: number;
  hg: number;
  bhg: number;
  sjz: number;
  /** `BatchCompletion` */
  status?: number;
}
