import { Directive, ViewChild } from '@angular/core';
import { FilterOverlay } from '@app/widgets/report-filter/filter-overlay.component';
import type { panelVariants } from '@app/widgets/report-filter/panel-variants';
import { deepestIds } from '@app/widgets/report-filter/selection-path';
import {
  TargetRegionSelectComponent,
  type PanelResult,
} from '@app/widgets/report-filter/target-region-select.component';
import { ReportList } from '../lists/report-list';
import { ReportScreen } from '../lists/report-screen.component';

/** What panel-list.html needs. */
export const panelListParts = [FilterOverlay, ReportScreen, TargetRegionSelectComponent] as const;

/** A report whose filter is a panel over its table. The panel keeps its choices, so each answer is the whole filter. */
@Directive()
export abstract class PanelList<Row> extends ReportList<Row> {
  abstract readonly variant: keyof typeof panelVariants;
  /** The businesses whose libraries the panel offers. */
  abstract readonly typeId: number;

  @ViewChild(TargetRegionSelectComponent) sort?: TargetRegionSelectComponent;

  /** The panel is open. */
  display = false;
  /** The chosen places and libraries, joined by ",". An empty text is sent, a missing one is not. */
  regionId?: string;
  ligraryId?: string;
  /** The businesses that were chosen, as a bit set. */
  types?: number;

  presentPopover(): void {
    if (this.display) this.sort?.selectCancel();
    else this.display = true;
  }

  filter(result?: PanelResult): void {
    this.display = false;
    if (!result) return;
    const { region, targets, types } = result;
    const hasChoice = !!(region || targets || types);
    if (!hasChoice && !this.isClear) return;
    this.isClear = hasChoice;
    this.regionId = deepestIds(region);
    this.ligraryId = deepestIds(targets);
    this.types = types || undefined;
    this.report.load();
  }

  override clear(): void {
    this.regionId = this.ligraryId = '';
    this.types = undefined;
    this.sort?.clear();
    super.clear();
  }
}
