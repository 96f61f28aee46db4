import { Directive } from '@angular/core';
import { of } from 'rxjs';
import { isLibrary, type LibraryNode } from '@app/api/library-tree';
import type { RegionDrawing } from '@app/api/v2/files/region-drawing.model';
import { RegionType, type Region } from '@app/api/v2/organisation/region.model';
import type { LibraryTreeNode } from '@app/core/local/select/library-category-ctrl';
import { fitsScope, fitsTags } from '@app/core/local/select/library-fit';
import type { SelectionPath } from '@app/core/local/select/selection-path';
import type { SelectCtrl } from '@app/widgets/tree/select-ctrl';
import type { BatchSelectEvent, SelectionInit } from './batch-selection.model';
import { ownOrAbove } from './panel-drawings';
import { GROUP_NODE, type RegionNode } from './region-tree';
import { SelectionPanel, type TargetNode } from './selection-panel';

const LIBRARY = 0;
const TARGETS = 1;
const REGION = 2;
/** Everything is chosen, and no tree is open. */
const RESTORED = 3;

const BUILDING_ID_LENGTH = 25;

/** The panels that ask for the library and its targets, and then offer the regions that fit. They can reopen a choice. */
@Directive()
export abstract class LibraryFirstPanel extends SelectionPanel {
  readonly tabs = [this.libraryTab(LIBRARY), this.targetsTab(TARGETS), this.regionTab(REGION)];

  readonly regionsCtrl: SelectCtrl<RegionNode> = {
    isVisible: (region) => region.id.length !== BUILDING_ID_LENGTH || fitsTags(this.library ?? {}, region),
    getChildren: (region) =>
      region.regionType === RegionType.Floor && !fitsScope(this.library ?? {}, { regionType: RegionType.Room })
        ? of([])
        : this.local.regionCtrl.getChildren(region, this.targetsSelected),
    name: (region) => this.local.regionCtrl.name(region),
  };

  readonly categoriesCtrl: SelectCtrl<LibraryTreeNode> = {
    getChildren: (node) => of(isLibrary(node) ? null : node.children),
  };

  /** Without a region the business hides only the targets that it never offers. */
  readonly targetsCtrl: SelectCtrl<TargetNode> = {
    ...this.targetRules(),
    isVisible: (target) => this.local.libraryTargetCtrl.isVisible(target),
  };

  /** `init` counts once: a later load is for the choice that the work area has put into the business's `data`. */
  private usedInit?: SelectionInit;

  chooseRegions(path: SelectionPath<RegionNode>): void {
    this.regionsSelected = path;
    this.selectedIndex = REGION;
    this.local.regionChanged(path, this.categoriesSelected);
    const { region } = this;
    if (region && region.regionType !== GROUP_NODE && this.isFinal(region)) this.selectOk_pre();
  }

  chooseCategories(path: SelectionPath<LibraryTreeNode>): void {
    this.categoriesSelected = path;
    this.selectedIndex = LIBRARY;
    this.targets = this.library?.children ?? [];
    this.chooseTargets([]);
    if (this.library) this.selectOk_pre();
  }

  /** Puts a choice in place; `then` is called when its region and its library are in the package. */
  setInit({ regionId, libraryId, targetId }: SelectionInit, then: () => void): void {
    this.selectRegion(regionId);
    this.selectCategories(libraryId);
    if (!this.region || !this.library) return this.notRestored();
    this.selectedIndex = RESTORED;
    this.timers.later(50, () => {
      const wanted = this.targets.filter(({ id }) => !targetId || targetId.includes(id));
      this.chooseTargets(wanted.length ? [wanted] : this.targetsSelected);
      then();
    });
  }

  protected start(): void {
    const init = (this.init !== this.usedInit && this.init) || (this.local.data as SelectionInit | undefined);
    this.usedInit = this.init;
    if (!init) {
      this.selectedIndex = undefined;
      return this.select(LIBRARY);
    }
    this.isPopup = true;
    this.setInit(init, () => {
      const { deferIndex } = this.local.config;
      if (deferIndex == null) this.selectOK();
      else this.defer(deferIndex);
    });
  }

  /** Lets the user confirm the restored choice in that tab. */
  protected abstract defer(index: number): void;

  /** The package lacks the region or the library; the tab of what is missing is open. */
  protected notRestored(): void {}

  protected reachable(index: number): number {
    if (!this.library) return LIBRARY;
    return index > TARGETS && this.local.libraries.name && !this.chosenTargets.length ? TARGETS : index;
  }

  protected nextStep(): number | undefined {
    if (this.selectedIndex === REGION) {
      this.reportRegion();
      const keepsLibrary = !this.local.config.changeCategries && !!this.library;
      return this.needsLibrary() && !keepsLibrary ? LIBRARY : undefined;
    }
    if (this.selectedIndex === LIBRARY) {
      this.takeAllUnlessAsked();
      if (this.local.libraries.name && !this.chosenTargets.length) return TARGETS;
    } else if (this.selectedIndex !== TARGETS) return undefined;
    return this.region ? undefined : REGION;
  }

  protected isComplete(): boolean {
    return this.isAllowed(this.region);
  }

  protected chooseDrawing(drawings: RegionDrawing[], region: Region, library: LibraryNode): RegionDrawing | undefined {
    return ownOrAbove(drawings, region, library);
  }

  protected override hasSections(): boolean {
    return !this.local.config['select2:ignore:section'];
  }

  /** A library without a scope fits every region, but no group. */
  protected override refusal(region: Region, library: LibraryNode): string | undefined {
    const fits = region.regionType & (library.scope || -1);
    return super.refusal(region, library) ?? (fits ? undefined : `${library.name}不能使用在${region.name}上`);
  }

  protected override confirm(event: BatchSelectEvent): void {
    this.isPopup = false;
    super.confirm(event);
  }
}
