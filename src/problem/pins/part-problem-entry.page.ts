/*
 * Gathers part, problems, level, time limit and responsible people for one pin in a single draft
 * and hands the checked answer to the opener's `write`. ngOnInit fills the draft from the pin's
 * stored points or from defaults, and `people` works on that same draft object. Chosen problems
 * pass through `take`, which may also set level and unit from the first of them; a chosen unit
 * leads on to offerTeam. `ok` checks the photos and the draft before it writes.
 */
import { SlicePipe } from '@angular/common';
import { Component, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { concatMap, forkJoin, map, type Observable } from 'rxjs';
import { PartnerType } from '@app/api/v2/organisation/partner.model';
import type { Region } from '@app/api/v2/organisation/region.model';
import { Dialogs } from '@app/core/dialogs';
import type { LocalMeasure } from '@app/core/local/modules/local-measure';
import { Navigator } from '@app/core/navigator';
import type { HousePart } from '@app/core/values/house-parts';
import { Velmor } from '@app/core/velmor';
import { ImagesCameraComponent } from '@app/media/camera/images-camera.component';
import { DaysSelectComponent } from '@app/widgets/filter/days-select.component';
import { ChoiceField } from '@app/widgets/form/choice-field.component';
import { firstMissing, needs } from '@app/widgets/form/first-missing';
import { responsibleOf, ResponsibleChoice } from '@app/widgets/form/responsible-choice';
import { TimeLimitField } from '@app/widgets/form/time-limit-field.component';
import { UnsavedChanges } from '@app/widgets/form/unsaved-changes';
import { notLoaded } from '@app/widgets/loading/not-loaded';
import { PageHeader } from '@app/widgets/page-header.component';
import { sender } from '@app/widgets/sender';
import { LevelField, ProblemLevel } from '../entry/steps/level-field.component';
import { ResponsibleFields } from '../entry/steps/responsible-fields.component';
import type { PickedProblems } from '../library/problem-category-picker.component';
import { bareLibrary, type ProblemItem } from '../library/problem-tree';
import { defaultTeam, defaultUnit, type Divisions } from './division-defaults';
import { areaOf, partTree } from './part-tree';
import type { PinAnswer, PinPoint } from './pin-record';

/** Only one pin at a time is new. */
const NEW_PIN = 'pin';

/** All that the form says. */
type PinDraft = Omit<PinAnswer, 'part'> & Partial<Pick<PinAnswer, 'part'>>;

/** Asks for the problems at one pin, and closes when they are stored. */
@Component({
  selector: 'part-problem-entry',
  imports: [
    ChoiceField,
    DaysSelectComponent,
    ImagesCameraComponent,
    IonButton,
    IonContent,
    IonFooter,
    LevelField,
    PageHeader,
    ResponsibleFields,
    SlicePipe,
    TimeLimitField,
  ],
  templateUrl: './part-problem-entry.page.html',
})
export default class PartProblemEntryPage implements OnInit {
  local!: LocalMeasure;
  region!: Region;
  /** Of the photos. */
  group = '';
  /** What is stored for the pin. */
  ponits?: PinPoint[];
  /** Has the photos of a new pin, and keeps what is said here with them. */
  opener?: UnsavedChanges;
  /**
   * Gets the complete answer, and the form waits for its promise: it closes after success and
   * stays open when the promise rejects.
   */
  write?: (answer: PinAnswer) => Promise<void>;
  /** How the house is finished: "毛坯", "精装". */
  tag?: string;

  /**
   * The part may be missing as long as the user has not chosen one; `ok` lets no answer through
   * without it.
   */
  draft!: PinDraft;
  parts: HousePart[] = [];
  isExpandPart = true;
  people!: ResponsibleChoice;

  readonly changes = new UnsavedChanges(() => this.local.files);
  /**
   * With this setting the picker gets no local store, and `take` derives level and unit from the
   * chosen problem.
   */
  private readonly singleModel = !!Velmor.config.get('yf:single:problem');
  private readonly nav = inject(Navigator);
  private readonly dialogs = inject(Dialogs);
  private readonly sending = sender();

  ngOnInit(): void {
    const { changes, opener, ponits = [] } = this;
    const [first] = ponits;
    const { type } = areaOf(this.region, this.tag);
    // Offers only parts of the region's type. A stored part of another type is not found below,
    // and the user has to choose again.
    this.parts = (Velmor.config.get('parts') ?? []).filter((part) => part.type === type);
    // The stored description begins with the id of the part: "12-x" gives "12", which is compared
    // as text with String(id). A pin without points starts with no part, no problems, the common
    // level and a limit of "7".
    this.draft = {
      part: this.parts.find(({ id }) => String(id) === first?.description?.split('-')[0]),
      problems: ponits.map(
        ({ targetId, targetName, libraryId, _id, _self }) =>
          ({ id: targetId, name: targetName, libraryId, _id, _self }) as ProblemItem,
      ),
      level: first?.problemLevel ?? ProblemLevel.Common,
      timeLimit: String(first?.timeLimit ?? '7'),
      ...responsibleOf(first),
    };
    changes.watch(() => this.draft);
    // A stored pin keeps its unsaved changes under its own point id. A new pin has no such id yet,
    // so its draft is kept with the opener's, under the fixed NEW_PIN.
    if (first) changes.keep(this, 'draft', { of: first.geomeryPointId, isNew: false, group: () => this.group });
    else if (opener) changes.keepWindow(this, 'draft', opener, NEW_PIN);
    // Made after keep and keepWindow, which get the page and the field's name and so may put a
    // restored draft in place. Built earlier, `people` would go on changing the object that was
    // replaced.
    this.people = new ResponsibleChoice(this.nav, this.local, this.draft, {
      isPop: true,
      unitChosen: () => this.offerTeam(),
    });
    // Reads the draft only now for the same reason: the list of parts starts folded when a part is
    // known, restored or stored.
    this.isExpandPart = !this.draft.part;
  }

  back(): void {
    this.changes.leave(`${this.ponits?.length ? '修改' : '问题'}尚未保存，是否放弃？`);
  }

  toggle(): void {
    this.isExpandPart = !this.isExpandPart;
  }

  selectorParts(): void {
    this.nav
      .modal(() => import('./part-select-modal.page'), { parts: this.parts, selected: this.draft.part })
      .subscribe((part: HousePart) => (this.draft.part = part));
  }

  selectProblems(): void {
    const { local, singleModel } = this;
    const selected = this.draft.problems;
    const params = { selected, singleModel, local: singleModel ? null : local, variant: 'part' as const };
    const picker = () => import('../library/problem-category-picker.component');
    // Both tables are read before the picker opens, because partTree needs them together to build
    // the tree, narrowed by the words for this area. The tree's fields are spread last into the
    // picker's parameters.
    forkJoin([local.libraries.categories.findAll(), local.libraries.findAll()])
      .pipe(
        map(([categories, libraries]) => partTree(categories, libraries, areaOf(this.region, this.tag).words)),
        concatMap((tree) => this.nav.modal(picker, { ...params, ...tree })),
      )
      .subscribe({ next: ({ problems }: PickedProblems) => this.take(problems), error: notLoaded() });
  }

  imageLen(count: number, camera: ImagesCameraComponent): void {
    // The camera opens by itself only for a group without photos, and not after a restored draft
    // or while a picture is being taken. A count of 0 in a fresh form opens it; the same 0 in a
    // restored one leaves it to the user.
    const isDue = !count && !this.changes.isRestored && !camera.filePhoto.isTaking;
    if (isDue) camera.addPhoto();
  }

  isShowPartner(): boolean {
    return this.getNum() > 0;
  }

  getNum(): number {
    return this.draft.problems.length;
  }

  ok(): void {
    const { part, problems, accountabilityUnitId } = this.draft;
    // Asks the table for the photos at this moment, so the check does not depend on a count
    // remembered from the camera.
    this.local.files.query(this.group).subscribe({
      next: (photos) => {
        // The order of the entries is the order in which the user is asked: with a part chosen but
        // neither photo nor problem, the alert is about the photo.
        const missing = firstMissing([
          [part, '请选择部位!'],
          [photos.length, '!请拍照片!'],
          [problems.length, '请选择问题!'],
          needs.unit(accountabilityUnitId),
        ]);
        if (missing) return void this.dialogs.alert(missing);
        // The part is certain here, since the check above has returned without one. The answer is
        // a shallow copy, so it shares its list of problems with the draft.
        const answer = { ...this.draft, part: part! };
        this.sending
          .run(() => this.changes.keptBy(async () => this.write?.(answer)), { failed: '保存失败' })
          .subscribe(() => this.nav.close());
      },
      error: notLoaded(),
    });
  }

  /** The first problem brings its time limit; where only one is chosen, also its level and the unit that answers. */
  private take(problems: ProblemItem[]): void {
    const { draft } = this;
    // Expects at least one problem, because the first is taken apart at once.
    const [{ options, extend }] = problems;
    // Has to be set before `divisions` is asked, because `work` reads the profession from the
    // first problem of the draft. The items are copied with a reduced library, and the picker's
    // own objects stay as they are.
    draft.problems = problems.map(({ _lib, ...item }) => ({ ...item, _lib: _lib && bareLibrary(_lib) }));
    // A problem without options leaves the limit that the form already has.
    if (options) draft.timeLimit = String(options);
    if (!this.singleModel) return;
    // An extend that contains "一般" gives the common level; any other text, or none, gives the
    // urgent one.
    draft.level = extend?.includes('一般') ? ProblemLevel.Common : ProblemLevel.Urgent;
    this.divisions().subscribe({
      next: (divisions) => {
        const unit = defaultUnit(this.work, divisions);
        // Without a unit to suggest, the one already in the form stays.
        if (unit) this.people.setUnit(unit);
      },
      error: notLoaded(),
    });
  }

  /**
   * Relies on the unit being in the draft already when unitChosen calls. Unlike the unit in
   * `take`, the team is handed on even if undefined, so setTeam also hears that none was found.
   */
  private offerTeam(): void {
    this.divisions().subscribe({
      next: (divisions) => this.people.setTeam(defaultTeam(this.draft.accountabilityUnitId!, this.work, divisions)),
      error: notLoaded(),
    });
  }

  /**
   * Worked out at each use, so it follows the problems chosen by then. Only the first one's
   * profession counts; without a profession, the defaults accept a division of any.
   */
  private get work() {
    return { regionId: this.region.id, professionId: this.draft.problems[0]?.professionId };
  }

  /**
   * The keys are those that defaultUnit and defaultTeam take apart. forkJoin needs all three
   * tables: if one read fails, no default is set and the caller's error handler runs.
   */
  private divisions(): Observable<Divisions> {
    return forkJoin({
      professions: this.local.PartnerDivision.findAll(({ type }) => type === PartnerType.Construction),
      regions: this.local.regionDivides.findAll(),
      units: this.local.constructionUser.findAll(),
    });
  }
}
