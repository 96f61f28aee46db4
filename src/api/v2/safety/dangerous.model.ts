/** How grave a dangerous sub-project is by its kind: Ⅰ, Ⅱ or Ⅲ. */
export const StaticLevel = { I: 1, II: 2, III: 4 } as const;

/** How grave it is by what goes on there now. */
export const DynamicLevel = { A: 1, B: 2, C: 4 } as const;

/** An elimination sets `NotUnderWay`; any further code means that it has ended. */
export const DangerousStatus = { UnderWay: 1, NotUnderWay: 2 } as const;

export const DangerousAction = { Report: 1, Update: 2, Eliminate: 4 } as const;

/** A dangerous sub-project (危大工程). The report fills the fields of the place, the download those of the plan. */
export interface DangerousProject {
  id: string;
  /** `DangerousStatus` */
  status: number;
  /** `StaticLevel` */
  staticLevel?: number;
  /** `DynamicLevel` */
  dynamicLevel?: number;
  dynamicLevelName?: string;
  record?: DangerousOperationRecord;

  name?: string;
  libCategoryId?: string;
  planStartDate?: string;
  planEndDate?: string;
  lastModificationTime?: string;
  nextPlan?: string;
  /** The week's information, one entry a library. */
  details?: DynamicInfoEntry[];
  records?: DangerousWorkRecord[];

  regionId?: string;
  regionName?: string;
  categoryId?: string;
  categoryName?: string;
  implementName?: string;
  implementDate1?: string;
  implementDate2?: string;
  department?: string;
  district?: string;
  supervisoryGroup?: string;
}

export interface DangerousOperationRecord {
  id: string;
  dangerousId: string;
  /** `DangerousAction` */
  action: number;
  gradeDetailRecord?: GradeEntry[];
  dynamicLevel?: number;
  implementName?: string;
  implementDate1?: string;
  implementDate2?: string;
  /** Set by the server; 4 closes the log. */
  status?: number;
  creationTime?: string;
  creationName?: string;
}

/** A grade behind the levels, or what was written beside it. */
export interface GradeEntry {
  id: string;
  dangerousId: string;
  recordId: string;
  libraryId: string;
  libraryName: string;
  targetId: string;
  targetName: string;
  /** 1 the grade of the library, 4 further information on one target. */
  tag: number;
  /** 1 static, 2 dynamic. */
  type: number;
  /** The code of the level. */
  options?: number;
  situation?: string;
}

export interface DynamicInfoEntry {
  dangerousId: string;
  libraryId: string;
  libraryName: string;
  targetId: string;
  targetName: string;
  value: string | number | null;
  type: number;
}

/** A day's work. */
export interface DangerousWorkRecord {
  /** Missing until it is uploaded. */
  id?: string;
  dangerousId: string;
  /** The photos. */
  groupId: string;
  /** The video. */
  groupId2: string;
  recordDate: string;
  result: number;
  type: number;
}

/** Who supervises a stage. */
export interface SupervisionInfo {
  department: string;
  district: string;
  supervisoryGroup: string;
}

/** What the equipment records of an engineering are kept for. */
export const EngEquipmentType = { BasicInfo: 2, DeliveryConfirmation: 3 } as const;

/** A kind of equipment of an engineering, or a party's consent to electronic delivery (电子送达确认书). */
export interface EngEquipment {
  id?: string;
  projectId: string;
  engineeringId: string;
  /** `EngEquipmentType` */
  type: number;
  /** The kind of equipment, or the type of the party. */
  bid: string | number;
  equipmentName?: string;
  equipmentCount?: string | number | null;
  required?: boolean;
  equipmentNo?: string;
  extend?: string;
  /** Of a consent: `ConfirmationStatus`. */
  status?: number;
  /** The engineering's, without "GC". */
  sourceId?: string;
  engineeringName?: string;
  unitTypeName?: string;
}

export const ConfirmationStatus = { Draft: 1, UnderReview: 2, Approved: 4, Returned: 8, Withdrawn: 16 } as const;
