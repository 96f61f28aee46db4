/*
 * Shows the head rows of a batch and edits them in place, with no state of its own. The typed
 * description goes straight into the entry, while units and range are handled by the panel. The
 * range row appears only if the entry has regions to choose from, and is disabled during a review.
 */
import { Component, Input } from '@angular/core';
import type { BatchEntry } from '@app/measure/checks/batch/batch-entry.model';
import type { DividedPanel } from './divided-panel';
import { UnitRows } from './unit-rows.component';

/** The rows that name a batch, its unit and its range. */
@Component({
  selector: 'divided-head',
  imports: [UnitRows],
  template: `
    <div class="sub-title">验收批（第{{ entry.core.batchNo }}批第{{ entry.matter.batchTimes }}次验收）</div>
    @if (panel.data.marker?.tag?.text; as text) {
      <div class="field">
        <span>编号</span>
        <span>{{ text }}</span>
      </div>
    }
    <label class="field">
      <span>描述</span>
      <input #name placeholder="批描述" [value]="entry.core.name ?? ''" (input)="entry.core.name = name.value" />
    </label>
    <unit-rows [choice]="panel.units" [isReview]="panel.isReview" [hasTeams]="!panel.local.config.ignoreteam" />
    @if (entry.batchRang.length) {
      <button
        class="field"
        [class.arrow]="panel.canChooseRange"
        [disabled]="!panel.canChooseRange"
        (click)="panel.chooseBatchRange()"
      >
        <span>批次范围</span>
        <span>{{ panel.range }}</span>
      </button>
    }
  `,
})
export class DividedHead {
  @Input({ required: true }) panel!: DividedPanel;
  /**
   * Must be the entry that the panel has open: the range text and its chooser work on
   * `panel.entry`, the other rows on this one.
   */
  @Input({ required: true }) entry!: BatchEntry;
}
