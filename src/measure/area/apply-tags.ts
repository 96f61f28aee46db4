import type { PersonalResponsibility, Responsibility } from '@app/api/v2/checks/batch.model';
import type { BatchSelection, SelectionTags } from '../select/batch-selection.model';

export type UnitTag = 'contractor' | 'team' | 'subContractor';

/**
 * Writes who answers into the batch and into the check's first library, down to its points. A missing tag leaves what
 * is stored, unless it is among the `cleared` ones.
 */
export function applyTags(
  { batch, matter }: BatchSelection,
  { contractor, team, subContractor }: SelectionTags,
  cleared: UnitTag[] = [],
): void {
  const unit: Responsibility | false = (!!contractor || cleared.includes('contractor')) && {
    accountabilityUnitId: contractor?.id,
    accountabilityUnitName: contractor?.aliasName || contractor?.name,
  };
  const crew: Responsibility | false = (!!team || cleared.includes('team')) && {
    teamId: team?.id,
    teamName: team?.name,
  };
  const branch: PersonalResponsibility | false = (!!subContractor || cleared.includes('subContractor')) && {
    branchAccountabilityUnitId: subContractor?.id,
    branchAccountabilityUnitName: subContractor?.aliasName || subContractor?.name,
  };

  Object.assign(batch, unit, crew);
  const [library] = matter.libraries;
  if (!library) return;
  Object.assign(library, unit, crew);
  for (const target of library.targets) {
    Object.assign(target, unit);
    for (const point of target.values) Object.assign(point, unit, crew, branch);
  }
}
