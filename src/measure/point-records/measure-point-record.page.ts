/*
 * Edits the record of one photo point in a form of its own. `ngOnInit` finds the stored record of
 * the marker or makes a new one, and copies it into the form; record and selection stay as they
 * are until `ok` has `confirmRecord` write the form back. Meanwhile `photos` watches the form for
 * changes and keeps it. The first photo count given to `imageLen` decides whether the camera opens
 * by itself and whether `ok` insists on a photo.
 */
import { Component, ViewChild, inject, type OnInit } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { tap } from 'rxjs';
import { onOnePath } from '@app/api/region-ids';
import { PointResult, type TargetValuePoint } from '@app/api/v2/checks/batch.model';
import { regionsOf, type UnitDivision } from '@app/api/v2/organisation/partner.model';
import { RegionType } from '@app/api/v2/organisation/region.model';
import { Dialogs } from '@app/core/dialogs';
import { notSaved } from '@app/core/local/local-table';
import type { LocalMeasure } from '@app/core/local/modules/local-measure';
import { Navigator } from '@app/core/navigator';
import { toast } from '@app/core/toast';
import { ImagesCameraComponent } from '@app/media/camera/images-camera.component';
import { DaysSelectComponent } from '@app/widgets/filter/days-select.component';
import { UnsavedChanges } from '@app/widgets/form/unsaved-changes';
import { loader } from '@app/widgets/loading/loader';
import { notLoaded } from '@app/widgets/loading/not-loaded';
import { PageHeader } from '@app/widgets/page-header.component';
import { ChoicePopoverPage } from '@app/widgets/popover/choice-popover.page';
import type { BatchSelection, SelectedMarker } from '../select/batch-selection.model';
import { checkLogOf, confirmRecord, findRecord, formOf, newRecord, type PointRecordForm } from './point-record';

/** What a business lets the user choose; without them a record is a problem that must be put right. */
const CameraFlag = { RecordType: 1, RectifyType: 2 } as const;

/**
 * Both values that `formOf` gives to `danger` must be listed here, because the getter `recordType`
 * relies on finding one.
 */
const RECORD_TYPES = [
  { text: '优秀做法', value: '1' },
  { text: '问题项', value: '0' },
];
/**
 * On confirming, the chosen text becomes the record's result as a number, so "2" is stored as 2.
 * The getter `rectifyType` relies on finding the form's value here.
 */
const RECTIFY_TYPES = [
  { text: '选改项', value: '2' },
  { text: '必改项', value: '4' },
];

/** What was found at a photo point. The matter changes only with 确定, which answers true; the opener saves it. */
@Component({
  selector: 'measure-point-record',
  imports: [DaysSelectComponent, FormsModule, ImagesCameraComponent, IonButton, IonContent, IonFooter, PageHeader],
  templateUrl: './measure-point-record.page.html',
  styles: `
    images-camera {
      display: block;
      padding: 12px var(--gap);
      background: var(--surface);
    }
  `,
})
export default class MeasurePointRecordPage implements OnInit {
  /**
   * This field and the next two must be set before `ngOnInit`, which reads them unchecked.
   */
  local!: LocalMeasure;
  marker!: Omit<SelectedMarker, 'tag'>;
  data!: BatchSelection;

  record!: TargetValuePoint;
  form!: PointRecordForm;
  isNew = false;
  regionName = '';
  readonly construtorUnits = loader(() => this.findUnits(), []);

  protected readonly CameraFlag = CameraFlag;
  @ViewChild(ImagesCameraComponent) private readonly camera!: ImagesCameraComponent;
  @ViewChild(DaysSelectComponent) private readonly days!: DaysSelectComponent;
  private readonly nav = inject(Navigator);
  private readonly dialogs = inject(Dialogs);
  /**
   * The files are reached through a function because `local` is not yet assigned when this
   * initializer runs.
   */
  protected readonly photos = new UnsavedChanges(() => this.local.files);
  private isCounted = false;
  private needsPhoto = true;

  ngOnInit(): void {
    const stored = findRecord(this.data, this.marker.id);
    this.isNew = !stored;
    // A new record lives only in this page at first; `confirmRecord` is what puts it among the
    // values of a target.
    this.record = stored ?? newRecord(this.data, this.marker, this.local.batchType);
    this.form = formOf(this.record);
    // Where there is no unit yet, one is proposed.
    const hasUnit = !!this.form.singleUnit;
    // `hasUnit` is fixed before the units are loaded. For a form that began without a unit the
    // second part is thus false throughout, and the proposal that `findUnits` fills in later does
    // not count as a change by the user.
    const told = ({ singleUnit, ...form }: PointRecordForm) => [form, hasUnit && singleUnit];
    this.photos.watch(() => told(this.form));
    // The user marks the place of a new one anew.
    const { region, library } = this.data.event;
    // A new record gets a fresh id at each opening, by which a kept form could not be found again.
    // It is therefore filed under region and library, as in "r1|l1", and a stored record under its
    // own id.
    const of = stored?.id ?? `${region.id}|${library.id}`;
    this.photos.keep(this, 'form', { of, isNew: this.isNew, group: ({ groupId }) => groupId, told });
    this.regionName = this.data.event.regionPath
      .filter(({ regionType }) => regionType !== RegionType.Outdoor)
      .map(({ name }) => name)
      .join('');
    this.construtorUnits.load();
  }

  get targetName(): string {
    return this.data.event.targets.find(({ id }) => id === this.form.targetId)?.name ?? '';
  }

  get recordType(): string {
    return RECORD_TYPES.find(({ value }) => value === this.form.danger)!.text;
  }

  get rectifyType(): string {
    return RECTIFY_TYPES.find(({ value }) => value === this.form.danger1)!.text;
  }

  /** What is stored is a problem, not an excellent practice. */
  get isProblem(): boolean {
    // Reads the record and not the form, so it does not follow the type while the user edits. A
    // new record has type 0 and is no problem yet.
    return this.record.recordType > PointResult.Pass;
  }

  hasCameraFlag(bits: number): boolean {
    // All the asked bits must be set: flags of 2 answer false both for 1 and for 3, flags of 3
    // answer true for either.
    return (this.local.config.cameraFlags & bits) === bits;
  }

  unitLabel({ id, name }: Pick<UnitDivision, 'id' | 'name'>): string {
    // The form's unit holds just id and name, so the code is looked up among the loaded units; a
    // unit that is not among them is shown by its bare name.
    const contractCode = this.construtorUnits.value.find((unit) => unit.id === id)?.contractCode;
    return contractCode ? `${name}(${contractCode})` : name;
  }

  chooseTarget(): void {
    const choices = this.data.event.targets.map(({ id, name }) => ({ text: name, value: id }));
    this.dialogs.choose(choices, '检查项').subscribe((id) => (this.form.targetId = id));
  }

  /** Asks for one of the two types. */
  dangerChange(type: 'danger' | 'danger1'): void {
    const asked =
      type === 'danger'
        ? this.dialogs.choose(RECORD_TYPES, '记录类型')
        : this.dialogs.choose(RECTIFY_TYPES, '整改类型');
    asked.subscribe((value) => (this.form[type] = value));
  }

  chooseUnit(event: Event): void {
    const units = this.construtorUnits.value;
    if (!units.length) return toast('该部位没有可选的整改单位');
    // These names may carry the contract code. The answer is therefore traced back to its unit by
    // id, since keeping the chosen item itself would put the code into the unit name of the
    // record.
    const items = units.map((unit) => ({ id: unit.id, name: this.unitLabel(unit) }));
    this.dialogs
      .popover(event, ChoicePopoverPage, { items, item: this.form.singleUnit })
      .subscribe((chosen) => (this.form.singleUnit = bareUnit(units.find(({ id }) => id === chosen.id))));
  }

  openDaysSelect(): void {
    this.days.open(this.form.timeLimit, '选择时限').subscribe(({ selected }) => (this.form.timeLimit = selected));
  }

  /** A record begins with its photo: a new one that gets none is given up. */
  imageLen(count: number): void {
    // Only the first count decides; later ones, as photos come and go, must not open the camera
    // again. A stored record that begins with 0 sets `needsPhoto` to false, so `ok` accepts it
    // without a photo here.
    if (this.isCounted) return;
    this.isCounted = true;
    // Those of a record of the server lie there.
    this.needsPhoto = this.isNew || count > 0;
    // A restored form does not open the camera by itself. Without a photo only a new record closes
    // the page, answering false; a stored one stays open.
    if (!count && !this.photos.isRestored)
      this.camera.addPhoto((isTaken) => isTaken || (this.isNew && this.nav.close(false)));
  }

  viewLog(): void {
    // The log is built from the stored record, so a description still being typed does not appear
    // in it.
    const detailsDataList = { checkLog: checkLogOf(this.record, this.data.matter) };
    this.nav.push(() => import('./measure-check-log.page'), { local: this.local, detailsDataList });
  }

  ok(): void {
    // Being async, it turns an exception from `confirmRecord` into a rejected promise.
    const confirm = async () => confirmRecord(this.data, this.record, this.form);
    // Counted anew, because photos may have been added or deleted since the first count. The page
    // answers true only after `keptBy` has resolved; when it rejects, `notSaved` takes over and
    // the page stays open.
    this.photos.count().subscribe({
      next: (count) => {
        if (this.needsPhoto && !count) return toast('请先拍照');
        this.photos.keptBy(confirm).then(() => this.nav.close(true), notSaved());
      },
      error: notLoaded(),
    });
  }

  close(): void {
    this.photos.leave();
  }

  /** Those that answer for the region, for one above it or for a part of it. */
  private findUnits() {
    // The first unit found is the proposal. It is set with `??=`, so a unit already in the form
    // stays.
    const { id } = this.data.event.region;
    return this.local.regionPartner
      .findAll((unit) => regionsOf(unit).some((other) => onOnePath(other, id)))
      .pipe(tap(([first]) => (this.form.singleUnit ??= bareUnit(first))));
  }
}

/**
 * Passes undefined through, so an empty list of units proposes nothing. Otherwise it yields the
 * same two fields that `formOf` fills.
 */
const bareUnit = (unit?: UnitDivision) => unit && { id: unit.id, name: unit.name };
