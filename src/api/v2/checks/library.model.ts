/** Types of libraries that no batches belong to; the others carry a `BatchType`. */
export const LibraryType = {
  /** Forms of hoisting-machinery matters and kinds of enforcement documents. */
  MatterForm: 2048,
  DangerousProject: 16777216,
  DangerousGrading: 33554432,
  Document: 134217728,
} as const;

/** The `state` of categories and libraries that are in use. */
export const IN_USE = 2;

/** What a library asks for at entry, a bit set. */
export const LibraryFlag = {
  /** Either bit: there are forms to fill, for the size of the batch or the data of a pile. */
  ExtendForms: 2 | 4,
  /** Entered in forms, not on the drawing. */
  Forms: 8,
} as const;

/** A target of this option is measured at points that are set in advance. */
export const PRESET_POINTS = 32;

/** Kinds of targets, as a number or as its text. */
export const TargetKind = { Control: 1, General: 2 } as const;

export interface LibraryCategory {
  /** The ids of its libraries are this id and five more characters. */
  id: string;
  name: string;
  aliasName?: string;
  parentId?: string;
  state?: number;
  children: LibraryCategory[];
  /** Only when asked for. */
  libraries?: LibraryRecord[];
  /** What the category is kept for: a kind of works, an enterprise, projects. */
  extend?: string;
  weights?: number;
}

export interface LibraryRecord {
  id: string;
  name: string;
  aliasName?: string;
  categoryId: string;
  state?: number;
  /** Empty unless asked for. */
  targets: LibraryTarget[];
  code?: string;
  /** The types of regions that it applies to; none for all. */
  scope?: number;
  /** The only region under which it is offered. */
  regionId?: string;
  flags?: number;
  options?: number;
  tags?: string;
  /** How its points are drawn: "polygon", "line", or as points. */
  extends?: string;
  groupId?: string;
  drawingTypesId?: string;
  /** The fields of its form as JSON text. */
  form?: string;
  /** The same for an acceptance of equipment: a list of `CustomField`. */
  customizeJSON?: string | null;
  type?: number;
  weights?: number;
  /** The photos that an inspection takes of it when it has no problem: 1 from camera or album, 4 from the camera. */
  photoStatus?: number;
  /** The professions that do its work, in one text. */
  professionId?: string;
}

export const CustomFieldType = { Text: 1, Date: 2, Choice: 4 } as const;

export interface CustomField {
  name: string;
  /** `CustomFieldType` */
  type: number;
  value?: string;
  option?: string[];
}

/** What a measured quantity is tested against. */
export interface ToleranceRecord {
  /** Two of them joined by "|" where two tolerances are given, as in `warpValue`. */
  warpOperate?: string | number | null;
  warpValue?: string | null;
  /** By how much the tolerance is widened before a point counts as burst (爆点倍率). */
  maxRate?: string | number | null;
  /** Percent of the points that must pass (要求合格率). */
  qualifiedRate?: number | null;
}

export interface LibraryTarget extends ToleranceRecord {
  id: string;
  name: string;
  aliasName?: string;
  libraryId?: string;
  /** `TargetKind` */
  target?: string | number;
  formula: number;
  measurementsNumber?: number;
  singleGroup?: number;
  /** Numbers of values to choose from, joined by "/". */
  singleGroup2?: string;
  /** 1 when one point holds the values of all secondaries. */
  childMerge?: number;
  childCount?: number;
  /** Only when asked for. */
  secondaries?: TargetSecondary[];
  flags?: number;
  options?: number;
  scope?: number;
  /** The kinds of regions that it applies to, or the choices of a form item as JSON text. */
  tags?: string;
  extend?: string;
  icon?: string;
  remark?: string;
  type?: number;
  weights?: number;
  /** What it must be like to pass (验收标准). */
  checkOkDescription?: string;
  /** The step of an approval that supplies this material. */
  judgingUnit?: string;
  professionId?: string;
}

export interface TargetSecondary extends ToleranceRecord {
  name: string;
  aliasName?: string;
  formula?: number;
  singleGroup?: string;
}
