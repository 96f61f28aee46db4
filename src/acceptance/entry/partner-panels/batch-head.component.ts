import { Component, Input } from '@angular/core';
import { FormsModule } from '@angular/forms';
import type { BatchEntry } from '@app/measure/checks/batch/batch-entry.model';
import { StaysInSight } from '../stays-in-sight.directive';
import { MAIN_CONTRACTOR, SUBCONTRACTOR, unitName } from './batch-people';
import type { PartnerPanel } from './partner-panel';

/** The rows that name a batch, its units and its persons. */
@Component({
  selector: 'batch-head',
  imports: [FormsModule, StaysInSight],
  templateUrl: './batch-head.component.html',
})
export class BatchHead {
  @Input({ required: true }) panel!: PartnerPanel;
  @Input({ required: true }) entry!: BatchEntry;
  /** The row 抄送人 keeps its arrow in a review. */
  @Input() invitesCopies = false;

  protected readonly unitName = unitName;
  protected readonly MAIN_CONTRACTOR = MAIN_CONTRACTOR;
  protected readonly SUBCONTRACTOR = SUBCONTRACTOR;
}
