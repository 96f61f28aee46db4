/*
 * Collects the report of a new sub-project and sends it with its photos. The user first chooses a
 * category, which loads the libraries that the static and dynamic grades are picked from;
 * `findMissing` then has to pass before `report` uploads. Everything entered gathers in `value`,
 * except the photos, which wait in the local files under `group`. The ids in `value` are made on
 * the device at the start, because the photo group is built from them.
 */
import { Component, inject, ViewChild, type OnInit } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { firstValueFrom, forkJoin, of, tap } from 'rxjs';
import { Api } from '@app/api/api';
import { throwIfRefused } from '@app/api/refusal';
import { IN_USE, LibraryType } from '@app/api/v2/checks/library.model';
import {
  DangerousAction,
  DangerousStatus,
  type DangerousOperationRecord,
  type DangerousProject,
  type GradeEntry,
} from '@app/api/v2/safety/dangerous.model';
import { Dialogs } from '@app/core/dialogs';
import { notSaved } from '@app/core/local/local-table';
import { Navigator } from '@app/core/navigator';
import { toast } from '@app/core/toast';
import { Velmor } from '@app/core/velmor';
import { ImagesCameraComponent } from '@app/media/camera/images-camera.component';
import { DateField } from '@app/widgets/dates/date-field.component';
import { UnsavedChanges } from '@app/widgets/form/unsaved-changes';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { PageHeader } from '@app/widgets/page-header.component';
import { sender, type Step } from '@app/widgets/sender';
import { SimpleSelectTreeComponent } from '@app/widgets/tree/simple-select-tree.component';
import { entriesOf } from '../grading/grade-sections';
import { gradingLibraries } from '../grading/grading-libraries';
import { caption, dynamicLabel, GradeType, levelOf, librariesFor, staticLabel } from '../grading/levels';
import { leavePage } from '../leave-page';
import { LocalDangerous } from '../store/local-dangerous';
import { operationGroup } from '../store/photo-groups';

/** Reports a new sub-project, online. Answers true when the server has it. */
@Component({
  selector: 'dangerous-project-add',
  imports: [
    DateField,
    FormsModule,
    ImagesCameraComponent,
    IonButton,
    IonContent,
    IonFooter,
    LoadState,
    PageHeader,
    SimpleSelectTreeComponent,
  ],
  templateUrl: './dangerous-project-add.component.html',
})
export default class DangerousProjectAddComponent implements OnInit {
  /**
   * Set by the opener before `ngOnInit`, which builds the local store from its id.
   */
  region!: { id: string; name: string };

  readonly value = newReport();
  readonly group = operationGroup(this.value.id, this.value.record.id);
  /**
   * Exists only from `ngOnInit` on, as it needs the region.
   */
  local!: LocalDangerous;

  protected readonly type = GradeType;
  @ViewChild(SimpleSelectTreeComponent) private readonly tree!: SimpleSelectTreeComponent;
  @ViewChild(ImagesCameraComponent) private readonly camera!: ImagesCameraComponent;
  private readonly api = inject(Api);
  private readonly nav = inject(Navigator);
  private readonly dialogs = inject(Dialogs);
  private readonly sending = sender();
  /**
   * Takes a function because `local` isn't set yet when this field is initialised.
   */
  private readonly changes = new UnsavedChanges(() => this.local.files);

  /**
   * Both answers must come before the stage is ready. Missing supervision data doesn't fail the
   * load: the user is told at once, and `findMissing` refuses the report later.
   */
  readonly stage = loader(() =>
    forkJoin({
      categories: this.api.libraries.categories(Velmor.enterpriseId, LibraryType.DangerousProject, null, null, IN_USE),
      supervise: this.api.dangerous.querySupervise(Velmor.enterpriseId, this.region.id),
    }).pipe(tap(({ supervise }) => supervise || this.dialogs.alert('该分期未配置监督信息，请联系系统管理员配置！'))),
  );
  /**
   * Reads `categoryId` when it runs, so the id has to be set before `load()` is called.
   */
  readonly libraries = loader(() => gradingLibraries(this.api, this.value.categoryId!));

  /** The grades by category: a category has libraries of its own, and one chosen by mistake costs no grades. */
  private readonly grades = new Map<string, GradeEntry[]>();

  ngOnInit(): void {
    this.local = new LocalDangerous(this.api, Velmor.enterpriseId, this.region.id);
    Object.assign(this.value, { regionId: this.region.id, regionName: this.region.name });
    // Must follow the creation of `local`, whose files `changes` reaches for.
    void this.changes.open(this.group, true);
    this.stage.load();
  }

  get staticCaption(): string {
    return caption(staticLabel(this.value.staticLevel));
  }

  get dynamicCaption(): string {
    return caption(dynamicLabel(this.value.dynamicLevel));
  }

  /** Chooses the category. */
  openRegionSelect(): void {
    this.tree.open(this.stage.value?.categories ?? [], undefined, [], '分部分项').subscribe(({ selected }) => {
      // The chosen levels become one path from the top down, and its last node is the category. A
      // path of fewer than two nodes changes nothing.
      const path = selected.flat();
      if (path.length < 2) return;
      const { id, name } = path.at(-1);
      this.value.categoryName = name;
      // Choosing the same category again keeps its grades and doesn't load the libraries anew.
      if (id === this.value.categoryId) return;
      this.value.categoryId = id;
      // Brings back the grades given earlier under this category, or none. Grades of the category
      // before must not stay, as they came from other libraries.
      this.setGrades(this.grades.get(id) ?? []);
      this.libraries.load();
    });
  }

  /** Grades either level. */
  openStaticRank(type: number): void {
    // There are no libraries until a category is chosen and its load has finished.
    if (!this.libraries.value) return toast('请先选择分部分项');
    const params = { libraries: librariesFor(this.libraries.value, type), type, value: this.value };
    this.nav
      .modal(() => import('../grading/statistic-rank-select.component'), params)
      .subscribe(({ values }) => this.takeGrades(entriesOf(values), type));
  }

  /**
   * Checks first, then sends. The page closes with true only once the sending has succeeded, and
   * the project list refreshes its package on that answer.
   */
  goReport(): void {
    const missing = this.findMissing();
    if (missing) return void this.dialogs.alert(missing);
    this.sending
      .run((step) => this.changes.keptBy(() => this.report(step)), { done: '上报成功', failed: '上报失败' })
      .subscribe(() => this.nav.close(true));
  }

  close(): void {
    const { categoryId, implementName, implementDate1, implementDate2 } = this.value;
    // Grades need no check of their own, since they can't be given before a category is chosen.
    // Photos are left to `changes`.
    const hasText = [categoryId, implementName, implementDate1, implementDate2].some(Boolean);
    leavePage(this.changes, of(hasText));
  }

  /** The widget tells its count only a moment after it has changed. */
  private get hasPhotos(): boolean {
    return this.camera.imgsContainer.length > 0;
  }

  private takeGrades(graded: GradeEntry[], type: number): void {
    const { categoryId, record } = this.value;
    // Swaps the entries of this type and keeps those of the other. With 2 static and 4 dynamic
    // entries held, a new static grading of 3 leaves 3 + 4 = 7.
    const entries = [...graded, ...record.gradeDetailRecord.filter((entry) => entry.type !== type)];
    this.grades.set(categoryId!, entries);
    this.setGrades(entries);
  }

  /**
   * The one place that sets levels and entries, so the levels always follow from the entries. The
   * dynamic level is written to the record as well, because the update log reads it from there for
   * each step.
   */
  private setGrades(entries: GradeEntry[]): void {
    const { value } = this;
    value.staticLevel = levelOf(entries, GradeType.Static);
    value.dynamicLevel = levelOf(entries, GradeType.Dynamic);
    Object.assign(value.record, { gradeDetailRecord: entries, dynamicLevel: value.dynamicLevel });
  }

  /**
   * Gives the first gap found, or undefined when the report may go. The stage is checked before
   * the fields because `report` reads `supervise` without a guard of its own.
   */
  private findMissing(): string | undefined {
    const { value, stage } = this;
    if (!stage.isReady) return '监督信息尚未加载，请联网后重试！';
    if (!stage.value?.supervise) return '该分期未配置监督信息，无法上报！';
    if (!value.categoryId) return '请选择分部分项！';
    if (!value.staticLevel) return '请选择静态等级！';
    if (!value.dynamicLevel) return '请选择动态等级！';
    if (!value.implementName?.trim()) return '请输入实施部位！';
    if (!value.implementDate1 || !value.implementDate2) return '请选择实施时间！';
    // Equal dates pass, so work that begins and ends on one day can be reported.
    if (value.implementDate2 < value.implementDate1) return '结束日期不能早于开始日期！';
    return this.hasPhotos ? undefined : '请上传危大工程照片！';
  }

  /** The record goes last: the server never has a report without its photos. */
  private async report(step: Step): Promise<void> {
    const { files } = this.local;
    // The photos go one after another; a step that rejects ends the method before the record is
    // posted.
    for (const photo of await firstValueFrom(files.query(this.group)))
      await step(`photo ${photo.id}`, () => files.uploadFile(photo));
    const { implementName, implementDate1, implementDate2, record } = this.value;
    const { department, district, supervisoryGroup } = this.stage.value!.supervise!;
    // The supervision fields come after the spread, so they win over anything of the same name in
    // `value`. Place and dates are copied into the record too, where the log looks for them.
    const body: DangerousProject = {
      ...this.value,
      department,
      district,
      supervisoryGroup,
      record: { ...record, implementName, implementDate1, implementDate2 },
    };
    // An error thrown inside `tap` becomes an error of the stream, so a refusal fails this step
    // and the photos below stay on the device.
    await step('record', () => this.api.dangerous.postDangerous(Velmor.enterpriseId, body).pipe(tap(throwIfRefused)));
    // The table's other files wait for updates.
    await firstValueFrom(files.removeAll(({ group }) => group === this.group)).catch(notSaved());
  }
}

/**
 * The record points to its project by `dangerousId`, so both ids have to be made together. The
 * entries start as an empty list, which lets `takeGrades` filter them without a check.
 */
function newReport(): DangerousProject & { record: DangerousOperationRecord & { gradeDetailRecord: GradeEntry[] } } {
  const id = Velmor.uuid();
  const record = { id: Velmor.uuid(), dangerousId: id, action: DangerousAction.Report, gradeDetailRecord: [] };
  return { id, status: DangerousStatus.UnderWay, record };
}
