/*
 * Keeps the unit, team, persons, size and range of the open batch for a check panel. `initUnit`
 * fills them from the batch, the package's partners and what the stage remembers; the choosers
 * change them, `answering` turns them into the fields of a batch, and `saved` remembers them for
 * the next one. A subclass supplies the proposal and `submit`, and `valid` holds back a batch that
 * lacks something. The range is also part of the batch's name, so both change together in
 * `rename`.
 */
import { Directive, ElementRef, ViewChild } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { concatMap, EMPTY, firstValueFrom, forkJoin, of } from 'rxjs';
import { stageOf } from '@app/api/region-ids';
import type { LibraryExtendField, LibraryExtendForm } from '@app/api/v2/checks/batch.model';
import type { PartnerUnit } from '@app/api/v2/organisation/partner.model';
import { RegionType } from '@app/api/v2/organisation/region.model';
import { LocalTable } from '@app/core/local/local-table';
import { copyRecord } from '@app/core/local/storage/copy-record';
import { toast } from '@app/core/toast';
import { Velmor } from '@app/core/velmor';
import type { Answering, BatchEntry } from '@app/measure/checks/batch/batch-entry.model';
import { rangeText } from '@app/measure/checks/batch/batch-range';
import { KeypadPanel } from '@app/measure/checks/panel/keypad-panel';
import { PanelFields } from '@app/measure/checks/panel/panel-fields.component';
import { PanelKeys } from '@app/measure/checks/panel/panel-keys.component';
import { PanelRow } from '@app/measure/checks/panel/panel-row.directive';
import { scrollIntoPanel } from '@app/measure/checks/scroll-into-panel';
import { placeRemark } from '@app/media/camera/remark/photo-remark';
import { RemarkImagesCameraComponent } from '@app/media/camera/remark/remark-images-camera.component';
import { SubTitleComponent } from '@app/widgets/display/sub-title.component';
import { GroupUnitSelectService } from '@app/widgets/people/group-unit-select.service';
import { faceBits, namedParts, type AcceptedPart } from '../choosers/building-faces';
import { chooseRange } from '../choosers/choose-range';
import { BatchChoice } from '../lists/batch-choice.component';
import { MeasureBatchsChecksListNewComponent } from '../lists/measure-batchs-checks-list-new.component';
import { MeasureBatchsChecksListComponent } from '../lists/measure-batchs-checks-list.component';
import { RoleBatchsChecksListComponent } from '../lists/role-batchs-checks-list.component';
import { BatchHead } from './batch-head.component';
import {
  joinedPerson,
  personsInCharge,
  proposeByJob,
  SUBCONTRACTOR,
  unitName,
  type BatchPeople,
  type Known,
  type Person,
  type RememberedPeople,
  type Unit,
} from './batch-people';
import { BatchSummary } from './batch-summary.component';
import { capacityForm, capacityText } from './capacity-form';

/** What the screens of these panels are made of. */
export const PARTNER_PARTS = [
  BatchChoice,
  BatchHead,
  BatchSummary,
  IonButton,
  MeasureBatchsChecksListComponent,
  MeasureBatchsChecksListNewComponent,
  PanelFields,
  PanelKeys,
  PanelRow,
  RemarkImagesCameraComponent,
  RoleBatchsChecksListComponent,
  SubTitleComponent,
];

const CAMERA_AND_ALBUM = 3;

const NO_PHOTO = '请拍摄附件照片';

const failed = () => Velmor.error(() => toast('加载失败'));
/**
 * Members and teams are not remembered: a later proposal finds them again in the package by the
 * unit's id.
 */
const bare = (unit?: Unit) => unit && { id: unit.id, name: unit.name, aliasName: unit.aliasName };

/** A check panel that takes its units and persons from the package's partners, and remembers them for the stage. */
@Directive()
export abstract class PartnerPanel extends KeypadPanel implements BatchPeople {
  /**
   * With `hasFormModel`, `singleCon` is the subcontractor and `relevant` its person in charge.
   * Otherwise they are a team of the unit and those who are told.
   */
  singleUnit?: Unit;
  singleCon?: Unit;
  liability?: Person;
  relevant?: Person;
  /** The form of the batch's size. */
  libExtents?: LibraryExtendForm;
  /** Written on the photos. */
  remark = '';
  /** What the rows 批次范围 and 检验批容量 show. */
  range = '';
  capacity = '';

  /**
   * A missing setting gives NaN, and NaN and 0 both fall back to 3.
   */
  readonly sourceType: number = Number(Velmor.config.get('biz16384:sourceType')) || CAMERA_AND_ALBUM;

  /** Below all rows, where it may be out of sight. */
  @ViewChild('photos', { read: ElementRef }) private readonly photos?: ElementRef<HTMLElement>;
  /**
   * Holds one record for each stage under the stage's id; `initUnit` reads it and `saved` writes
   * it.
   */
  private readonly cache = new LocalTable<RememberedPeople>('biz16384-cache-tags');

  /** A main contractor and a subcontractor take the place of unit and team, and the batch has a size. */
  abstract get hasFormModel(): boolean;

  abstract submit(): void;

  /** Picks the responsible unit, or with 2 the subcontractor. */
  chooseDanwei(partnerType?: number): void {
    if (this.isReview) return;
    const isSub = partnerType === SUBCONTRACTOR;
    const before = isSub ? this.singleCon : this.singleUnit;
    // Without a type the whole list is offered.
    const ofType = (units: PartnerUnit[]) =>
      of(units.filter((unit) => !partnerType || unit.partnerType === partnerType));
    this.picker.openAccountabilitys(before?.id, ofType).subscribe(([unit]) => {
      // Picking the same unit again must not clear its team and persons.
      if (unit?.id === before?.id) return;
      // What belonged to the former unit goes with it: a new subcontractor drops `relevant`, a new
      // responsible unit drops `singleCon` and `liability`. Otherwise the batch could name a team
      // of another unit.
      if (isSub) [this.singleCon, this.relevant] = [unit, undefined];
      else [this.singleUnit, this.singleCon, this.liability] = [unit, undefined, undefined];
    });
  }

  /** Asks for the team (班组). */
  chooseBanzu(): void {
    const { singleUnit } = this;
    if (this.isReview) return;
    if (!singleUnit) return toast('请选择施工单位');
    // A unit that the batch names but the package has lost consists of an id and a name only, so
    // it ends here as well.
    if (!singleUnit.teams?.length) return toast('所选择责任单位暂无班组');
    // The list is cut down to the chosen unit, so no team of another one can be picked.
    this.picker
      .openTeams(this.singleCon?.id, (units) => of(units.filter(({ id }) => id === singleUnit.id)))
      .subscribe(([team]) => (this.singleCon = team));
  }

  chooseRelevant(): void {
    // Several persons become one, with numbers and names joined by ",". An empty choice clears the
    // field.
    this.picker.openRelevants(this.relevant?.id).subscribe((persons) => (this.relevant = joinedPerson(persons)));
  }

  /** Picks the main contractor's person in charge. */
  openZbzrr(): void {
    if (!this.singleUnit) return toast('请选择施工单位');
    if (!this.singleUnit.members?.length) return toast('总包单位未配置人员');
    // Of the members, only those whose job contains 负责人 are offered.
    this.picker
      ._simpleSelect('总包单位负责人', personsInCharge(this.singleUnit), this.liability?.id)
      .subscribe(([person]) => (this.liability = person));
  }

  /** Picks the subcontractor's person in charge. */
  openfbzrr(): void {
    if (!this.singleCon) return toast('请选择分包单位');
    if (!this.singleCon.members?.length) return toast('分包单位未配置人员');
    this.picker
      ._simpleSelect('分包单位负责人', personsInCharge(this.singleCon), this.relevant?.id)
      .subscribe(([person]) => (this.relevant = person));
  }

  /** Edits the batch's size. */
  openInput(): void {
    const { libExtents: form, entry } = this;
    // There is no form without `hasFormModel`, nor when the library's form has no fields.
    if (!form || !entry) return toast('该检验批未配置检验批容量');
    // The dialog works on a copy, so the batch's own fields change only with its answer. The
    // answer must hold the fields in the same order, because they are matched by index.
    this.nav
      .modal(() => import('../choosers/input-16384.component'), { data: copyRecord(form.fields) })
      .subscribe((fields: LibraryExtendField[]) => {
        // In place: the rows under 基本信息 may show the same fields.
        form.fields.forEach((field, index) => (field.value = fields[index].value));
        this.capacity = capacityText(form);
      });
  }

  chooseBatchRange(): void {
    const entry = this.entry!;
    if (entry.isReview) return toast('复验时不能修改批次范围');
    // `withoutRange` has to run before `rename` replaces `range`, as it finds the old end of the
    // name by the old text. With the range 3层 the name "1-5轴-3层" is cut to "1-5轴", and a new range
    // 4层 makes it "1-5轴-4层".
    chooseRange(this.nav, entry).subscribe(() => this.rename(entry, this.withoutRange(entry)));
  }

  chooseFaces(): void {
    const entry = this.entry!;
    const { region } = entry.selection.event;
    const checked = namedParts(nameOf(entry), region.name);
    // The drawing may belong to a region above this one, whose id is then the beginning of this
    // id. An empty id is left out because it would fit every region.
    this.local.geo
      .find(({ id }) => id && region.id.startsWith(id))
      .pipe(
        concatMap((geo) => {
          // Without a drawing, `EMPTY` ends the stream with no value, so batch and name stay as
          // they are.
          if (geo) return this.nav.modal(() => import('../choosers/measure-batchs-faces.component'), { geo, checked });
          toast('此楼栋未画部位');
          return EMPTY;
        }),
      )
      .subscribe({
        next: (parts: AcceptedPart[]) => {
          // Where the configuration has `epc`, `missingChoice` demands this value, so choosing the
          // parts is what lets such a batch through.
          entry.batch.opinion = faceBits(parts);
          this.rename(entry, parts.map(({ name }) => name).join(','));
        },
        error: failed(),
      });
  }

  /** Calls `onValid` when the batch is complete; otherwise says what it lacks first. Either flag lets any batch pass. */
  valid(onValid: () => void, lenient = false, skip = false): void {
    const { entry } = this;
    if (!entry) return;
    if (lenient || skip) return onValid();
    // The checks run in a fixed order, choices before values before photos, and stop at the first
    // one that fails.
    const missing = this.missingChoice(entry);
    if (missing) return toast(missing);
    if (!this.hasAllValues()) return;
    // The results must be fresh before the photos are looked at, since a subclass may ask for
    // photos only where a target passes.
    this.checkResult();
    this.photoGroups(entry).then((groups) => {
      const lacking = this.missingPhotos(entry, groups);
      // Reading the photos takes time, and another batch may be open by now. `onValid` would then
      // act on the wrong one, so it is not called.
      if (!lacking) return entry === this.entry && onValid();
      toast(lacking);
      if (lacking === NO_PHOTO && this.photos) scrollIntoPanel(this.photos.nativeElement);
    }, failed());
  }

  /** Saves the batch with the chosen units and persons. */
  dataitem(done?: () => void): void {
    this.store(done);
  }

  protected get answering(): Answering {
    const { singleUnit, singleCon, liability, relevant } = this;
    // A unit goes by its alias where it has one, so the name stored with the batch is the one that
    // the user saw.
    const units = { accountabilityUnitId: singleUnit?.id, accountabilityUnitName: unitName(singleUnit) };
    const team = { teamId: singleCon?.id, teamName: unitName(singleCon) };
    const persons = {
      liabilityId: liability?.id,
      liabilityName: liability?.name,
      relevantId: relevant?.id,
      relevantName: relevant?.name,
    };
    return { ...units, ...team, ...persons };
  }

  /** The unit, its team and the persons, where they don't go by their jobs. */
  protected abstract propose(known: Known, entry: BatchEntry): Promise<BatchPeople>;

  protected async initUnit(entry: BatchEntry): Promise<void> {
    const { region, library, tags, remark = '' } = entry.selection.event;
    // `forkJoin` answers only when both sources have completed, so the proposal never runs with
    // the units alone. A stage without a record leaves `remembered` empty, which the code below
    // allows for.
    const [units, remembered] = await firstValueFrom(
      forkJoin([this.picker.getAccountabilitys(), this.cache.get(stageOf(region.id))]),
    );
    // Above a drawing the work area offers a unit of its own.
    const onDrawing = this.data.marker && !this.data.chosenRegion ? tags?.contractor : undefined;
    // Only the unit is replaced. The remembered team stays in the record, but `proposeWithTeam`
    // uses it only if the proposed unit has it too.
    const accountabilityUnit = onDrawing ?? remembered?.accountabilityUnit;
    const hasTeam = this.hasFormModel || !this.local.config.ignoreteam;
    // A review or a batch with saved targets gets no new team, but one that it names is kept. The
    // setting `ignoreteam` has no effect with `hasFormModel`, where the subcontractor takes the
    // team's place.
    const keepsTeam = !hasTeam || entry.isReview || !!entry.savedTargets;
    const known = {
      units,
      remembered: { ...remembered, accountabilityUnit },
      point: entry.answering,
      batch: entry.core,
      keepsTeam,
    };
    // By job, the units and the remembered people are enough. Otherwise the subclass may first
    // look up more, so its proposal is awaited.
    const people = this.hasFormModel ? proposeByJob(known) : await this.propose(known, entry);
    ({ singleUnit: this.singleUnit, singleCon: this.singleCon } = people);
    ({ liability: this.liability, relevant: this.relevant } = people);

    // `capacityForm` adds a missing form to the library's record, so it is called only for a batch
    // that has a size.
    this.libExtents = this.hasFormModel ? capacityForm(entry.library, library.form) : undefined;
    // Without a form this gives an empty text, so the size of the batch opened before does not
    // stay on screen.
    this.capacity = capacityText(this.libExtents);
    this.range = rangeText(entry.batch.batchRegionShipsDto, entry.batchRang);
    this.remark = this.photoRemark(remark, region.name);
  }

  protected photoRemark(above: string, place: string): string {
    return placeRemark(above + place);
  }

  /** The id of the user's enterprise, when it works at the batch's place. */
  protected enterpriseAt({ batch }: BatchEntry): string | undefined {
    const enterprise = this.auth.current()?.enterprise;
    // A region of the enterprise fits when its id occurs within the batch's region id. A user
    // without an enterprise, or one without regions, gives undefined and thus no hint.
    return enterprise?.regions?.some(({ id }) => batch.regionId.includes(id)) ? enterprise.id : undefined;
  }

  /**
   * Gives the message for the first choice that is missing, or undefined when there is none. The
   * unit comes before the parts of the building.
   */
  protected missingChoice({ batch }: BatchEntry): string | undefined {
    if (!this.singleUnit) return '请选择责任单位';
    return this.local.config.epc && !batch.opinion ? '请选择部位' : undefined;
  }

  protected missingPhotos({ groupId }: BatchEntry, groups: string[]): string | undefined {
    // One group whose name contains the batch's group id is enough.
    return groups.some((group) => group.includes(groupId)) ? undefined : NO_PHOTO;
  }

  protected override async saved({ batch }: BatchEntry): Promise<void> {
    const { singleUnit, singleCon, liability, relevant } = this;
    const units = { accountabilityUnit: bare(singleUnit), teams: bare(singleCon) };
    // All batches of a stage share this record, so the one saved last decides the next proposal.
    // By job, `teams` holds the subcontractor, and `proposeByJob` looks for it there.
    await firstValueFrom(this.cache.addOrUpdate({ id: stageOf(batch.regionId), ...units, liability, relevant }));
  }

  private get picker(): GroupUnitSelectService {
    return new GroupUnitSelectService(this.nav, this.local);
  }

  /** A batch is named by its parts or its description, and by its range. */
  private rename(entry: BatchEntry, parts: string): void {
    const { batch, core, batchRang } = entry;
    // The range is set first because `nameEnd` reads it.
    this.range = rangeText(batch.batchRegionShipsDto, batchRang);
    // Both records get the name. `nameOf` prefers that of `core`, so with a change in `batch`
    // alone the next renaming would start from the old name.
    batch.name = core.name = parts + this.nameEnd(entry);
  }

  private nameEnd({ selection }: BatchEntry): string {
    const { name, regionType } = selection.event.region;
    // A room is named by itself even if a range is set. Elsewhere the region's name stands in only
    // while the range is empty.
    return `-${(regionType !== RegionType.Room && this.range) || name}`;
  }

  /** Nothing else goes from the name: a description may hold a "-" of its own, as in "1-5轴". */
  private withoutRange(entry: BatchEntry): string {
    const [name, end] = [nameOf(entry), this.nameEnd(entry)];
    // The end holds at least the "-", so the slice never gets a length of 0, which would empty the
    // name. A name with another end, such as one that the user typed, stays whole.
    return name.endsWith(end) ? name.slice(0, -end.length) : name;
  }
}

/** What the user has typed comes first. */
const nameOf = ({ core, batch }: BatchEntry) => core.name || batch.name;
