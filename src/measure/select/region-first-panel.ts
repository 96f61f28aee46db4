/*
 * Holds the flow shared by panels in which the region comes first and decides what is offered
 * after it. A chosen region may clear the library, and a chosen library clears the targets and
 * fetches those on offer. Both set `selectedIndex` before they call `selectOk_pre`, which judges
 * the open tab and asks the subclass's `nextStep` where to go. The three tree controls ask the
 * business anew at each call, with the regions chosen at that moment.
 */
import { Directive } from '@angular/core';
import type { Subscription } from 'rxjs';
import type { LibraryNode } from '@app/api/library-tree';
import type { RegionDrawing } from '@app/api/v2/files/region-drawing.model';
import type { Region } from '@app/api/v2/organisation/region.model';
import { DrawingTable } from '@app/core/local/models/drawings/drawing-table';
import type { LibraryTreeNode } from '@app/core/local/select/library-category-ctrl';
import type { SelectionPath } from '@app/core/local/select/selection-path';
import { toast } from '@app/core/toast';
import { Velmor } from '@app/core/velmor';
import type { SelectCtrl } from '@app/widgets/tree/select-ctrl';
import type { RegionNode } from './region-tree';
import { SelectionPanel, type TargetNode } from './selection-panel';

/**
 * `reachable` compares these numbers, so a step that needs a library must stay above `LIBRARY`.
 */
export const REGION = 0;
export const LIBRARY = 1;
export const TARGETS = 2;

/** The panels that ask for the region, and then offer the libraries and targets that fit it. */
@Directive()
export abstract class RegionFirstPanel extends SelectionPanel {
  /** The type of the region that was chosen last. */
  preRegionType = 0;

  readonly regionsCtrl: SelectCtrl<RegionNode> = { getChildren: (region) => this.regionsBelow(region) };

  readonly categoriesCtrl: SelectCtrl<LibraryTreeNode> = {
    isVisible: (node) => this.local.libraryCategoryCtrl.isVisible(node, this.regionsSelected, this.bid),
    // Units that stand in the place of libraries all have one id.
    isEqual: (node, chosen) => node.id === chosen.id && categoryOf(node) === categoryOf(chosen),
    getChildren: (node) => this.local.libraryCategoryCtrl.getChildren(node, this.regionsSelected),
    name: (node) => this.local.libraryCategoryCtrl.name(node),
  };

  /**
   * `targetRules` runs here, while the fields are being set, so an override may read `local` or
   * its own class's fields only inside the rules it returns.
   */
  readonly targetsCtrl: SelectCtrl<TargetNode> = {
    ...this.targetRules(),
    isVisible: (target) => this.local.libraryTargetCtrl.isVisible(target, this.regionsSelected, this.bid),
    name: (target) => this.local.libraryTargetCtrl.name(target),
  };

  private offering?: Subscription;

  chooseRegions(path: SelectionPath<RegionNode>): void {
    this.regionsSelected = path;
    this.selectedIndex = REGION;
    const { region } = this;
    const isOtherType = region?.regionType !== this.preRegionType;
    // An answer from the business, even false, outranks the change of type; null or undefined
    // leaves it to the type. Then going from one region of type 8 to another keeps the library,
    // and going from 8 to 4 clears it.
    if (this.local.whenChangeRegion(path, this.categoriesSelected) ?? isOtherType) this.clearLibrary();
    this.preRegionType = region?.regionType ?? 0;
    this.local.regionChanged(path, this.categoriesSelected);
    if (region && this.isFinal(region)) this.selectOk_pre();
  }

  chooseCategories(path: SelectionPath<LibraryTreeNode>): void {
    this.categoriesSelected = path;
    this.selectedIndex = LIBRARY;
    this.chooseTargets([]);
    this.offerTargets();
    if (this.library) this.selectOk_pre();
  }

  protected reachable(index: number): number {
    if (!this.region) return REGION;
    return index > LIBRARY && !this.library ? LIBRARY : index;
  }

  protected isComplete(): boolean {
    return this.chosenTargets.length > 0;
  }

  protected chooseDrawing(drawings: RegionDrawing[], region: Region, library: LibraryNode): RegionDrawing | undefined {
    return DrawingTable.query(drawings, region, library);
  }

  protected regionsBelow(region: RegionNode) {
    return this.local.regionCtrl.getChildren(region);
  }

  /**
   * Doesn't go through `chooseCategories`, which would open the library step.
   */
  protected clearLibrary(): void {
    this.categoriesSelected = [];
    this.chooseTargets([]);
  }

  /**
   * Undefined means that no step is missing. Where the targets are asked for and none is chosen
   * yet, the answer is 2.
   */
  protected stepAfterLibrary(): number | undefined {
    this.takeAllUnlessAsked();
    return this.chosenTargets.length || !this.local.libraries.name ? undefined : TARGETS;
  }

  /** A business may first have to read what it offers for the library. */
  private offerTargets(): void {
    const { library, local } = this;
    // A late answer for the library before must not fill `targets`.
    this.offering?.unsubscribe();
    this.targets = [];
    if (!library) return;
    this.offering = local.libraryCategoryCtrl.getChildren(library, this.regionsSelected).subscribe({
      // The answer itself isn't used. It marks the moment from which `getTargets` is asked.
      next: () => (this.targets = local.libraries.getTargets(library) ?? []),
      error: Velmor.error(() => toast('加载失败')),
    });
  }
}

/**
 * A node without a `categoryId` gives undefined, so two of them are told apart by `id` alone.
 */
const categoryOf = (node: LibraryTreeNode) => (node as LibraryNode).categoryId;
