/** A unit in which the user works. */
export interface EnterpriseEntry {
  /** The enterprise code of the site. */
  partyId: string;
  /** The unit's own id; a developer's unit tells its level by the length: 5 a group, 7 a region. */
  id: string;
  name: string;
  aliasName?: string;
  /** The project's name. */
  mName?: string;
  /** The user's member id. */
  mid?: string;
  /** 1 supervision, 2 construction, 4 third party, 8 developer. */
  type: number;
  /** For a developer, 4 is the project level. */
  role?: number;
  teamId?: string;
  regions?: any[];
}

/** Nested by the steps of a permission's path; a leaf is a plain value or a record with a `value`. */
export interface PermissionTree {
  [step: string]: unknown;
}

/** The signed-in user as the server sends him, with the enterprise he works in now and his permissions there. */
export interface UserProfile {
  id: string | number;
  userName: string;
  name?: string;
  displayName?: string;
  mobile?: string;
  projects?: any;
  enterprises: EnterpriseEntry[];
  enterprise: EnterpriseEntry;
  permission?: PermissionTree;
}

/** The site chosen last, as the settings table keeps it. */
export interface SiteRecord {
  name?: string;
  /** The enterprise code. */
  id: string;
  unitId: string;
  unitName: string;
  role?: number;
  /** The project's name. */
  xm?: string;
}
