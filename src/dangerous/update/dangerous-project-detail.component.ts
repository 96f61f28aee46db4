/*
 * Shows one sub-project, takes the week's values, plan and work record, and either saves them on
 * the phone or eliminates the sub-project on the server. `open` builds a `WeeklyUpdate` from the
 * downloaded row, the libraries and a row that still waits; the choices and modal pages write into
 * that object. `submit` checks it and puts it into the upload table, while `goEliminate` asks the
 * server first and then marks the local rows. `entered` lets unsaved input be kept and put back,
 * for which the libraries have to be loaded.
 */
import { DatePipe } from '@angular/common';
import { Component, inject, type OnInit } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { concatMap, firstValueFrom, forkJoin, of, tap } from 'rxjs';
import { Api } from '@app/api/api';
import { throwIfRefused } from '@app/api/refusal';
import type { LibraryRecord } from '@app/api/v2/checks/library.model';
import { DangerousStatus, type DangerousProject, type DangerousWorkRecord } from '@app/api/v2/safety/dangerous.model';
import { Dialogs } from '@app/core/dialogs';
import { listOf } from '@app/core/local/transfer/download-table';
import { Navigator } from '@app/core/navigator';
import { toast } from '@app/core/toast';
import { Velmor } from '@app/core/velmor';
import { ImagesCameraComponent } from '@app/media/camera/images-camera.component';
import { UnsavedChanges } from '@app/widgets/form/unsaved-changes';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { notLoaded } from '@app/widgets/loading/not-loaded';
import { PageHeader } from '@app/widgets/page-header.component';
import { openPicker } from '@app/widgets/picker/open-picker';
import { sender, type Step } from '@app/widgets/sender';
import { entriesOf } from '../grading/grade-sections';
import { gradingLibraries } from '../grading/grading-libraries';
import { caption, dynamicLabel, GradeType, librariesFor, ofType, staticLabel } from '../grading/levels';
import { leavePage } from '../leave-page';
import { stateOf } from '../projects/project-rows';
import { LocalDangerous } from '../store/local-dangerous';
import { groupStem, mainGroup } from '../store/photo-groups';
import { RowKind, WeeklyUpdate, type WeeklyRow } from './weekly-update';
import { NO_VIDEO, WORK_RECORD } from './work-record';

/** What has been entered, with the sub-project of the package from which that was begun. */
interface KeptUpdate {
  project: DangerousProject;
  update: DangerousProject;
}

/** One sub-project: its weekly update is saved on the phone, its elimination is sent at once. */
@Component({
  selector: 'dangerous-project-detail',
  imports: [DatePipe, FormsModule, ImagesCameraComponent, IonButton, IonContent, IonFooter, LoadState, PageHeader],
  templateUrl: './dangerous-project-detail.component.html',
  styles: `
    .until {
      white-space: nowrap;
    }
    .plan {
      white-space: pre-wrap;
    }
  `,
})
export default class DangerousProjectDetailComponent implements OnInit {
  data!: DangerousProject;
  region!: { id: string };

  local!: LocalDangerous;
  group = '';
  /**
   * Set by `open`, so there is none while the page loads.
   */
  update!: WeeklyUpdate;
  readonly loaded = loader(() => this.open());

  protected readonly kind = RowKind;
  protected readonly type = GradeType;
  private readonly api = inject(Api);
  private readonly nav = inject(Navigator);
  private readonly dialogs = inject(Dialogs);
  private readonly sending = sender();
  /**
   * A function, because `local` is made only in `ngOnInit`, after this field.
   */
  private readonly changes = new UnsavedChanges(() => this.local.files);
  private readonly eliminating = sender();
  private libraries: LibraryRecord[] = [];

  ngOnInit(): void {
    // Waits for the `region` input, which a field initializer could not read yet; `loaded.load()`
    // comes last because `open` uses `local`.
    this.local = new LocalDangerous(this.api, Velmor.enterpriseId, this.region.id);
    this.group = mainGroup(this.data.id);
    this.loaded.load();
  }

  /** The update is made of the row that it would save; there is none until something has been entered. */
  get entered(): KeptUpdate | null {
    return this.update.isEdited ? { project: this.data, update: this.update.toSave() } : null;
  }

  set entered(kept: KeptUpdate | null) {
    if (!kept) return;
    // `save` passes `data` on as the state the update was begun from, so that state has to return
    // with it, even if the package has changed since.
    this.data = kept.project;
    this.update = new WeeklyUpdate(kept.project, this.libraries, kept.update);
    // A new `WeeklyUpdate` counts as unedited; without this, `entered` would give null and `close`
    // would report no changes.
    this.update.isEdited = true;
  }

  get state() {
    return stateOf(this.data);
  }

  get isUnderWay(): boolean {
    return Number(this.data.status) === DangerousStatus.UnderWay;
  }

  get staticCaption(): string {
    return caption(staticLabel(this.data.staticLevel));
  }

  get dynamicCaption(): string {
    return caption(dynamicLabel(this.update.value.dynamicLevel));
  }

  choose(row: WeeklyRow): void {
    // Copies, so that nothing the picker sets on an entry gets into the row's library. An empty
    // answer leaves `target` undefined, which empties the row.
    const data = row.library.targets.map((target) => ({ ...target }));
    openPicker(this.nav, 'SimpleSelectPage', { title: '动态信息', data, selectIds: row.target?.id ?? '' }).subscribe(
      ([target]) => this.update.choose(target, row),
    );
  }

  /** Empties a row. */
  changeTargetType1(row: WeeklyRow): void {
    this.update.choose(undefined, row);
  }

  /** Opens the daily work record. */
  daily(): void {
    const { library8: library, record: value } = this.update;
    this.nav
      .modal(() => import('./dangerous-project-work-record.component'), {
        local: this.local,
        id: this.data.id,
        library,
        value,
        opener: this.changes,
      })
      .subscribe((record) => this.update.setWorkRecord(record));
  }

  /** Edits the plan for next week. */
  goDes(): void {
    this.nav
      .modal(() => import('./dangerous-description.component'), { des: this.update.value.nextPlan ?? '' })
      .subscribe((text) => this.update.setPlan(text));
  }

  /** The record has no field for this choice, so it becomes a line of the plan. */
  goInfor(): void {
    this.nav
      .push(() => import('./dangerous-info.component'))
      .subscribe(([chosen]) => {
        // With the plan '旧计划', choosing '动态信息2' gives two lines; without a plan, `filter` drops
        // the undefined and the name stands alone.
        if (chosen) this.update.setPlan([this.update.value.nextPlan, chosen.name].filter(Boolean).join('\n'));
      });
  }

  goLog(): void {
    this.nav.push(() => import('../projects/dangerous-project-log.component'), { data: this.data });
  }

  /** Shows how a level came about; the dynamic one of an update that has begun is graded anew. */
  goRanksee(type: number): void {
    if (type === GradeType.Dynamic && this.update.isEdited) return this.openStaticRank();
    const { id, categoryId } = this.data;
    if (!categoryId) return toast('该危大工程没有分级记录');
    const grades = () =>
      forkJoin([
        gradingLibraries(this.api, categoryId),
        listOf(this.api.dangerous.queryGradeDetail(Velmor.enterpriseId, id)),
      ]);
    // Both answers are needed: if one fails, the run ends with the failure text and no page opens.
    this.sending.run(grades, { failed: '加载失败，分级情况需联网查看' }).subscribe(([libraries, log]) =>
      this.nav.push(() => import('../grading/dangerous-project-ranksee.component'), {
        libraries: librariesFor(libraries, type),
        log: ofType(log, type),
        type,
      }),
    );
  }

  submit(): void {
    const { isFilled, unreadable } = this.update;
    if (!isFilled) return void this.dialogs.alert('下周动态信息不完整！');
    if (unreadable) return void this.dialogs.alert(`${unreadable.library.name}应为数值！`);
    // Comes last since it may have to count attachments. The rejection handler covers this check
    // alone; a failing save has its own text.
    this.isRecordCutOff().then((isCutOff) => {
      if (isCutOff) return void this.dialogs.alert('作业记录尚未填完，请打开确认！');
      this.sending.run(() => this.save(), { done: '保存成功', failed: '保存失败' }).subscribe(() => this.nav.close());
    }, notLoaded());
  }

  goEliminate(): void {
    const texts = { done: '消除成功', failed: '消除失败' };
    this.dialogs
      .confirm('确定消除此项危大工程？', { isDestructive: true })
      .pipe(concatMap(() => this.eliminating.run((step) => this.eliminate(step), texts)))
      .subscribe(() => this.nav.close());
  }

  close(): void {
    // Before `open` is done there is no update, which counts as unchanged.
    leavePage(this.changes, of(!!this.update?.isEdited));
  }

  private async open(): Promise<WeeklyUpdate> {
    const { local, data } = this;
    const waiting = await firstValueFrom(local.localDangerousRecordUp.get(data.id));
    this.libraries = await firstValueFrom(local.libraries.findAll());
    this.update = new WeeklyUpdate(data, this.libraries, waiting);
    // The trailing dash of the stem keeps ids apart: for 'p' the pattern is
    // `dangerous-project-v2-p-*`, which leaves out a sub-project 'p1'. `keep` comes after the
    // libraries and the update, since `entered` reads both.
    this.changes.keep(this, 'entered', { of: data.id, isNew: !waiting, group: () => `${groupStem(data.id)}*` });
    // Read from the field again, as restoring through `entered` replaces the object.
    return this.update;
  }

  /**
   * Takes the rows and grades as entered, which the server's log does not have yet; the answer
   * goes back into the rows by `takeGrades`.
   */
  private openStaticRank(): void {
    const libraries = this.update.rows.map(({ library }) => library);
    const params = { libraries, type: GradeType.Dynamic, value: this.update.forGrading() };
    this.nav
      .modal(() => import('../grading/statistic-rank-select.component'), params)
      .subscribe(({ values }) => this.update.takeGrades(entriesOf(values)));
  }

  private async save(): Promise<void> {
    const { files } = this.local;
    const { record } = this.update;
    // The video may have been deleted since, in a visit to the work record that was not confirmed.
    if (record && !(await firstValueFrom(files.query(record.groupId2))).length) throw new Error(NO_VIDEO);
    // The row is saved before any files are given up, so a failed save ends here and the step
    // below is not reached.
    await this.changes.keptBy(() => firstValueFrom(this.local.saveUpdate(this.update.toSave(), this.data)));
    const kept = record ? [record.groupId, record.groupId2] : [];
    // Compared by beginning, since the papers of a record are in groups such as its `groupId`
    // followed by '-testReport'. Without a work record nothing is kept, and each group with the
    // stem counts as abandoned.
    const isAbandoned = (group: string) =>
      group.startsWith(groupStem(this.data.id)) && !kept.some((own) => group.startsWith(own));
    await firstValueFrom(files.retract(({ group }) => isAbandoned(group)));
  }

  /** Whether a visit to the work record was cut off of which something would be lost. */
  private async isRecordCutOff(): Promise<boolean> {
    const { record } = this.update;
    const cutOff = this.changes.unfinished[WORK_RECORD] as DangerousWorkRecord | undefined;
    if (!cutOff) return false;
    // Without a confirmed record the other side is '', so a draft that has a date counts as cut
    // off; equal dates go on to the attachments.
    if (cutOff.recordDate !== (record?.recordDate ?? '')) return true;
    // A record that is there already has its attachments.
    return !record && (await firstValueFrom(this.changes.count())) > 0;
  }

  private async eliminate(step: Step): Promise<void> {
    const body = this.update.toEliminate();
    // A refusal has to become an error here, or the local rows would be marked although the server
    // did not accept the elimination.
    await step('server', () =>
      this.api.dangerous.putDangerous(Velmor.enterpriseId, body.id, body).pipe(tap(throwIfRefused)),
    );
    await this.local.markEliminated(body.id);
  }
}
