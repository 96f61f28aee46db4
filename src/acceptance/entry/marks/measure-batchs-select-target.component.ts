/*
 * Offers the targets of a region and library that are already settled, as a selection panel with a
 * single step. On start it takes the region path and the targets from the event in data, narrowed
 * by the optional filter. The overridden steps keep the inherited panel on its targets tab, with
 * nothing of its own to read.
 */
import { Component, Input, inject } from '@angular/core';
import { map, of, type Observable } from 'rxjs';
import type { LibraryNode } from '@app/api/library-tree';
import { TargetKind, type LibraryTarget } from '@app/api/v2/checks/library.model';
import type { RegionDrawing } from '@app/api/v2/files/region-drawing.model';
import type { Region } from '@app/api/v2/organisation/region.model';
import { findOutlines } from '@app/map/drawing/find-drawing';
import { MeasureFormulaV1Service } from '@app/measure/formula/measure-formula-v1.service';
import type { BatchSelection } from '@app/measure/select/batch-selection.model';
import { RegionFirstPanel, TARGETS } from '@app/measure/select/region-first-panel';
import { PANEL_PARTS, type PanelTab, type TargetNode } from '@app/measure/select/selection-panel';
import type { SelectCtrl } from '@app/widgets/tree/select-ctrl';

/** Asks for the targets to measure, where region and library are settled. A single one is taken without asking. */
@Component({
  selector: 'measure-batchs-select-target',
  imports: PANEL_PARTS,
  templateUrl: '../../../measure/select/selection-panel.html',
  styleUrl: '../../../measure/select/selection-panel.css',
  styles: `
    div.bar button {
      justify-content: flex-start;
      padding: 0 var(--gap);
    }
  `,
})
export class MeasureBatchsSelectTargetComponent extends RegionFirstPanel {
  @Input({ required: true }) data!: BatchSelection;
  @Input() filter?: (target: LibraryTarget) => boolean;

  /** It shows also where the business has no step for targets: there is no other way to the next one. */
  readonly tabs: PanelTab[] = [{ ...this.targetsTab(TARGETS), label: () => this.setTitle(), isHidden: () => false }];

  override readonly targetsCtrl: SelectCtrl<TargetNode> = {
    ...this.targetRules(),
    // Control targets are hidden whatever the business says; for the others its own rule decides.
    isVisible: (target) =>
      Number(target.target) !== TargetKind.Control &&
      this.local.libraryTargetCtrl.isVisible(target, this.regionsSelected),
    name: (target) => this.local.libraryTargetCtrl.name(target),
  };

  protected override readonly formulas = inject(MeasureFormulaV1Service);
  protected override readonly loadDelay = 100;

  override get region(): Region {
    return this.data.event.region;
  }

  override get library(): LibraryNode {
    return this.data.event.library as LibraryNode;
  }

  /**
   * Falls back from the last chosen target to the library's name, then to a fixed word, so the
   * button is never blank.
   */
  setTitle(): string {
    return this.getLastName(this.targetsSelected) || this.local.libraries.name || '实测项';
  }

  /** A drawing without an outline gets that of the region's house layout. */
  protected override findDrawing(): Observable<RegionDrawing | undefined> {
    const { drawing, region } = this.data.event;
    if (!drawing) return of(undefined);
    // Outlines that are found go as JSON text into a copy, so the event's drawing stays untouched.
    // With none, the drawing is passed on as it is.
    return findOutlines(this.local, drawing, region.id).pipe(
      map((outlines) => (outlines.length ? { ...drawing, polygon: JSON.stringify(outlines) } : drawing)),
    );
  }

  protected override read(): Observable<unknown> {
    // Emits once instead of completing empty, so that a subscriber waiting for a value goes on.
    return of(null);
  }

  protected start(): void {
    const { regionPath, targets } = this.data.event;
    // The panel holds a list of choices for each level, so a path of A and B becomes [[A], [B]].
    this.regionsSelected = regionPath.map((region) => [region]);
    this.targets = targets.filter((target) => this.filter?.(target) ?? true);
    this.selectedIndex = TARGETS;
    // With no target or several, the panel stays open for the user; with exactly one, it is
    // chosen, confirmed and the popup closed.
    if (this.targets.length !== 1) return;
    this.chooseTargets([[...this.targets]]);
    this.selectOK();
    this.isPopup = false;
  }

  protected override reachable(): number {
    return TARGETS;
  }

  protected nextStep(): undefined {
    return undefined;
  }
}
