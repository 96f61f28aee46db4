/*
 * Splits the choice of a library into two steps: a top category first, then what lies below it.
 * The tree that was read moves to `categories1`, and each choice of a top category refills
 * `categories` from it. That choice also sets or clears the library and opens the library step,
 * from which the inherited flow leads on to the targets. A given choice is replayed through the
 * same methods and then confirmed.
 */
import { Component } from '@angular/core';
import { of } from 'rxjs';
import { isLibrary, type LibraryTree } from '@app/api/library-tree';
import type { Region } from '@app/api/v2/organisation/region.model';
import type { LibraryTreeNode } from '@app/core/local/select/library-category-ctrl';
import type { SelectionPath } from '@app/core/local/select/selection-path';
import type { SelectCtrl } from '@app/widgets/tree/select-ctrl';
import { LIBRARY, REGION, RegionFirstPanel, TARGETS } from './region-first-panel';
import { CLOSED, PANEL_PARTS, pathToLibrary, type PanelTab } from './selection-panel';

/**
 * The inherited tabs use 0 to 2. The order of the bar comes from `tabs`, not from this number.
 */
const TOP_CATEGORY = 3;

/** Asks for the region, a top category, a library in it, and the targets. */
@Component({
  selector: 'measure-batchs-select-1',
  imports: PANEL_PARTS,
  templateUrl: './selection-panel.html',
  styleUrl: './selection-panel.css',
})
export class MeasureBatchsSelect1Component extends RegionFirstPanel {
  /** The whole tree; `categories` is what lies below the chosen top category. */
  categories1: LibraryTree = [];
  categoriesSelected1: SelectionPath<LibraryTreeNode> = [];

  readonly categoriesCtrl1: SelectCtrl<LibraryTreeNode> = { ...this.categoriesCtrl, getChildren: () => of(null) };

  readonly tabs: PanelTab[] = [
    this.regionTab(REGION),
    {
      index: TOP_CATEGORY,
      label: () => this.getLastName(this.categoriesSelected1) || '分部',
      nodes: () => this.categories1,
      path: () => this.categoriesSelected1,
      ctrl: () => this.categoriesCtrl1,
      choose: (path) => this.chooseTopCategory(path),
      // A choice here opens the next step by itself, so confirming does nothing while this tab is
      // open.
      isComplete: () => false,
      empty: '没有适用的分项',
    },
    this.libraryTab(LIBRARY),
    this.targetsTab(TARGETS),
  ];

  /** Where the top level holds libraries, the second step has only the chosen one. */
  chooseTopCategory([[top]]: SelectionPath<LibraryTreeNode>): void {
    this.categoriesSelected1 = [[top]];
    this.categories = isLibrary(top) ? [top] : top.children;
    this.chooseCategories(isLibrary(top) ? [[top]] : []);
  }

  override selectCategories(libraryId: string): void {
    const [top, ...below] = pathToLibrary(this.categories1, libraryId);
    if (top) this.chooseTopCategory([top]);
    // A library at the top level gives a path of one step, which the line before has already
    // chosen. Choosing the empty rest would clear it again.
    if (below.length) this.chooseCategories(below);
  }

  protected start(): void {
    // The right side is evaluated first, so the whole tree is kept before `categories` is emptied.
    [this.categories1, this.categories, this.categoriesSelected1] = [this.categories, [], []];
    const { init } = this;
    if (!init) return this.select(REGION);
    this.selectRegion(init.regionId);
    this.timers.later(10, () => {
      this.selectCategories(init.libraryId);
      this.selectedIndex = this.region && this.library ? LIBRARY : CLOSED;
      if (this.selectedIndex === CLOSED) return;
      // `init.targetId` isn't read here: the library's targets are all taken.
      this.targetsSelected = [[...this.library!.targets]];
      this.selectOK();
    });
  }

  protected override reachable(index: number): number {
    if (!this.region) return REGION;
    // With a category but no library, a tap on the targets (2) leads to 3.
    const isTooFar = index === LIBRARY ? !this.categoriesSelected1.length : index > LIBRARY && !this.library;
    return isTooFar ? TOP_CATEGORY : index;
  }

  protected nextStep(): number | undefined {
    if (this.selectedIndex === REGION && this.needsLibrary()) return TOP_CATEGORY;
    return this.selectedIndex === REGION || this.selectedIndex === LIBRARY ? this.stepAfterLibrary() : undefined;
  }

  protected override topRegions(regions: Region[]): Region[] {
    return regions;
  }
}
