import { BatchType } from '@app/api/v2/checks/batch.model';
import { PartyRoleType, type ProblemResult } from '@app/api/v2/checks/problem.model';
import { awaitsVerifier } from '@app/core/problems/problem-state';

const { Supervision, Construction, Subcontractor } = PartyRoleType;

/** The tenant whose supervisors put the faults of finished homes right themselves. */
const SUPERVISORS_RECTIFY = 'marrowgate';

export interface Actor {
  /** As `RoleTypeService` tells it, which knows subcontractors. */
  roleType: number;
  enterpriseId: string;
  /** The tenant's edition. */
  identity?: string;
}

/** Whether the user answers a problem as the one who puts it right; otherwise he verifies. */
export function isRectifier(problem: ProblemResult, { roleType, enterpriseId, identity }: Actor): boolean {
  if (roleType === Supervision) return problem.batchType === BatchType.SpecialCheck && identity === SUPERVISORS_RECTIFY;
  if (roleType !== Construction && roleType !== Subcontractor) return false;

  // A contractor verifies what others put right in his place.
  const isOwn = problem.roleType === Construction && !!problem.accountabilityUnitId?.includes(enterpriseId);
  const isAnsweredByOther =
    awaitsVerifier(problem) && !problem.rectifyRecords?.at(-1)?.enterpriseId?.includes(enterpriseId);
  return !(isOwn && (problem.branchAccountabilityUnitId || isAnsweredByOther));
}
