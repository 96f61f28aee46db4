/*
 * Runs the check panel whose rows take photos: it picks a kind of row for each target and proposes
 * ticks, units and persons. On opening, `initUnit` looks for an accepted batch to copy ticks from,
 * then lets the base class fill in the people, by way of `propose` where units don't go by their
 * jobs. Saving leads through `valid`, for one project through a question to the user, and on to
 * `dataitem`. `_save` sets passes first and then takes the same path. Once a batch is saved,
 * photos that don't fit its outcome are removed.
 */
import { Component, inject, inputBinding, type Binding, type Type } from '@angular/core';
import { firstValueFrom, of } from 'rxjs';
import { projectOf } from '@app/api/region-ids';
import { PointResult, type CoreBatchRecord, type TargetValuePoint } from '@app/api/v2/checks/batch.model';
import type { LibraryTarget } from '@app/api/v2/checks/library.model';
import { EnterpriseType } from '@app/api/v2/organisation/enterprise.model';
import { PartnerType } from '@app/api/v2/organisation/partner.model';
import { askOwnerType } from '@app/core/ask-owner-type';
import { RoleTypeService, SUBCONTRACTOR } from '@app/core/local/role-type-service';
import { Velmor } from '@app/core/velmor';
import type { BatchEntry } from '@app/measure/checks/batch/batch-entry.model';
import { hasValue, isPassFail } from '@app/measure/checks/batch/checked-result';
import { PANEL_RULES } from '@app/measure/checks/batch/panel-rules';
import { PASS_MARK } from '@app/measure/checks/check-points';
import type { CheckRow } from '@app/measure/checks/check-row';
import { MeasureBatchsChecksValuesExtComponent } from '@app/measure/checks/measure-batchs-checks-values-ext.component';
import { MeasureBatchsChecksValuesComponent } from '@app/measure/checks/measure-batchs-checks-values.component';
import type { ValuesRow } from '@app/measure/checks/values-row';
import type { CheckItem } from '@app/measure/checks/panel/check-panel';
import { MeasureFormulaService } from '@app/measure/formula/measure-formula.service';
import { projectRemark } from '@app/media/camera/remark/photo-remark';
import { settings } from '@app/settings';
import type { LocalBiz } from '../../store/local-biz';
import { MeasureBatchsChecksToggleNewComponent } from '../photo-rows/measure-batchs-checks-toggle-new.component';
import { targetPhotos } from '../photo-rows/photo-slots';
import { RowPhotos } from '../photo-rows/row-photos.component';
import { joinedPerson, proposeWithTeam, type BatchPeople, type Known } from './batch-people';
import { copyBatchOf } from './copy-batch';
import { PARTNER_PARTS, PartnerPanel } from './partner-panel';

/** The `flags` of a measured target whose values are always asked for. */
const VALUE_LIST = 1;
/** The user sees what 全部合格 has set before it is saved. */
const BEFORE_QUICK_SAVE = 300;

/**
 * Tells the rows that can stand without measured values from those whose values are always asked
 * for.
 */
const hasSwitch = (row?: ValuesRow) => row instanceof MeasureBatchsChecksValuesExtComponent;

/** The check panel that the app opens unless it is told otherwise: its rows take descriptions and photos. */
@Component({
  selector: 'measure-batchs-checks',
  imports: PARTNER_PARTS,
  templateUrl: './measure-batchs-checks-new.component.html',
  styleUrl: '../../../measure/checks/panel/check-panel.css',
})
export class MeasureBatchsChecksNewComponent extends PartnerPanel {
  declare local: LocalBiz;

  readonly hasFormModel = Number(Velmor.config.get('mod_16384_form_model')) === 1;
  /** Its ticks are proposed, where the configuration asks for that. */
  copyBatch?: CoreBatchRecord;

  override readonly rowEnd = RowPhotos;
  protected readonly rules = PANEL_RULES.new;
  protected override readonly formulas = inject(MeasureFormulaService);

  /**
   * The batch's own ticks come first, unless it is new, then those of the copied batch. A list
   * counts only if it names at least one target of this panel; if neither does, everything is
   * ticked. With targets a and b, a saved list of a alone ticks only a, while a list that holds
   * just x is passed over.
   */
  override isChecked({ id }: LibraryTarget, { isNew, core }: BatchEntry): boolean {
    const copied = Velmor.config.get('mod_16384_ignore_target_by_history') ? this.copyBatch?.targets : undefined;
    const fits = (ids?: string[]) => this.targets.some((target) => ids?.includes(target.id));
    return [isNew ? undefined : core.targets, copied].find(fits)?.includes(id) ?? true;
  }

  override rowType(target: LibraryTarget): Type<CheckRow> {
    // This test comes first, so `flags` matters only for measured targets.
    if (isPassFail(target)) return MeasureBatchsChecksToggleNewComponent;
    return target.flags === VALUE_LIST ? MeasureBatchsChecksValuesComponent : MeasureBatchsChecksValuesExtComponent;
  }

  /**
   * The values are given as functions, so a later change, such as the `remark` that `initUnit`
   * sets, also reaches rows that are already drawn.
   */
  override rowBindings(item: CheckItem): Binding[] {
    return [
      ...super.rowBindings(item),
      inputBinding('groupPre', () => this.entry?.groupPre),
      inputBinding('sourceType', () => this.sourceType),
      inputBinding('remark', () => this.remark),
    ];
  }

  /** Only one project's batches can be kept from the supervision station. */
  submit(): void {
    // The callback may run a little later, because `valid` looks through the photos first.
    this.valid(() => {
      if (projectOf(this.entry!.batch.regionId) === settings.ownerTypeProject) this.wnerType();
      else this.dataitem();
    });
  }

  /** Asks whether the batch is kept from the supervision station, and saves it once the user has said so. */
  wnerType(done?: () => void): void {
    const { batch } = this.entry!;
    askOwnerType(this.dialogs).subscribe((isownerType) => {
      // The answer must be in the batch before `dataitem` starts the save.
      batch.isownerType = isownerType;
      this.dataitem(done);
    });
  }

  /** Lets everything pass that needs no values, and saves. What the user has found is given up only when he agrees. */
  _save(): void {
    const switched = this.values.filter(hasSwitch);
    // A point that begins with the pass mark was not measured, so running 全部合格 a second time does
    // not ask about its own marks.
    const isMeasured = (point: TargetValuePoint) => hasValue(point) && point.values[0] !== PASS_MARK;
    // Only a ticked row that does not pass counts as a finding here. An unticked one is ticked and
    // passed without a question.
    const hasFindings =
      this.toggleValues.some((row) => row.checked && !row.isPassed) ||
      switched.some(({ value }) => value.values.some(isMeasured));
    const question = '已录入的不合格项和测量值将被改为合格，是否继续？';
    // Without findings `of(true)` runs the same steps at once.
    (hasFindings ? this.dialogs.confirm(question, { isDestructive: true }) : of(true)).subscribe(() => {
      for (const row of this.toggleValues) {
        row.checked = true;
        row.getResult(true);
      }
      // The order matters: the old points go first, then the row is switched to measured, and the
      // loop marks the points that the row holds after that. Rows whose values are always asked
      // for are left as they are.
      for (const row of switched as MeasureBatchsChecksValuesExtComponent[]) {
        row.checked = true;
        row.value.values = [];
        row.isMeasured = true;
        for (const point of row.value.values) point.values = [PASS_MARK];
      }
      this.checkResult();
      // The quick save still goes through `valid`, so a missing unit, value or photo stops it,
      // though the passes stay set.
      this.timers.later(BEFORE_QUICK_SAVE, () => this.submit());
    });
  }

  protected override findRole(): Promise<number> {
    // A region chosen in the panel goes before that of the selection, so the role fits the place
    // that is really checked.
    const regionId = (this.data.chosenRegion ?? this.data.event.region).id;
    return firstValueFrom(new RoleTypeService(this.auth, this.local).getRoleType(regionId));
  }

  protected override async initUnit(entry: BatchEntry): Promise<void> {
    // `isChecked` reads this for its proposal. It is undefined when no batch at this place or
    // beside it has been accepted, and then only the batch's own ticks count.
    this.copyBatch = copyBatchOf(await this.batches.inBuilding(), entry.batch.regionId);
    await super.initUnit(entry);
  }

  protected async propose(known: Known, entry: BatchEntry): Promise<BatchPeople> {
    const { regionId } = entry.batch;
    // The user's enterprise is a hint only for a builder or a subcontractor. For other roles the
    // remembered unit follows directly after the one that the batch names.
    const builds = this.roleType === EnterpriseType.Construction || this.roleType === SUBCONTRACTOR;
    const divisions = await firstValueFrom(this.local.regionPartner.findAll());
    const ownEnterpriseId = builds ? this.enterpriseAt(entry) : undefined;
    const people = proposeWithTeam(known, { ownEnterpriseId, regionId, divisions });
    // A batch with saved targets keeps the persons that it names, even if there are none.
    // Otherwise the supervisors of the place are proposed, or else those who were told last. A
    // review does not look for supervisors.
    if (entry.savedTargets) return people;
    const supervisors = entry.isReview ? undefined : await this.supervisorsOf(regionId);
    return { ...people, relevant: supervisors ?? known.remembered?.relevant };
  }

  protected override photoRemark(above: string, place: string): string {
    return projectRemark(above, place);
  }

  protected override missingPhotos(entry: BatchEntry, groups: string[]): string | undefined {
    // Photos are asked for only where a ticked row passes. This reads `value.result`, so the
    // results must be up to date, which `valid` sees to beforehand.
    const passing = [...this.toggleValues, ...this.values].filter(
      ({ checked, value }) => checked && value.result === PointResult.Pass,
    );
    // A group may occur several times in `groups`, and its occurrences are counted: two of them
    // for a slot that wants 3 give a message. Only the first message is used.
    const [lacking] = passing.flatMap(({ target }) =>
      targetPhotos(target, entry.groupPre)
        .slots.filter(({ group, num }) => groups.filter((one) => one === group).length < num)
        .map(({ name, num }) => `指标${target.name}${name}要求至少拍${num}张照片`),
    );
    // A missing photo of the batch is named before those of a target, and `valid` scrolls to the
    // photos only for that message.
    return super.missingPhotos(entry, groups) ?? lacking;
  }

  /** The photos of the outcome that a target did not get go now, when it is certain. */
  protected override async saved(entry: BatchEntry): Promise<void> {
    // A target that passes loses the photos of its failure; one that fails loses those of its
    // regular slots. Unticked rows are left alone.
    const stale = this.toggleValues
      .filter(({ checked }) => checked)
      .flatMap(({ target, isPassed }) => {
        const { slots, failGroup } = targetPhotos(target, entry.groupPre);
        return isPassed ? failGroup : slots.map(({ group }) => group);
      });
    await firstValueFrom(this.local.files.removeAll(({ group }) => stale.includes(group)));
    await super.saved(entry);
  }

  /** The confirm key also leads into a row that is not measured yet. */
  protected override rowAfter(row: ValuesRow): ValuesRow | undefined {
    // After the last row `next` is undefined, and the base class decides where to go.
    const next = this.values[this.values.indexOf(row) + 1];
    return hasSwitch(next) ? next : super.rowAfter(row);
  }

  protected override enter(row: ValuesRow): void {
    // A row with a switch must be ticked and set to measured before its first point can take the
    // focus. The other rows have their points already.
    if (!hasSwitch(row)) return super.enter(row);
    row.checked = true;
    row.isMeasured = true;
    this.focus(row, 0);
  }

  /** One tenant copies every batch to the supervisors who answer for its place. */
  private async supervisorsOf(regionId: string) {
    // With undefined, `propose` falls back to the person who was told last.
    if (Velmor.enterpriseId !== settings.copiesToSupervisors) return undefined;
    // A member answers for a place when its region id begins with one of his own, so a division
    // also covers the regions below it.
    const members = this.local.divideMembers.findAll(
      ({ type, divides }) =>
        type === PartnerType.Supervision && divides?.some((divide) => regionId.startsWith(divide.regionId)),
    );
    // Members 12 and 15 become one person with the id "12,15". An empty list joins to an empty id,
    // for which `joinedPerson` gives undefined.
    return joinedPerson(await firstValueFrom(members));
  }
}
