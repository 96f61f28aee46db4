/** The kind of an enterprise, and with it the role of its people. */
export const EnterpriseType = {
  Supervision: 1,
  Construction: 2,
  ThirdParty: 4,
  Developer: 8,
  ProjectOwner: 32768,
} as const;

export const enterpriseTypeNames: Record<number, string> = {
  [EnterpriseType.Supervision]: '监理企业',
  [EnterpriseType.Construction]: '施工企业',
  [EnterpriseType.ThirdParty]: '第三方',
  [EnterpriseType.Developer]: '甲方',
  [EnterpriseType.ProjectOwner]: '建设单位',
};

/** A node of the enterprise tree; the length of its id tells a developer's level. */
export interface Enterprise {
  id: string;
  name: string;
  /** The short name, shown before `name`. */
  aliasName?: string;
  enterpriseName?: string;
  parentId?: string;
  /** In degrees, the longitude first: "114.05,22.54". */
  latitudeAndLongitude?: string;
  status?: number;
  extends?: unknown;
  children: Enterprise[];
}

export interface EnterpriseMember {
  id: string;
  name: string;
  accountNumber: string;
}

/** A unit that an enterprise works with, such as a supplier. */
export interface PartnerEnterprise {
  id: string;
  name: string;
  children?: PartnerEnterprise[];
}

export const DictionaryType = { Line: 128, LineSection: 256, Station: 512, Equipment: 2048 } as const;

export interface DictionaryEntry {
  key: string;
  value: string;
  extend1?: string;
  /** Names the entry of another type that this one belongs to: a station's line. */
  remark?: string;
}
