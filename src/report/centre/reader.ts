import { worksOn } from '@app/core/user/audience';
import type { SignedInUser } from '@app/core/user/signed-in-user.model';
import { Velmor } from '@app/core/velmor';
import { settings } from '@app/settings';

const PROJECT_ID_LENGTH = 15;

/** What the entries of a user depend on. */
export interface Reader {
  roleType: number;
  /** The current site. */
  enterpriseId: string;
  /** He belongs to the district or to one of the projects that a deployment treats apart. */
  isExcp: boolean;
  /** He works on the project whose hazard sources are patrolled. */
  isShowDangerSource: boolean;
}

export function readerOf(user: SignedInUser | undefined, roleType: number): Reader {
  const { enterpriseId, config } = Velmor;
  if (!user) return { roleType: 0, enterpriseId, isExcp: false, isShowDangerSource: false };

  const { partyId, regions } = user.enterprise;
  const projectIds = [config.get('tenant:excp:projectIds')].flat();
  const patrolled = String(config.get('tenant:dangersource:regionPrefix') || settings.hazardPatrol.project);
  return {
    roleType,
    enterpriseId,
    isExcp:
      (!!partyId && partyId === config.get('tenant:excp:partyId')) ||
      !!regions?.some(({ id }) => projectIds.includes(id.slice(0, PROJECT_ID_LENGTH))),
    isShowDangerSource: worksOn(user, [patrolled]),
  };
}
