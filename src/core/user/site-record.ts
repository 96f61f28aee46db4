import type { Membership } from '../../api/v2/accounts/user.model';
import { Velmor } from '../velmor';
import type { SiteRecord } from './signed-in-user.model';

/** A user's place in an enterprise, as the choice of a site. */
export function siteRecord({ partyId, id, name, mName, role }: Membership): SiteRecord {
  return {
    name: Velmor.config.get('sitesName')?.[partyId],
    id: partyId,
    unitId: id,
    unitName: name,
    xm: mName,
    role,
  };
}
