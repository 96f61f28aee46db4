import type { AcceptanceTarget } from '@app/api/v2/checks/acceptance-batch.model';
import { EnterpriseType } from '@app/api/v2/organisation/enterprise.model';
import { UPPER_LEVELS } from './photo-groups';
import type { MatterMap } from './target-rows';

/**
 * What the contractor, the supervisor and the owner found of a target at their last checks; of the supervisor's checks
 * another can be named. Where the owner's project has no record, his upper levels answer.
 */
export function partyRecords(matterMap: MatterMap, targetId: string, supervisorCheck = -1) {
  const recordOf = (role: number, check = -1): AcceptanceTarget | undefined => matterMap[role]?.at(check)?.[targetId];
  return [
    recordOf(EnterpriseType.Construction),
    recordOf(EnterpriseType.Supervision, supervisorCheck),
    recordOf(EnterpriseType.Developer) ?? recordOf(UPPER_LEVELS),
  ];
}

export const PARTY_NAMES = ['施工单位', '监理单位', '建设单位'];
