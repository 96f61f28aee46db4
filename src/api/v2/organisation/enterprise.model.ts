/** The kind of an enterprise, and with it the role of its people. */
export const EnterpriseType = {
  Supervision: 1,
  Construction: 2,
  ThirdParty: 4,
  Developer: 8,
  ProjectOwner: 32768,
} as const;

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

export interface DictionaryEntry {
  key: string;
  value: string;
  extend1?: string;
  /** Names the entry of another type that this one belongs to: a station's line. */
  remark?: string;
}
