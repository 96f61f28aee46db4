/*
 * Collects the data of a scoring task and posts it as one SpecialTaskGroup. Choosing the project
 * comes first: it names the task and loads the partner units, from which the construction and
 * supervision units are preselected. The other fields are filled through pickers, dialogs and the
 * keypad in whatever order. ok checks that they are filled before task reads them, and the page
 * closes once the server has accepted the task.
 */
import { Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import dayjs from 'dayjs';
import { EMPTY, map, tap, type Observable } from 'rxjs';
import { Api } from '@app/api/api';
import { BatchType } from '@app/api/v2/checks/batch.model';
import { PartnerType, type PartnerUnit } from '@app/api/v2/organisation/partner.model';
import { PlanStatus, type SpecialTaskGroup } from '@app/api/v2/safety/special-check.model';
import { Dialogs } from '@app/core/dialogs';
import { Navigator } from '@app/core/navigator';
import { toast } from '@app/core/toast';
import { Velmor } from '@app/core/velmor';
import { DateField } from '@app/widgets/dates/date-field.component';
import { ChoiceField } from '@app/widgets/form/choice-field.component';
import { firstMissing } from '@app/widgets/form/first-missing';
import { UnsavedChanges } from '@app/widgets/form/unsaved-changes';
import { typeKey } from '@app/widgets/keyboard/keyboard-text';
import { KeyboardComponent } from '@app/widgets/keyboard/keyboard.component';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { PageHeader } from '@app/widgets/page-header.component';
import { openPicker } from '@app/widgets/picker/open-picker';
import type { ChosenStage } from '@app/widgets/project/project-tree.page';
import { sender } from '@app/widgets/sender';

const { Construction, Supervision } = PartnerType;
/**
 * Text and value are the same, so the label itself is what gets stored and sent as the level.
 */
const GRADES = ['特级', '一级', '二级', '三级'].map((text) => ({ text, value: text }));

/** Creates the task of scoring one engineering in one month. */
@Component({
  selector: 'create-task',
  imports: [ChoiceField, DateField, IonButton, IonContent, IonFooter, KeyboardComponent, LoadState, PageHeader],
  templateUrl: './smi-create-task.component.html',
})
export default class SmiCreateTaskComponent {
  region?: ChosenStage;
  /**
   * Starts with the current month, in the form that is sent as missionTime.
   */
  taskDate?: string = dayjs().format('YYYY-MM');
  /** The construction unit and the supervision unit. */
  main?: PartnerUnit;
  supply?: PartnerUnit;
  level?: string;
  /**
   * Kept as text while the keypad edits it, and turned into a number only for the check and for
   * sending.
   */
  floorArea = '';
  typeStr = '';
  taskName = '';
  showKeyboard = false;

  protected readonly changes = new UnsavedChanges();
  private readonly api = inject(Api);
  private readonly nav = inject(Navigator);
  private readonly dialogs = inject(Dialogs);
  private readonly sending = sender();
  /** The same for every try, so that a lost answer makes no second task. */
  private readonly id = Velmor.uuid();

  /**
   * Reads region without a check, so it may be loaded only after a project has been chosen. The
   * two partner types are combined as bit flags to get both kinds of unit with one request.
   */
  readonly units = loader(
    () =>
      this.api.regions.partners(Velmor.enterpriseId, this.region!.id, '', Construction | Supervision).pipe(
        tap((units) => {
          // Preselects the first unit of each kind; where the project has none the field stays
          // undefined, and ok asks for it.
          this.main = units.find(({ type }) => type === Construction);
          this.supply = units.find(({ type }) => type === Supervision);
        }),
      ),
    [],
  );

  constructor() {
    // Lists the values that count as the user's input. A new form field has to be added here too,
    // or a change to it would go unnoticed. Units and region are compared by id, not by object.
    this.changes.watch(() => {
      const { region, taskDate, main, supply, level, floorArea, typeStr, taskName } = this;
      return [region?.id, taskDate, main?.id, supply?.id, level, floorArea, typeStr, taskName];
    });
  }

  get mainName(): string | undefined {
    // An empty alias falls back to the name as well, which ?? would not do.
    return this.main?.aliasName || this.main?.name;
  }

  selProject(): void {
    openPicker(this.nav, 'TaskRegionSelectPage', {}).subscribe((region: ChosenStage) => {
      this.region = region;
      // The name is put together from the month as it stands now and replaces one that was edited
      // before; a later change of taskDate does not touch it here.
      this.taskName = region.name + this.taskDate;
      // Clears the units of the previous project before loading, so that they cannot be sent with
      // the new one if the request fails or finds none.
      this.main = this.supply = undefined;
      this.units.load();
    });
  }

  selMain(): void {
    this.chooseUnit('施工单位', Construction, this.main).subscribe((unit) => (this.main = unit));
  }

  selSupply(): void {
    this.chooseUnit('监理单位', Supervision, this.supply).subscribe((unit) => (this.supply = unit));
  }

  selLevel(): void {
    this.dialogs.choose(GRADES, '资质等级').subscribe((level) => (this.level = level));
  }

  selType(): void {
    // The pushed page closes with the chosen type as its answer, and that is what arrives here.
    this.nav.push(() => import('./structure-type-select.page')).subscribe((type: string) => (this.typeStr = type));
  }

  /** Edits the task's name. */
  goDes(): void {
    openPicker(this.nav, 'DescriptionInputPage', { des: this.taskName }).subscribe((name: string) => {
      // A blank answer keeps the old name, so the picker cannot empty it.
      this.taskName = name.trim() || this.taskName;
    });
  }

  showborad(event: Event): void {
    // Keeps the tap from going on to the handlers of enclosing elements.
    event.stopPropagation();
    this.showKeyboard = true;
  }

  /** Hides the keypad. */
  focus(): void {
    this.showKeyboard = false;
  }

  onKey(key: string | null): void {
    // A null key is the keypad's request to close; other keys edit the text of the area.
    if (key === null) this.focus();
    else this.floorArea = typeKey(this.floorArea, key, false, { replacesLoneMinus: true });
  }

  ok(): void {
    // The order of the rows decides which message comes first when several fields are empty. An
    // empty area is 0 and a lone "-" is NaN, so neither passes the test for more than 0.
    const missing = firstMissing([
      [this.region, '请选择工程名称'],
      [this.taskDate, '请选择检查月份'],
      [this.main, '请选择施工单位'],
      [this.level, '请选择资质等级'],
      [this.supply, '请选择监理单位'],
      [Number(this.floorArea) > 0, '请输入面积'],
      [this.typeStr, '请选择结构类型'],
      [this.taskName, '请输入任务名称'],
    ]);
    if (missing) return toast(missing);
    // run gets a function, so the task is built when sending starts. The page closes only on an
    // answer; after a failure the form stays as it was, for another try with the same id.
    this.sending
      .run(() => this.api.safe.postSpecialTaskGroups(Velmor.enterpriseId, this.task()))
      .subscribe(() => this.nav.close());
  }

  /**
   * The non-null assertions hold because ok lets nothing through without region, main and supply.
   */
  private task(): SpecialTaskGroup {
    return {
      id: this.id,
      taskName: this.taskName,
      missionTime: this.taskDate,
      status: PlanStatus.Open,
      regionId: this.region!.id,
      regionName: this.region!.name,
      batchType: BatchType.SafetyScoring,
      superUnitId: this.supply!.id,
      superUnitName: this.supply!.name,
      mainUnitId: this.main!.id,
      mainUnitName: this.mainName,
      floorArea: Number(this.floorArea),
      sructureType: this.typeStr,
      level: this.level,
    };
  }

  private chooseUnit(title: string, kind: number, chosen?: PartnerUnit): Observable<PartnerUnit | undefined> {
    // Without a project no units are loaded. EMPTY completes without a value, so the callers'
    // assignments do not run and the present choice stays.
    if (!this.region) {
      toast('请选择工程名称');
      return EMPTY;
    }
    // Passes copies, so that fields which the picker sets on its rows do not end up in the loaded
    // units.
    const data = this.units.value.filter(({ type }) => type === kind).map((unit) => ({ ...unit }));
    // The picker answers with a list, of which the first entry counts; an empty list gives
    // undefined and so clears the field.
    return openPicker(this.nav, 'SimpleSelectPage', { title, data, selectIds: chosen?.id }).pipe(map(([unit]) => unit));
  }
}
