import type { PermissionTree } from '../../api/v2/accounts/permission.model';
import type { Membership, UserProfile } from '../../api/v2/accounts/user.model';

/** The profile as the server sent it, with the enterprise the user works in now and his permissions there. */
export interface SignedInUser extends UserProfile {
  enterprises: Membership[];
  enterprise: Membership;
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
