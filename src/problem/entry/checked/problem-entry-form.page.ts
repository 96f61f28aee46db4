/*
 * Holds the form for one problem inside an inspection's check. The draft is built from the row to
 * edit or from defaults, and region, position, item and description are changed on it alone.
 * Saving checks the draft, makes a changed copy of the matter, writes batch, region note and
 * matter in turn, and last carries the copy over into the matter that was passed in. Deleting
 * takes the same last step with a copy that lacks the problem.
 */
import { Component, ViewChild, inject, type OnDestroy, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonIcon } from '@ionic/angular/ion-icon';
import { concatMap, filter, firstValueFrom, forkJoin, tap, type Observable } from 'rxjs';
import type { LibraryRecord } from '@app/api/v2/checks/library.model';
import type { FileRecord } from '@app/api/v2/files/file.model';
import type { Region } from '@app/api/v2/organisation/region.model';
import type { InspectionLocation } from '@app/api/v2/safety/safety-patrol.model';
import { Dialogs } from '@app/core/dialogs';
import type { CheckedPointRow, InspectionData, InspectionMatter } from '@app/core/inspections/inspection.model';
import type { LocalBizType } from '@app/core/inspections/local-biz-type';
import { keptForms, type KeptForm } from '@app/core/local/kept-forms';
import { Navigator } from '@app/core/navigator';
import { toast } from '@app/core/toast';
import { Velmor } from '@app/core/velmor';
import { markProblem } from '@app/map/drawing/mark-problem';
import { recordPhotoLocation } from '@app/map/position/inspection-locations';
import { ImagesCameraComponent } from '@app/media/camera/images-camera.component';
import { DaysSelectComponent } from '@app/widgets/filter/days-select.component';
import { ChoiceField } from '@app/widgets/form/choice-field.component';
import { bareRegion, chooseRegion } from '@app/widgets/form/choose-region';
import { firstMissing, needs } from '@app/widgets/form/first-missing';
import { responsibleOf, ResponsibleChoice } from '@app/widgets/form/responsible-choice';
import { TimeLimitField } from '@app/widgets/form/time-limit-field.component';
import { UnsavedChanges } from '@app/widgets/form/unsaved-changes';
import { notLoaded } from '@app/widgets/loading/not-loaded';
import { PageHeader } from '@app/widgets/page-header.component';
import { openPicker } from '@app/widgets/picker/open-picker';
import { failureText, sender } from '@app/widgets/sender';
import { CascadeSelectService } from '@app/widgets/tree/cascade-select.component';
import { ProblemItemPickerComponent, type LibraryProblem } from '../../library/problem-item-picker.component';
import { bareLibrary, problemTree, type ProblemItem } from '../../library/problem-tree';
import { infoOf } from '../problem-records';
import { LevelField, ProblemLevel } from '../steps/level-field.component';
import { bareItem, type Position } from '../steps/matter-points';
import { ResponsibleFields } from '../steps/responsible-fields.component';
import { withoutProblem, withProblem, type CheckedDraft, type CheckedProblem } from './checked-problem';

/**
 * Used for a new problem, and for a stored one that has no limit of its own.
 */
const TIME_LIMIT = 7;
const YES_NO = { ok: '是', cancel: '否' };

/** Records or edits a problem of one library in the check of an inspection. After a save it answers the problem's library. */
@Component({
  selector: 'problem-entry-form',
  imports: [
    CascadeSelectService,
    ChoiceField,
    DaysSelectComponent,
    ImagesCameraComponent,
    IonButton,
    IonContent,
    IonFooter,
    IonIcon,
    LevelField,
    PageHeader,
    ProblemItemPickerComponent,
    ResponsibleFields,
    TimeLimitField,
  ],
  templateUrl: './problem-entry-form.page.html',
})
export default class ProblemEntryFormPage implements OnInit, OnDestroy {
  local!: LocalBizType;
  library!: LibraryRecord;
  /** Proposed for a new problem. */
  region?: Region;
  /** What receives the problem. The check changes only once it has been written. */
  data?: Partial<InspectionData>;
  /** The problem to edit. */
  item?: CheckedPointRow;

  /** With the photos that were taken here. */
  draft!: CheckedDraft & { taken: string[] };
  readonly hasLevels = !!Velmor.config.get('problemLevel');
  readonly sourceType?: number = Velmor.config.get('camera:chooser:security');

  people!: ResponsibleChoice;
  readonly photos = new UnsavedChanges(() => this.local.files);

  @ViewChild(CascadeSelectService) private readonly regionTree!: CascadeSelectService;
  @ViewChild(ProblemItemPickerComponent) private readonly libraryPopup!: ProblemItemPickerComponent;

  private readonly nav = inject(Navigator);
  private readonly dialogs = inject(Dialogs);
  private readonly sending = sender();

  ngOnInit(): void {
    const { data, item, library, local, region } = this;
    // The group stays the same for the life of the draft. `withProblem` looks for it in the check,
    // so saving a new problem a second time replaces its point instead of adding another.
    const group = item?.value.groupId || `biz${local.batchType}_${Velmor.uuid()}`;
    const blank = {
      region: region && bareRegion(region),
      library: bareLibrary(library),
      level: ProblemLevel.Common,
      info: infoOf({ timeLimit: TIME_LIMIT }),
    };
    this.draft = { ...(item ? this.stored(item) : blank), group, taken: [] };
    if (item) this.photos.watch(() => this.draft);
    // A new problem is kept under batch and library, an edited one under batch and group. An
    // earlier form that was cut off comes first and keeps the key it was stored under. `taken` is
    // left out of what `told` gives.
    this.photos.keep(this, 'draft', {
      of: (!item && this.cutOffEarlier()) || [data?.bathch?.id, item?.value.groupId || library.id].join(),
      isNew: !item,
      group: (draft) => draft.group,
      told: ({ taken, ...draft }) => draft,
    });
    // Built after `keep`, so that it gets the info of a restored draft.
    this.people = new ResponsibleChoice(this.nav, local, this.draft.info, {
      // A unit can be chosen once there is a position or an item; before that the text is given as
      // the refusal.
      unitRefusal: () => (this.draft.position || this.draft.target ? undefined : '请先选择问题项'),
      regionId: () => this.draft.region?.id ?? local.regionId,
    });
  }

  /**
   * If the form is left while it is still a draft, the places of its photos go too. Rows of other
   * photos do not match and stay.
   */
  ngOnDestroy(): void {
    const { taken } = this.draft;
    if (this.photos.isDraft && taken.length)
      this.local.localLocationInfo.removeAllInvoke(({ locationId }) => taken.includes(locationId));
  }

  /**
   * Choosing the same region again does nothing, so its position survives. For another one the
   * position is cleared before marking, because it belongs to the former region. The item page
   * opens only after a position has come back, and only while there is no item.
   */
  openRegionSelect(): void {
    chooseRegion(this.regionTree, this.local.regions.findAll(), { from: this.draft.region?.id })
      .pipe(
        filter(({ id }) => id !== this.draft.region?.id),
        concatMap((region) => {
          this.draft.region = region;
          this.draft.position = undefined;
          return this.mark(region);
        }),
      )
      .subscribe({ next: () => this.draft.target || this.targetOpen(), error: notLoaded() });
  }

  /**
   * Marks again in the present region, starting from the present position.
   */
  setPos(): void {
    const { region } = this.draft;
    if (region) this.mark(region).subscribe({ error: notLoaded() });
    else toast('请选择区域');
  }

  /**
   * The stored library is preferred. If `get` answers undefined, the default parameter puts the
   * draft's own library in its place. The item that comes back is joined to the draft's library.
   */
  targetOpen(): void {
    const { local } = this;
    const { library, target: selectItem } = this.draft;
    const page = () => import('../../library/custom-problem-list.page');
    local.libraries
      .get(library.id)
      .pipe(concatMap((addlist = library) => this.nav.push(page, { addlist, selectItem, local })))
      .subscribe({ next: (target: ProblemItem) => this.selectItems({ library, target }), error: notLoaded() });
  }

  openLibraries(): void {
    const { libraries } = this.local;
    forkJoin([libraries.categories.findAll(), libraries.findAll()]).subscribe({
      next: ([categories, all]) => {
        // The popup looks for libraries in sub-categories, which an inspection need not have.
        const nested = categories.map((top) => (top.children?.length ? top : { ...top, children: [top] }));
        this.libraryPopup.open2(problemTree(nested, all), this.draft.target, this.local);
      },
      error: notLoaded(),
    });
  }

  /**
   * Library and item are set together, since an item picked in the popup may come from another
   * library than the one the form was opened with.
   */
  selectItems({ library, target }: LibraryProblem): void {
    Object.assign(this.draft, { library: bareLibrary(library), target: bareItem(target) });
  }

  goDes(): void {
    openPicker(this.nav, 'DescriptionInputPage', { des: this.draft.info.description }).subscribe(
      (text: string) => (this.draft.info.description = text),
    );
  }

  /** The newest photo comes last. Of a new problem none has its place before: one may have outlived the app. */
  imagesChange(photos: FileRecord[]): void {
    const { taken } = this.draft;
    const batch = this.data?.bathch;
    if (!batch) return;
    // With a draft the whole list is gone through, and `taken` skips what is known: after [a], the
    // list [a, b, c] leaves b and c. With a saved problem only c is looked at, as the older photos
    // were there before.
    for (const photo of this.photos.isDraft ? photos : photos.slice(-1)) {
      if (taken.includes(photo.id)) continue;
      taken.push(photo.id);
      recordPhotoLocation(this.local, batch, photo);
    }
  }

  /**
   * These checks come before `write`, which takes region, item, batch and matter for granted. The
   * page then closes with the draft's library as its answer.
   */
  save(): void {
    const { region, target, info } = this.draft;
    this.photos.count().subscribe({
      next: (count) => {
        const missing = firstMissing([
          needs.photo(count),
          needs.region(region),
          needs.item(target),
          needs.unit(info.accountabilityUnitId),
          needs.records(this.data?.bathch, this.data?.matter),
        ]);
        if (missing) return toast(missing);
        this.sending
          .run(() => this.photos.keptBy(() => this.write()), { done: '保存成功!', failed: '保存失败' })
          .subscribe(() => this.nav.close(this.draft.library));
      },
      error: notLoaded(),
    });
  }

  /**
   * Needs both `item` and the matter. The problem is taken out of a copy, so a refused dialog
   * leaves the check untouched. Unlike a save, it closes without an answer.
   */
  delete(): void {
    const matter = this.data!.matter!;
    const remove = () => this.local.withTraces(() => this.store(withoutProblem(matter, this.item!)), [matter.id]);
    const failed = (failure: unknown) => failureText(failure, '删除失败');
    this.dialogs
      .confirm('是否删除该记录？', { ...YES_NO, isDestructive: true })
      .pipe(concatMap(() => this.sending.run(() => this.photos.keptBy(remove), { failed })))
      .subscribe(() => this.nav.close());
  }

  appCenter(): void {
    this.photos.askForWorkbench().subscribe(() => this.nav.popTo(0));
  }

  /**
   * The responsible people are looked up on the target with the same library, region and item, and
   * the point's own answers go over them. A limit of 0 is kept, as `??` replaces only null or
   * undefined, while a level of 0 falls back to that of the matter. The whole point serves as the
   * position, so its `geomeryPointId` survives an edit without new marking.
   */
  private stored({ region, target, library, value }: CheckedPointRow): Omit<CheckedDraft, 'group'> {
    const matter = this.data?.matter;
    const targetValue = matter?.libraries
      .find(({ libraryId, regionId }) => libraryId === library.id && regionId === region.id)
      ?.targets.find(({ targetId }) => targetId === target.id);
    const own = infoOf({ ...value, timeLimit: value.timeLimit ?? TIME_LIMIT });
    return {
      region,
      library: bareLibrary(library),
      target: bareItem(target),
      position: value,
      level: value.problemLevel || matter?.level || ProblemLevel.Common,
      info: { ...responsibleOf(targetValue), ...own },
    };
  }

  /** An inspection ends with its day, week or month: a new problem that was cut off in it goes on in the next one. */
  private cutOffEarlier(): string | undefined {
    const { table } = this.local.files;
    // Matches by the end of the key: a form kept as "b1,L7" is found for library L7 even when the
    // batch is now b2. It must also belong to the same file table and own its photos.
    const isMeant = ({ of, ownsPhotos, ...form }: KeptForm) =>
      form.table === table && ownsPhotos && !!of?.endsWith(`,${this.library.id}`);
    return keptForms().find(isMeant)?.of;
  }

  /**
   * The position is put in the draft before subscribers get it, so they may already rely on it.
   */
  private mark(region: Region): Observable<Position> {
    return markProblem(this.nav, { value: this.draft.position, region, local: this.local }).pipe(
      tap((position) => (this.draft.position = position)),
    );
  }

  /**
   * The matter is written last and the passed check changes only after that, so if an earlier step
   * fails, the form still works on the old state and can be saved again.
   */
  private async write(): Promise<void> {
    const { local } = this;
    const problem = this.draft as CheckedProblem;
    const { region } = problem;
    const matter = withProblem(local, this.data!.matter!, problem, this.item);
    const covered = { matterId: matter.id, regionId: region.id, regionName: region.name };
    const isNoted = await firstValueFrom(
      local.localMatterAndRegion.find(({ matterId, regionId }) => matterId === matter.id && regionId === region.id),
    );
    // Must look at the old matter: `withProblem` has already added the region to the copy, which
    // would make it seem covered every time.
    const isCovered = isNoted || this.data!.matter!.region?.some(({ id }) => id === region.id);

    await firstValueFrom(local.batchs.addOrUpdate(this.data!.bathch!));
    if (this.photos.isRestored) await this.bringPlaces(matter.batchId);
    if (!isCovered) await firstValueFrom(local.localMatterAndRegion.addOrUpdate({ id: Velmor.uuid(), ...covered }));
    await this.store(matter);
  }

  /** The photos may have been taken in an earlier check, and their places name its batch. */
  private async bringPlaces(pId: string): Promise<void> {
    const { taken } = this.draft;
    const isOwn = ({ locationId }: InspectionLocation) => taken.includes(locationId);
    await firstValueFrom(
      this.local.localLocationInfo.local.edit((all) => all.map((row) => (isOwn(row) ? { ...row, pId } : row))),
    );
  }

  /**
   * Table first, then memory: if the write fails, the passed matter stays as it was. It is changed
   * in place and not replaced, so whoever holds the same object sees the new state.
   */
  private async store(matter: InspectionMatter): Promise<void> {
    await firstValueFrom(this.local.matters.addOrUpdate(matter));
    Object.assign(this.data!.matter!, matter);
  }
}
