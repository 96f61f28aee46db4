import type { Membership } from '../../api/v2/accounts/user.model';
import { EnterpriseType } from '../../api/v2/organisation/enterprise.model';

/**
 * 1 supervision, 2 construction, 4 third party; a developer's level is 128 group, 64 region, 32 company or 16 project.
 */
export function roleTypeOf({ type, id, role }: Membership): number {
  if (type !== EnterpriseType.Developer) return type;
  const { length } = String(id);
  if (length === 5) return 128;
  if (length === 7) return 64;
  return role === 4 ? 16 : 32;
}
