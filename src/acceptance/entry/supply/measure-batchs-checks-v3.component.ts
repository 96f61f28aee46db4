/*
 * Runs the acceptance of a supply batch: it picks a row for each target, judges the batch again
 * after changes, and stores it once submit finds nothing to object to. Pass-or-fail targets get
 * the toggle row and the others the values row; both report to checkResult. initUnit must have
 * finished before submit, which reads the supply it creates. setMap and storeWithPhotos remember
 * the entry they began with, so a late answer does not touch another batch.
 */
import { DecimalPipe } from '@angular/common';
import { Component, inputBinding, outputBinding, type Binding, type Type } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { firstValueFrom, forkJoin } from 'rxjs';
import { buildingOf } from '@app/api/region-ids';
import { PointResult, type PersonalResponsibility, type TargetValueRecord } from '@app/api/v2/checks/batch.model';
import { TargetKind, type LibraryTarget } from '@app/api/v2/checks/library.model';
import { toast } from '@app/core/toast';
import { Velmor } from '@app/core/velmor';
import type { Answering, BatchEntry } from '@app/measure/checks/batch/batch-entry.model';
import { hasValue, isPassFail, type CheckedResult } from '@app/measure/checks/batch/checked-result';
import { PANEL_RULES } from '@app/measure/checks/batch/panel-rules';
import type { CheckRow } from '@app/measure/checks/check-row';
import { CheckPanel, type CheckItem } from '@app/measure/checks/panel/check-panel';
import { PanelRow } from '@app/measure/checks/panel/panel-row.directive';
import { ResultBar } from '@app/measure/checks/panel/result-bar.component';
import { canMark } from '@app/measure/checks/panel/mark-position';
import { ImagesCameraComponent } from '@app/media/camera/images-camera.component';
import { CheckboxControl } from '@app/widgets/form/checkbox-control.component';
import { listen } from '@app/widgets/listen';
import { AcceptanceStandardTipsComponent } from '../choosers/acceptance-standard-tips.component';
import { BatchChoice } from '../lists/batch-choice.component';
import { PartyBatchsChecksListComponent } from '../lists/party-batchs-checks-list.component';
import { MeasureBatchsChecksToggleV2Component } from './measure-batchs-checks-toggle-v2.component';
import { MeasureBatchsChecksValuesV2Component } from './measure-batchs-checks-values-v2.component';
import { SupplyBatches } from './supply-batches';
import { SupplyChoice } from './supply-choice';
import { judgeSupplyBatch } from './supply-result';
import { SupplyRows } from './supply-rows.component';

/** The days to put a fault right. */
const TIME_LIMIT = 7;

/**
 * One point is enough, but the same point needs both a place and a value.
 */
const isPlaced = ({ values }: TargetValueRecord) => values.some((point) => point.lat && hasValue(point));
/** The work area keeps its recent selections in the same table. */
const isRemembered = (row: PersonalResponsibility) => !!row.accountabilityUnitId;

/** Accepts batches for any of the package's partners. It has no keyboard: values are measured on the drawing. */
@Component({
  selector: 'measure-batchs-checks-v3',
  imports: [
    AcceptanceStandardTipsComponent,
    BatchChoice,
    CheckboxControl,
    DecimalPipe,
    ImagesCameraComponent,
    IonButton,
    IonIcon,
    PanelRow,
    PartyBatchsChecksListComponent,
    ResultBar,
    SupplyRows,
  ],
  templateUrl: './measure-batchs-checks-v3.component.html',
  styleUrls: ['../../../measure/checks/panel/check-panel.css', './measure-batchs-checks-v3.component.css'],
})
export class MeasureBatchsChecksV3Component extends CheckPanel {
  /**
   * Unset until initUnit has loaded the lists.
   */
  supply!: SupplyChoice;
  /** The target whose standard is shown. */
  tip?: LibraryTarget;

  protected readonly rules = PANEL_RULES.supply;
  /**
   * While false, submit lets a failure through without a mark on the drawing.
   */
  private canMark = true;

  constructor() {
    super();
    // The event can arrive while no batch is open, and checkResult needs an entry.
    listen('biz16384:set:ponit', () => this.entry && this.checkResult());
  }

  rowType(target: LibraryTarget): Type<CheckRow> {
    return isPassFail(target) ? MeasureBatchsChecksToggleV2Component : MeasureBatchsChecksValuesV2Component;
  }

  /**
   * Needs an open entry. Inputs are bound as functions, so a drawing that is set on the event
   * later still reaches the row. The values row asks for the drawing through pop, whereas the
   * toggle row opens it itself and therefore needs group, drawing and region.
   */
  override rowBindings(item: CheckItem): Binding[] {
    const { event } = this.entry!.selection;
    const bindings = [...super.rowBindings(item), outputBinding('changed', () => this.checkResult())];
    if (!isPassFail(item.target))
      return [...bindings, outputBinding<LibraryTarget>('pop', (target) => this.singleMap(target))];
    return [
      ...bindings,
      inputBinding('group', () => this.groupOf(item)),
      inputBinding('drawing', () => event.drawing),
      inputBinding('region', () => event.region),
      outputBinding<LibraryTarget>('showTips', (target) => (this.tip = target)),
    ];
  }

  /**
   * A batch without a list of targets starts with all of them ticked; an empty list ticks none.
   */
  override isChecked({ id }: LibraryTarget, { core }: BatchEntry): boolean {
    return core.targets?.includes(id) ?? true;
  }

  /** The titles go by what the targets are called in the library, the rows by how they are judged. */
  override hasYbOrZk(kind: string | number): number {
    const controls = this.targets.filter(({ target }) => Number(target) === TargetKind.Control).length;
    return Number(kind) === 1 ? controls : this.targets.length - controls;
  }

  override checkResult(): CheckedResult {
    return (this.checkedResult = judgeSupplyBatch(this.targets, this.entry!.targetValues));
  }

  /** The photos of a pass-or-fail target; those of each of its marks lie below it. */
  groupOf({ target }: CheckItem, entry = this.entry!): string {
    // With groupPre "b7" and target 5 this is "b7-5". The entry can be passed in, so that saved
    // names the groups of the batch it was called for.
    return `${entry.groupPre}-${target.id}`;
  }

  /** Measures on the drawing: the targets that pass the filter, or all. */
  setMap(filter?: (target: LibraryTarget) => boolean): void {
    const { local, entry } = this;
    // The user may have gone to another batch by the time the page closes; only the entry that was
    // measured is judged again.
    this.nav
      .modal(() => import('../marks/measure-batchs-map.page'), { local, data: entry!.selection, filter })
      .subscribe({ complete: () => entry === this.entry && this.checkResult() });
  }

  singleMap(target: LibraryTarget): void {
    this.setMap(({ id }) => id === target.id);
  }

  /**
   * The checks run from cheap to slow, and each one that fails ends the submit. The result is
   * worked out first because the check for marks reads it.
   */
  submit(): void {
    this.checkResult();
    if (!this.supply.singleUnit) return toast('请选择责任单位');
    const judged = this.controlItems.filter(({ value }) => value.values.length);
    // Takes the last such target, so with several unmarked failures the message names the one
    // furthest down.
    const unmarked = judged.findLast(({ value }) => value.result !== PointResult.Pass && !isPlaced(value));
    if (unmarked && this.canMark) return toast(`指标:${unmarked.target.name}不合格,没有原位标注`);

    // Ticked measured targets without a placed value. Confirming does not store: it opens the
    // drawing with just these targets.
    const missing = this.values.filter(({ checked, value }) => checked && !isPlaced(value)).map(({ target }) => target);
    if (missing.length)
      this.dialogs
        .confirm('选中的实测项未全部录入,是否继续?', { ok: '继续录入' })
        .subscribe(() => this.setMap((target) => missing.includes(target)));
    else
      this.storeWithPhotos(Velmor.config.get('gx:zk:camera:verification') ? judged : []).catch(
        Velmor.error(() => toast('加载失败')),
      );
  }

  /**
   * The limit is spread last, so it wins over one in the responsibility.
   */
  protected get answering(): Answering {
    return { ...this.supply.responsibility, timeLimit: TIME_LIMIT };
  }

  /**
   * forkJoin answers once, after all four lookups have completed, and each of them has to deliver
   * a value. The remembered row is split off because SupplyChoice takes it in propose, next to
   * what the batch itself has stored.
   */
  protected async initUnit(entry: BatchEntry): Promise<void> {
    this.canMark = await canMark(this.local, entry.selection);
    const { constructionUser, memberUer, superUser, localCache } = this.local;
    const { last, ...lists } = await firstValueFrom(
      forkJoin({
        supply_list: constructionUser.findAll(),
        member_lst: memberUer.findAll(),
        supper_lst: superUser.findAll(),
        last: localCache.find(isRemembered),
      }),
    );
    this.supply = new SupplyChoice(lists);
    this.supply.propose(entry.core, entry.isReview, entry.answering, last);
  }

  protected override batchesOf(roleType: number): SupplyBatches {
    const memberId = this.auth.current()?.enterprise.mid;
    return new SupplyBatches(this.local, this.data, { roleType, memberId }, this.rules);
  }

  /** Remembers the choices for the building. The photos of deleted marks go only now: a discard brings the marks back. */
  protected override async saved(entry: BatchEntry): Promise<void> {
    const { localCache, files } = this.local;
    const { id } = entry.selection.event.region;
    // Kept under the building's id, or under the region's own id where buildingOf finds none, so
    // other regions of that building share it.
    await firstValueFrom(localCache.addOrUpdate({ id: buildingOf(id) ?? id, ...this.supply.responsibility }));

    const rows = this.controlItems.map((item) => this.groupOf(item, entry));
    const kept = new Set([
      ...rows,
      ...entry.targetValues.flatMap(({ values }) => values.map(({ groupId }) => groupId)),
    ]);
    // Removes groups that lie below a row but belong to no remaining point. With row "b7-5" and
    // one mark left in "b7-5-a", photos in "b7-5-b" go and those in "b7-5" stay. The dash after
    // the row keeps "b7-51" from matching.
    await firstValueFrom(
      files.removeAll(({ group }) => rows.some((row) => group?.startsWith(`${row}-`)) && !kept.has(group)),
    );
  }

  /**
   * An empty list means that no photos are asked for, and the batch is stored directly.
   */
  private async storeWithPhotos(needingPhotos: CheckItem[]): Promise<void> {
    const entry = this.entry!;
    const groups = await this.photoGroups(entry);
    // Reading the groups takes time; store must not run for a batch opened meanwhile.
    if (entry !== this.entry) return;
    // A photo counts in the row's own group or in that of one of its points.
    const hasPhoto = (item: CheckItem) =>
      groups.some(
        (group) => group === this.groupOf(item) || item.value.values.some(({ groupId }) => groupId === group),
      );
    const bare = needingPhotos.find((item) => !hasPhoto(item));
    if (bare) toast(`指标:${bare.target.name}合格,没有拍照`);
    else this.store();
  }
}
