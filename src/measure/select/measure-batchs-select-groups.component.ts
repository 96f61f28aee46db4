/*
 * Leads from the region to the library and the targets, or takes over a given choice and locks it.
 * The given choice is set in that same order, because choosing a library clears the targets.
 * Without one, `nextStep` decides after a region whether the library step has to come again. The
 * overrides at the end adapt which regions open further and which targets are barred.
 */
import { Component } from '@angular/core';
import { of } from 'rxjs';
import { BatchType } from '@app/api/v2/checks/batch.model';
import { PUBLIC_WORKS, RegionType, type Region } from '@app/api/v2/organisation/region.model';
import type { SelectCtrl } from '@app/widgets/tree/select-ctrl';
import { LIBRARY, REGION, RegionFirstPanel, TARGETS } from './region-first-panel';
import { GROUP_NODE, type RegionNode } from './region-tree';
import { PANEL_PARTS, type TargetNode } from './selection-panel';

/** Everything is chosen, and no tree is open. */
const PRESET = 3;

/** Asks for the region, the library and the targets. A choice to begin with locks it. */
@Component({
  selector: 'measure-batchs-select-groups',
  imports: PANEL_PARTS,
  templateUrl: './selection-panel.html',
  styleUrl: './selection-panel.css',
})
export class MeasureBatchsSelectGroupsComponent extends RegionFirstPanel {
  readonly tabs = [this.regionTab(REGION), this.libraryTab(LIBRARY), this.targetsTab(TARGETS)];

  protected start(): void {
    const { init } = this;
    if (!init) return this.select(REGION);
    this.isLocked = true;
    this.selectRegion(init.regionId);
    this.selectCategories(init.libraryId);
    // Choosing the library may have opened the step for the targets, so this has to come after it.
    this.selectedIndex = PRESET;
    if (!this.region || !this.library) return;
    // Without a `targetId` all targets are taken. One that matches none leaves the choice empty,
    // and `selectOK` then confirms nothing.
    this.chooseTargets([this.library.targets.filter(({ id }) => !init.targetId || id === init.targetId)]);
    this.selectOK();
  }

  protected nextStep(): number | undefined {
    if (this.selectedIndex === LIBRARY) return this.stepAfterLibrary();
    if (this.selectedIndex !== REGION) return undefined;
    this.reportRegion();
    const keepsLibrary = !this.local.config.changeCategries && !!this.library;
    // A library that is kept outweighs missing targets: no step follows then.
    return (this.needsLibrary() || !this.chosenTargets.length) && !keepsLibrary ? LIBRARY : undefined;
  }

  protected override regionsBelow(region: RegionNode) {
    const isWhole = this.local.batchType === BatchType.ProcedureAcceptance && region.regionType & PUBLIC_WORKS;
    return isWhole ? of([]) : super.regionsBelow(region);
  }

  protected override isFinal(region: Region): boolean {
    // In the bit test of `isAllowed` a group counts as 0 and passes, so it must not lead on to the
    // library.
    return region.regionType !== GROUP_NODE && (region.regionType === RegionType.Anchor || super.isFinal(region));
  }

  protected override targetRules(): SelectCtrl<TargetNode> {
    const rules = super.targetRules();
    return {
      ...rules,
      // `local` is read only when the rule is called: the rules are built with the fields, before
      // the inputs are set.
      isDisabled: (target, isChosen) =>
        this.local.config.selectGroups
          ? this.local.libraryTargetCtrl.isDisabled(target, isChosen, this.targetsSelected)
          : rules.isDisabled!(target, isChosen),
    };
  }
}
