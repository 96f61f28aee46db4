import { Component, ViewChild, inject, type OnDestroy, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonIcon } from '@ionic/angular/ion-icon';
import { concatMap, filter, firstValueFrom, forkJoin, tap, type Observable } from 'rxjs';
import type { LibraryRecord } from '@app/api/v2/checks/library.model';
import type { FileRecord } from '@app/api/v2/files/file.model';
import type { Region } from '@app/api/v2/organisation/region.model';
import { Dialogs } from '@app/core/dialogs';
import type { CheckedPointRow, InspectionData, InspectionMatter } from '@app/core/inspections/inspection.model';
import type { LocalBizType } from '@app/core/inspections/local-biz-type';
import { Navigator } from '@app/core/navigator';
import { toast } from '@app/core/toast';
import { Velmor } from '@app/core/velmor';
import { markProblem } from '@app/map/drawing/mark-problem';
import { recordPhotoLocation } from '@app/map/position/inspection-locations';
import { ImagesCameraComponent } from '@app/media/camera/images-camera.component';
import { DaysSelectComponent } from '@app/widgets/filter/days-select.component';
import { ChoiceField } from '@app/widgets/form/choice-field.component';
import { chooseRegion } from '@app/widgets/form/choose-region';
import { firstMissing, needs } from '@app/widgets/form/first-missing';
import { responsibleOf, Responsibles } from '@app/widgets/form/responsibles';
import { TimeLimitField } from '@app/widgets/form/time-limit-field.component';
import { UnsavedChanges } from '@app/widgets/form/unsaved-changes';
import { notLoaded } from '@app/widgets/loading/not-loaded';
import { PageHeader } from '@app/widgets/page-header.component';
import { openPicker } from '@app/widgets/picker/open-picker';
import { failureText, sender } from '@app/widgets/sender';
import { CascadeSelectService } from '@app/widgets/tree/cascade-select.component';
import { ProblemItemPickerComponent, type LibraryProblem } from '../../library/problem-item-picker.component';
import { problemTree, type ProblemItem } from '../../library/problem-tree';
import type { ProblemInfo } from '../problem-records';
import { LevelField, ProblemLevel } from '../steps/level-field.component';
import type { Position } from '../steps/matter-points';
import { ResponsibleFields } from '../steps/responsible-fields.component';
import { withoutProblem, withProblem } from './checked-problem';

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
  region?: Region;
  /** What receives the problem. The check changes only once it has been written. */
  data?: Partial<InspectionData>;
  /** The problem to edit. */
  item?: CheckedPointRow;

  target?: ProblemItem;
  position?: Position;
  level: number = ProblemLevel.Common;
  readonly info: ProblemInfo = { timeLimit: 7, description: '' };
  readonly hasLevels = !!Velmor.config.get('problemLevel');
  readonly sourceType?: number = Velmor.config.get('camera:chooser:security');

  people!: Responsibles;
  readonly photos = new UnsavedChanges(() => this.local.files);

  @ViewChild(CascadeSelectService) private readonly regionTree!: CascadeSelectService;
  @ViewChild(ProblemItemPickerComponent) private readonly libraryPopup!: ProblemItemPickerComponent;

  private readonly nav = inject(Navigator);
  private readonly dialogs = inject(Dialogs);
  private readonly sending = sender();
  /** The photos that were taken here. */
  private readonly taken = new Set<string>();

  ngOnInit(): void {
    this.people = new Responsibles(this.nav, this.local, this.info, {
      unitRefusal: () => (this.position || this.target ? undefined : '请先选择问题项'),
      regionId: () => this.region?.id ?? this.local.regionId,
    });
    const stored = this.item?.value.groupId;
    void this.photos.open(stored || `biz${this.local.batchType}_${Velmor.uuid()}`, !stored);
    if (this.item) this.edit(this.item);
  }

  ngOnDestroy(): void {
    if (this.photos.isDraft && this.taken.size)
      this.local.localLocationInfo.removeAllInvoke(({ locationId }) => this.taken.has(locationId));
  }

  openRegionSelect(): void {
    chooseRegion(this.regionTree, this.local.regions.findAll(), { from: this.region?.id })
      .pipe(
        filter(({ id }) => id !== this.region?.id),
        concatMap((region) => {
          this.region = region;
          this.position = undefined;
          return this.mark(region);
        }),
      )
      .subscribe({ next: () => this.target || this.targetOpen(), error: notLoaded() });
  }

  setPos(): void {
    if (this.region) this.mark(this.region).subscribe({ error: notLoaded() });
    else toast('请选择区域');
  }

  targetOpen(): void {
    const { local, library, target: selectItem } = this;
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
        this.libraryPopup.open2(problemTree(nested, all), this.target, this.local);
      },
      error: notLoaded(),
    });
  }

  selectItems({ library, target }: LibraryProblem): void {
    this.library = library;
    this.target = target;
  }

  goDes(): void {
    openPicker(this.nav, 'DescriptionInputPage', { des: this.info.description }).subscribe(
      (text: string) => (this.info.description = text),
    );
  }

  /** The newest photo comes last. */
  imagesChange(photos: FileRecord[]): void {
    const photo = photos.at(-1);
    const batch = this.data?.bathch;
    if (!batch || !photo || this.taken.has(photo.id)) return;
    this.taken.add(photo.id);
    recordPhotoLocation(this.local, batch, photo);
  }

  save(): void {
    this.photos.count().subscribe({
      next: (count) => {
        const missing = firstMissing([
          needs.photo(count),
          needs.region(this.region),
          needs.item(this.target),
          needs.unit(this.info.accountabilityUnitId),
          needs.records(this.data?.bathch, this.data?.matter),
        ]);
        if (missing) return toast(missing);
        this.sending
          .run(() => this.photos.keptBy(() => this.write()), { done: '保存成功!', failed: '保存失败' })
          .subscribe(() => this.nav.close(this.library));
      },
      error: notLoaded(),
    });
  }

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

  private edit({ region, target, library, value }: CheckedPointRow): void {
    const matter = this.data?.matter;
    const targetValue = matter?.libraries
      .find(({ libraryId, regionId }) => libraryId === library.id && regionId === region.id)
      ?.targets.find(({ targetId }) => targetId === target.id);
    const { timeLimit = this.info.timeLimit, description = '' } = value;
    Object.assign(this.info, responsibleOf(targetValue), responsibleOf(value), { timeLimit, description });
    this.region = region;
    this.position = value;
    this.level = value.problemLevel || matter?.level || ProblemLevel.Common;
    this.selectItems({ library, target });
    this.photos.watch(() => [this.region?.id, this.position, this.target, this.level, this.info]);
  }

  private mark(region: Region): Observable<Position> {
    return markProblem(this.nav, { value: this.position, region, local: this.local }).pipe(
      tap((position) => (this.position = position)),
    );
  }

  private async write(): Promise<void> {
    const { local, library, position, info, level } = this;
    const region = this.region!;
    const problem = { region, library, target: this.target!, position, info, level, group: this.photos.group };
    const matter = withProblem(local, this.data!.matter!, problem, this.item);
    const covered = { matterId: matter.id, regionId: region.id, regionName: region.name };
    const isNoted = await firstValueFrom(
      local.localMatterAndRegion.find(({ matterId, regionId }) => matterId === matter.id && regionId === region.id),
    );
    const isCovered = isNoted || this.data!.matter!.region?.some(({ id }) => id === region.id);

    await firstValueFrom(local.batchs.addOrUpdate(this.data!.bathch!));
    if (!isCovered) await firstValueFrom(local.localMatterAndRegion.addOrUpdate({ id: Velmor.uuid(), ...covered }));
    await this.store(matter);
  }

  private async store(matter: InspectionMatter): Promise<void> {
    await firstValueFrom(this.local.matters.addOrUpdate(matter));
    Object.assign(this.data!.matter!, matter);
  }
}
