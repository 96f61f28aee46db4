import type { LibraryTarget } from '@app/api/v2/checks/library.model';
import { STAGE_WORKS, type Region } from '@app/api/v2/organisation/region.model';
import { Velmor } from '../../velmor';
import { BaseSelectCtrl } from './base-select-ctrl';
import type { CheckedTargets } from './checked-targets';
import { fitsScope, fitsTags } from './library-fit';
import { chosenOfType, selectedOf, type SelectionPath, type TaggedName } from './selection-path';

/** How many targets of a formula may be chosen before no other can be; formulas that are missing allow one. */
const choicesByFormula: Record<number, number> = { 1: 100, 2: 1, 4: 1, 8: 2, 16: 1, 32: 1, 4096: 2 };

/** Offers the targets of a library, of which several can be measured together when they share a formula. */
export class LibraryTargetCtrl extends BaseSelectCtrl {
  constructor(private readonly checked: CheckedTargets) {
    super();
  }

  getBuilding(path?: SelectionPath<Region>): Region | undefined {
    return chosenOfType(path, STAGE_WORKS);
  }

  override isVisible(target: LibraryTarget, regionPath?: SelectionPath<Region>, bid?: string): boolean {
    const building = this.getBuilding(regionPath);
    if (!building) return true;
    const decide = Velmor.config.get('library:select:filterTarget');
    const decision = typeof decide === 'function' ? decide(target, building, bid) : undefined;
    if (typeof decision === 'boolean') return decision;
    return fitsTags(target, building) && fitsScope(target, selectedOf(regionPath));
  }

  override isMultiple(_column?: LibraryTarget[]): boolean {
    return true;
  }

  override isDisabled(target: LibraryTarget, isSelected: boolean, path?: SelectionPath<LibraryTarget>): boolean {
    const chosen = path?.[0];
    if (isSelected || !chosen?.length) return false;
    const limit = choicesByFormula[target.formula];
    return target.formula !== chosen[0].formula || limit === undefined || chosen.length > limit;
  }

  /** Whether the target has been accepted in the chosen region. */
  isTag(
    target: { id: string },
    regionPath: SelectionPath<Region>,
    checkedTargets: { id: string }[],
    bid?: string,
  ): boolean {
    const region = selectedOf(regionPath);
    return !bid && !!region && checkedTargets.some(({ id }) => id === `${region.id}-${target.id}`);
  }

  name(target: LibraryTarget): string | TaggedName {
    return this.checked.nameTarget(target);
  }
}
