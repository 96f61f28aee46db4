/*
 * Runs the classic check panel on top of the partner panel. Switches from the configuration decide
 * whether the batch has a size and whether measured rows wait for the user before they show
 * points. It also demands a team before a batch is saved, unless the configuration or a review
 * makes that needless. Saving is `valid` followed directly by `dataitem`.
 */
import { Component, type Type } from '@angular/core';
import type { LibraryTarget } from '@app/api/v2/checks/library.model';
import { EnterpriseType } from '@app/api/v2/organisation/enterprise.model';
import { Velmor } from '@app/core/velmor';
import type { BatchEntry } from '@app/measure/checks/batch/batch-entry.model';
import { isPassFail } from '@app/measure/checks/batch/checked-result';
import { PANEL_RULES } from '@app/measure/checks/batch/panel-rules';
import type { CheckRow } from '@app/measure/checks/check-row';
import { MeasureBatchsChecksValuesExtComponent } from '@app/measure/checks/measure-batchs-checks-values-ext.component';
import { proposeWithTeam, type BatchPeople, type Known } from './batch-people';
import { PARTNER_PARTS, PartnerPanel } from './partner-panel';

/** The classic check panel: plain rows, and photos for the batch as a whole. */
@Component({
  selector: 'measure-batchs-checks',
  imports: PARTNER_PARTS,
  templateUrl: './measure-batchs-checks.component.html',
  styleUrl: '../../../measure/checks/panel/check-panel.css',
})
export class MeasureBatchsChecksComponent extends PartnerPanel {
  /** The batches are listed with four parties. */
  readonly isPick: unknown = Velmor.config.get('gx:lst:pick');

  protected readonly rules = PANEL_RULES.classic;

  get hasFormModel(): boolean {
    return this.isOn('biz16384:newSt');
  }

  /** Measured rows have no points until the user says that he measures. */
  get newCheckValue(): boolean {
    return this.isOn('biz16384:newCheckValue');
  }

  override rowType(target: LibraryTarget): Type<CheckRow> {
    // A pass-or-fail target keeps the row of the base class even when the switch is on, as it has
    // nothing to measure.
    const hasSwitch = this.newCheckValue && !isPassFail(target);
    return hasSwitch ? MeasureBatchsChecksValuesExtComponent : super.rowType(target);
  }

  submit(): void {
    this.valid(() => this.dataitem());
  }

  protected async propose(known: Known, entry: BatchEntry): Promise<BatchPeople> {
    // Only the construction role brings in the user's own enterprise. No divisions are handed
    // over, so after the remembered unit the first one of the list follows.
    const ownEnterpriseId = this.roleType === EnterpriseType.Construction ? this.enterpriseAt(entry) : undefined;
    return proposeWithTeam(known, { ownEnterpriseId, regionId: entry.batch.regionId });
  }

  protected override missingChoice(entry: BatchEntry): string | undefined {
    const needsTeam = !Velmor.config.get('gx:team:ignore') && !this.local.config.ignoreteam && !entry.isReview;
    // A missing unit is left to the base class, so the user is asked for the unit before the team.
    // A review does not ask, because the team cannot be changed there.
    return this.singleUnit && !this.singleCon && needsTeam ? '请选择施工班组' : super.missingChoice(entry);
  }

  /** Such a switch is true, or lists the tenant editions that have it. */
  private isOn(key: 'biz16384:newSt' | 'biz16384:newCheckValue'): boolean {
    const value = Velmor.config.get(key);
    // An empty list switches the feature off, although a list as such would count as true.
    return Array.isArray(value) ? value.includes(this.local.identity) : !!value;
  }
}
