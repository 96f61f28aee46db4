/*
 * Runs the form of one acceptance, from opening to saving or leaving. The base panel opens the
 * entry through `batchesOf`; `initUnit` then adds the people and the machines and notes what the
 * form says at that moment. Choices go straight into the batch, the event's region or `people`.
 * Saving starts at `wnerType`, which may ask a question, and goes on to the checks in `dataitems`.
 * Leaving compares the form with the noted state to see whether anything would be lost.
 */
import { Component, Input, ViewChild, inject } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { catchError, concatMap, filter, firstValueFrom, map, of, timeout, type Observable } from 'rxjs';
import { projectOf, stageOf } from '@app/api/region-ids';
import { CustomFieldType, type CustomField } from '@app/api/v2/checks/library.model';
import type { EquipmentBatch, RegisteredMachine } from '@app/api/v2/safety/hoisting.model';
import { askOwnerType } from '@app/core/ask-owner-type';
import { NetworkService } from '@app/core/connection/network-service';
import { toast } from '@app/core/toast';
import { Velmor } from '@app/core/velmor';
import type { Answering, BatchEntry } from '@app/measure/checks/batch/batch-entry.model';
import { hasValue } from '@app/measure/checks/batch/checked-result';
import { responsibilityOf } from '@app/measure/checks/batch/saved-matter';
import { KeypadPanel } from '@app/measure/checks/panel/keypad-panel';
import { PanelKeys } from '@app/measure/checks/panel/panel-keys.component';
import { PanelRow } from '@app/measure/checks/panel/panel-row.directive';
import { ImagesCameraComponent } from '@app/media/camera/images-camera.component';
import { settings } from '@app/settings';
import { DateField } from '@app/widgets/dates/date-field.component';
import { ChoiceField } from '@app/widgets/form/choice-field.component';
import { joinedRegion, pathTo } from '@app/widgets/form/choose-region';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { notLoaded } from '@app/widgets/loading/not-loaded';
import { openPicker } from '@app/widgets/picker/open-picker';
import { SimpleSelectTreeComponent } from '@app/widgets/tree/simple-select-tree.component';
import { EQUIPMENT_RULES, EquipmentAcceptance } from './equipment-acceptance';
import { EquipmentPeople, type Option } from './equipment-people';
import type { LocalBiz524288 } from './store/local-biz524288';

interface MachineOption extends Option {
  hoistingName: string;
  model: string | null;
  since: string;
}

/** The `flags` of a library whose machines must be filed. */
const NEEDS_FILING = 1;
/** How long the form waits for the register of machines, and for the phone's keyboard to rise, in milliseconds. */
const REGISTER_TIME = 3000;
const KEYBOARD_TIME = 300;

/** The form of one acceptance of a machine. It closes its page when that is saved or discarded. */
@Component({
  selector: 'security-batchs-checks',
  imports: [
    ChoiceField,
    DateField,
    FormsModule,
    ImagesCameraComponent,
    IonButton,
    LoadState,
    PanelKeys,
    PanelRow,
    SimpleSelectTreeComponent,
  ],
  templateUrl: './security-batchs-checks.component.html',
  styleUrl: '../../measure/checks/panel/check-panel.css',
})
export class SecurityBatchsChecksComponent extends KeypadPanel {
  declare local: LocalBiz524288;
  /** Names the acceptance when a saved one is meant. */
  @Input() init?: { batchId?: string };

  people = new EquipmentPeople([]);
  /**
   * Empty when neither the phone nor the server has given a register; the filing number is then
   * typed and not picked.
   */
  dangerousNewDevice: MachineOption[] = [];

  @ViewChild(SimpleSelectTreeComponent) readonly simpleSelectTree!: SimpleSelectTreeComponent;

  declare protected batches: EquipmentAcceptance;
  protected readonly rules = EQUIPMENT_RULES;
  protected override readonly savedText = '离线数据保存成功，稍后请上传离线数据。';
  protected readonly fieldTypes = CustomFieldType;

  private readonly network = inject(NetworkService);
  /** What the form said when it had opened. */
  private before?: Promise<string>;

  get batch(): EquipmentBatch {
    return this.entry!.batch;
  }

  get forms(): CustomField[] {
    return this.batches.forms;
  }

  get needsFiling(): boolean {
    return this.data.event.library.flags === NEEDS_FILING;
  }

  /** The package's own region is no part. */
  get partName(): string {
    const { id, name } = this.data.event.region;
    return id === stageOf(id) ? '' : name;
  }

  openRegionSelect(): void {
    const { event } = this.data;
    this.local.regions
      .findAll()
      .pipe(
        concatMap((all) => this.simpleSelectTree.open(all, [], pathTo(all, event.region.id), '验收部位')),
        map(({ selected }) => joinedRegion(selected)),
        filter(Boolean),
      )
      .subscribe({
        next: (region) => {
          // Takes effect at once in the shared check input, from which the acceptance reads the
          // part when it saves.
          if (region.id !== event.region.id) event.region = region;
        },
        error: notLoaded(),
      });
  }

  chooseMachine(): void {
    this.pick('备案编号', this.dangerousNewDevice, this.batch.projectLastUser).subscribe((machine) => {
      // Taking the mark away leaves the earlier machine in place, unlike with units and teams,
      // where it clears the choice. The four fields below describe one machine and must change
      // together.
      if (!machine) return;
      this.batch.projectLastUser = machine.id;
      this.batch.projectLastUserName = machine.hoistingName;
      this.batch.projectLastResult = machine.model;
      this.batch.projectLastResultStatusDescription = machine.since;
    });
  }

  chooseOption(field: CustomField): void {
    const inputs = (field.option ?? []).map((text) => ({
      type: 'radio' as const,
      label: text,
      value: text,
      checked: text === field.value,
    }));
    this.dialogs.prompt<string>(inputs, { header: field.name }).subscribe((text) => (field.value = text));
  }

  chooseUnit(): void {
    const { people } = this;
    // `setUnit` also proposes the first person of the new unit. Picking the same unit again
    // changes nothing, so a person chosen by hand is kept.
    this.pick('责任单位', people.construtorUnits, people.singleUnit?.id).subscribe((unit) => people.setUnit(unit));
  }

  chooseTeam(): void {
    const { people } = this;
    this.pick('班组', people.construtorUnits2, people.singleUnit2?.id).subscribe((team) => people.setTeam(team));
  }

  chooseLiability(): void {
    const { people } = this;
    // The people offered are those of the chosen unit, so without a unit there is no list to show.
    if (!people.singleUnit) return toast('请先选择责任单位');
    this.pick('责任人', people.singleUnit.persons, people.singleCon?.id).subscribe((one) => (people.singleCon = one));
  }

  chooseRelevant(): void {
    const { people } = this;
    if (!people.singleUnit2) return toast('请先选择班组');
    this.pick('相关人', people.singleUnit2.persons, people.singleCon2?.id).subscribe(
      (one) => (people.singleCon2 = one),
    );
  }

  /** The phone's keyboard takes the place of the app's, and must not cover what is typed. */
  focused({ target }: Event): void {
    if (!(target instanceof HTMLInputElement)) return;
    this.hideKeyboard();
    // The keyboard needs time to rise; scrolling at once would measure the page before it has
    // shrunk.
    this.timers.later(KEYBOARD_TIME, () => target.scrollIntoView({ block: 'nearest' }));
  }

  /** Begins the saving. Only one project may keep data from the supervision station, so only there the user is asked. */
  wnerType(): void {
    const mayKeepBack = projectOf(this.data.event.region.id) === settings.ownerTypeProject;
    // Other projects get the value 0 without a question and go the same way from here on.
    (mayKeepBack ? askOwnerType(this.dialogs) : of(0)).subscribe((isownerType) => {
      // The form may have lost its entry while the question was open, and the `batch` getter would
      // then fail.
      if (!this.entry) return;
      this.batch.isownerType = isownerType;
      this.dataitems().catch(notLoaded());
    });
  }

  /** Checks the acceptance and saves it. */
  async dataitems(): Promise<void> {
    // A number of nothing but spaces counts as missing. The message asks to pick when there are
    // machines to pick from, and to type otherwise.
    if (this.needsFiling && !this.batch.projectLastUser?.trim())
      return toast(this.dangerousNewDevice.length ? '请选择备案编号' : '请输入备案编号');
    // At least one photo is required, whatever the result of the acceptance.
    if (!(await this.photoGroups(this.entry!)).length) return toast('请拍摄验收照片');
    this.store(() => this.nav.close());
  }

  override cancel(): void {
    super.cancel(false, () => this.nav.close());
  }

  /** Lets the user go; asks first when that costs what he has entered. */
  async leave(go: () => void): Promise<void> {
    const { entry } = this;
    // Calls the base method and not the `cancel` above, which would close the page instead of
    // running `go`.
    if (entry && (await this.loses(entry))) return super.cancel(false, go);
    // A camera that was opened in vain has kept the form.
    if (entry) await this.batches.discard(entry).catch(Velmor.error());
    go();
  }

  protected override async loses({ restored }: BatchEntry): Promise<boolean> {
    const { before } = this;
    // A restored draft counts as input from the start. Otherwise the form is compared with its
    // first state: a part changed and then changed back gives the same text, so nothing is asked.
    // If the user leaves before the first state was noted, nothing counts as lost.
    return !!restored || (!!before && (await this.entered()) !== (await before));
  }

  protected get answering(): Answering {
    return this.people.answering;
  }

  protected override batchesOf(roleType: number): EquipmentAcceptance {
    return new EquipmentAcceptance(this.local, this.data, roleType, this.init?.batchId);
  }

  protected async initUnit({ batch, answering, isNew }: BatchEntry): Promise<void> {
    // An id was given, yet no saved record was found under it. Going on would quietly start a new
    // acceptance in its place, so the page closes.
    if (this.init?.batchId && isNew) {
      toast('该记录已上传或已删除');
      this.shut();
      return this.nav.close();
    }
    // Read side by side, since the register may have to come from the server and can take seconds.
    const [partners, machines] = await Promise.all([
      firstValueFrom(this.local.constructionUser.findAll()),
      firstValueFrom(this.machines()),
    ]);
    this.dangerousNewDevice = machines.map(machineOption);
    // What the batch says about the people wins over `answering`, as it is spread last. Passing
    // `undefined` for a new acceptance makes `EquipmentPeople` propose the first unit.
    this.people = new EquipmentPeople(partners, isNew ? undefined : { ...answering, ...responsibilityOf(batch) });
    if (!this.people.construtorUnits.length) toast('当前部位及工序未配置施工单位，无法录入!');
    // The rows make their first points as they are drawn.
    this.timers.later(0, () => (this.before = this.entered()));
  }

  /**
   * Puts all that the user can change into one text, to be compared with a later one. It reads the
   * entry as it is at the time of the call.
   */
  private async entered(): Promise<string> {
    const { batch, groupId, targetValues } = this.entry!;
    const { data, forms, people } = this;
    // Points without a value are left out, so the empty ones that the rows add by themselves do
    // not look like input.
    const found = targetValues.map(({ values }) =>
      values.filter(hasValue).map((point) => [point.values, point.result]),
    );
    const fields = JSON.stringify([data.event.region.id, batch, forms, found, people.answering]);
    // The ids of the photos are added to the text, so taking or deleting one counts as a change
    // even if no field was touched.
    const photos = await firstValueFrom(this.local.files.findAll(({ group }) => group === groupId));
    return fields + photos.map(({ id }) => id).join();
  }

  /** An empty register is asked for again. Without an answer the filing number is typed. */
  private machines(): Observable<RegisteredMachine[]> {
    const table = this.local.localDangerousNewDevice;
    const fromServer = () =>
      table.download().observe.pipe(
        timeout(REGISTER_TIME),
        catchError(() => of([])),
      );
    // Rows on the phone are used as they are, and so is an empty table when the phone is offline.
    // Online, an empty table leads to a download; a failure or a wait of more than three seconds
    // gives an empty list, so the form opens all the same.
    return table
      .findAll()
      .pipe(concatMap((rows) => (rows.length || !this.network.modeIsOnline() ? of(rows) : fromServer())));
  }

  /** Yields nothing chosen when the user takes the mark away. */
  private pick<Item extends Option>(title: string, items: Item[], selectIds?: string): Observable<Item | undefined> {
    const data = items.map(({ id, name }) => ({ id, name }));
    return openPicker(this.nav, 'SimpleSelectPage', { title, data, selectIds, isPop: true }).pipe(
      map(([picked]) => items[data.indexOf(picked)]),
    );
  }
}

/**
 * The filing number is both id and name. The batch stores it in `projectLastUser`, by which the
 * picker marks the machine again. A machine without details gets `null` as its model.
 */
const machineOption = ({ machineNumber, libCategoryName, details, name }: RegisteredMachine): MachineOption => ({
  id: machineNumber,
  name: machineNumber,
  hoistingName: libCategoryName,
  model: details?.[0]?.value ?? null,
  since: name,
});
