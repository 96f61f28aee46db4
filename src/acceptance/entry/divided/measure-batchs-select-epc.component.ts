/*
 * Leads through three tabs, for region, library and targets. With initial values it tries to fill
 * in all three and confirm at once; otherwise it opens at the first gap. After each confirmed tab,
 * nextStep decides from selectedIndex which one follows, and undefined means that none does.
 */
import { Component } from '@angular/core';
import type { Region } from '@app/api/v2/organisation/region.model';
import { LIBRARY, REGION, RegionFirstPanel, TARGETS } from '@app/measure/select/region-first-panel';
import { PANEL_PARTS, type TargetNode } from '@app/measure/select/selection-panel';
import type { SelectCtrl } from '@app/widgets/tree/select-ctrl';

/** Asks for the region of an EPC project, and then for the library and the targets. */
@Component({
  selector: 'measure-batchs-select-epc',
  imports: PANEL_PARTS,
  templateUrl: '../../../measure/select/selection-panel.html',
  styleUrl: '../../../measure/select/selection-panel.css',
})
export class MeasureBatchsSelectEpcComponent extends RegionFirstPanel {
  readonly tabs = [this.regionTab(REGION), this.libraryTab(LIBRARY), this.targetsTab(TARGETS)];

  /** Where the package lacks the region or the library to begin with, the tab of what is missing is open. */
  protected start(): void {
    const { init } = this;
    if (!init) return this.select(REGION);
    // The real region takes precedence over regionId when both are given.
    const regionId = init.real ?? init.regionId;
    this.selectRegion(regionId);
    // selectRegion may not have found the region, so the outcome is compared before anything
    // builds on it.
    if (this.region?.id !== regionId) return this.select(REGION);
    this.preRegionType = this.region.regionType;
    this.selectCategories(init.libraryId);
    if (!this.library) return;
    this.selectedIndex = LIBRARY;
    // A copy of the list, so that choosing targets later leaves the library's own array as it was.
    this.targetsSelected = [[...this.library.targets]];
    this.selectOK();
  }

  protected nextStep(): number | undefined {
    if (this.selectedIndex === LIBRARY) return this.stepAfterLibrary();
    if (this.selectedIndex !== REGION) return undefined;
    this.reportRegion();
    // A library already chosen is kept unless changeCategries is set. With steel chosen and the
    // switch off, a new region asks for no library; with the switch on, it does if needsLibrary
    // agrees.
    const keepsLibrary = !this.local.config.changeCategries && !!this.library;
    return this.needsLibrary() && !keepsLibrary ? LIBRARY : undefined;
  }

  protected override topRegions(regions: Region[]): Region[] {
    return regions;
  }

  protected override targetRules(): SelectCtrl<TargetNode> {
    return {
      ...super.targetRules(),
      // Reads targetsSelected at the time of each call, so the rule follows the current choice and
      // not the one at creation.
      isDisabled: (target, isChosen) => this.local.libraryTargetCtrl.isDisabled(target, isChosen, this.targetsSelected),
    };
  }
}
