/*
 * Runs the main page of one inspection: it opens the inspection for a region and type, shows the
 * categories with their results, and saves changes to checkers, places, stage and half day as they
 * are made. `ngOnInit` builds `local` from the inputs; `ionViewWillEnter` then reloads `shown`,
 * which opens `inspection` the first time and reuses it later. The category page is given the same
 * `data` object, so results recorded there are already in memory on return and the statuses are
 * worked out again from it. `start` and `end` each store a time first and record the location
 * after that.
 */
import { Component, ViewChild, inject, type OnDestroy, type OnInit } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import dayjs from 'dayjs';
import { concatMap, filter, firstValueFrom, forkJoin, map, of, type Observable } from 'rxjs';
import { Api } from '@app/api/api';
import { BatchType, type AttendUser, type MatterRecord, type MatterRegion } from '@app/api/v2/checks/batch.model';
import type { LibraryCategory } from '@app/api/v2/checks/library.model';
import type { FileRecord } from '@app/api/v2/files/file.model';
import type { Region } from '@app/api/v2/organisation/region.model';
import { InspectionResult } from '@app/api/v2/reports/safety-report.model';
import { askOwnerType } from '@app/core/ask-owner-type';
import { Dialogs } from '@app/core/dialogs';
import { LocalBizType } from '@app/core/inspections/local-biz-type';
import { isPicketCheck } from '@app/core/inspections/picket-checks';
import { whenKeeping } from '@app/core/local/kept-forms';
import { notSaved } from '@app/core/local/local-table';
import { Navigator } from '@app/core/navigator';
import { toast } from '@app/core/toast';
import { AuthService } from '@app/core/user/auth-service';
import { Velmor } from '@app/core/velmor';
import { LocationType, recordLocation, recordPhotoLocation } from '@app/map/position/inspection-locations';
import { ImagesCameraComponent } from '@app/media/camera/images-camera.component';
import { settings } from '@app/settings';
import { darkened } from '@app/theme/contrast';
import { ChoiceField } from '@app/widgets/form/choice-field.component';
import { joinedRegion, pathTo } from '@app/widgets/form/choose-region';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { notLoaded } from '@app/widgets/loading/not-loaded';
import type { OpenedRegion } from '@app/widgets/offline/opened-region.model';
import { PageHeader } from '@app/widgets/page-header.component';
import { openPicker } from '@app/widgets/picker/open-picker';
import type { ConstructionStage } from '@app/widgets/project/construction-stages';
import { sender } from '@app/widgets/sender';
import { SimpleSelectTreeComponent } from '@app/widgets/tree/simple-select-tree.component';
import { Inspection, type Checker } from './inspection';
import { categoryStatus } from './inspection-results';

const TITLES: Record<number, string> = {
  [BatchType.DailySafetyCheck]: '安全日检',
  [BatchType.WeeklySafetyCheck]: '安全周检',
  [BatchType.ContractorMonthlyCheck]: '施工单位月检',
  [BatchType.DeveloperMonthlyCheck]: '建设单位月检',
  [BatchType.PicketCheck]: '安全纠察',
  [BatchType.Patrol]: '安全巡查',
};

const YES_NO = { ok: '是', cancel: '否' };
const NOT_SAVED = { failed: '未能保存到手机，请检查存储空间' };

/** Records the inspection of a region: who checked where, and how each category came out. */
@Component({
  selector: 'three-level-inspection',
  imports: [
    ChoiceField,
    FormsModule,
    ImagesCameraComponent,
    IonButton,
    IonContent,
    IonIcon,
    LoadState,
    PageHeader,
    SimpleSelectTreeComponent,
  ],
  templateUrl: './three-level-inspection.page.html',
  styleUrl: './three-level-inspection.page.css',
})
export default class ThreeLevelInspectionPage implements OnInit, OnDestroy {
  region!: OpenedRegion;
  type!: number;
  /** With it, each photo is recorded with its position. */
  config?: unknown;
  /** The tree of places opens at the first result of this check. */
  data?: { matter?: MatterRecord };

  local!: LocalBizType;
  /**
   * Unset until the first load has opened it. Handlers that write `inspection!` may be reached
   * only after that, while the getters, `saveTexts` and `close` allow for its absence.
   */
  inspection?: Inspection;
  readonly shown = loader(() => this.initData());

  readonly halfDays = [
    { name: '上午', value: '1' },
    { name: '下午', value: '2' },
  ];
  readonly passedColour = darkened('#1ebe6e');
  readonly looks: Record<number, string> = {
    [InspectionResult.NotApplicable]: 'not-applicable',
    [InspectionResult.NoProblem]: 'no-problem',
    [InspectionResult.Problem]: 'has-problem',
  };

  @ViewChild(SimpleSelectTreeComponent) private readonly tree!: SimpleSelectTreeComponent;

  private readonly api = inject(Api);
  private readonly auth = inject(AuthService);
  private readonly dialogs = inject(Dialogs);
  private readonly nav = inject(Navigator);
  private readonly sending = sender();
  /**
   * Gives `whenKeeping` a way to save the texts while the page is open; with no inspection yet it
   * resolves without doing anything. The function returned here is called in `ngOnDestroy`.
   */
  private readonly endKeeping = whenKeeping(async () => this.inspection?.saveTexts());

  /**
   * The region and type are inputs, so `local` can't be made in a field initialiser. It must exist
   * before the first load, which reads its tables.
   */
  ngOnInit(): void {
    this.local = new LocalBizType(this.api, Velmor.enterpriseId, this.region.id, this.type, this.region);
    this.local.localBiz296Config = this.config;
  }

  /** The page may also close without its arrow. */
  ngOnDestroy(): void {
    this.endKeeping();
    this.saveTexts();
  }

  ionViewWillEnter(): void {
    this.shown.reload();
  }

  get title(): string {
    return TITLES[this.type];
  }

  get isPicket(): boolean {
    return isPicketCheck(this.type);
  }

  /**
   * `matter.tags` holds the start time of a picket check, so as long as it is empty the check
   * hasn't been started.
   */
  get showStartDiv(): boolean {
    return this.isPicket && !!this.inspection && !this.inspection.data.matter.tags;
  }

  /**
   * In a picket check `tags` is an ISO time written by `start` and is formatted as a day in the
   * phone's time zone. For other types it is shown as it stands.
   */
  get checkDate(): string | undefined {
    const tags = this.inspection?.data.matter.tags;
    return this.isPicket && tags ? dayjs(tags).format('YYYY年MM月DD日') : tags;
  }

  start(): void {
    // The time is taken inside the function given to `save`, so it is the moment of saving and not
    // that of the tap, which comes before the question.
    const begin = () => this.inspection!.save(() => ({ matter: { tags: new Date().toISOString() } }));
    this.dialogs
      .confirm(`是否开始施工${this.title}工作?`, YES_NO)
      .pipe(concatMap(() => this.sending.run(begin, NOT_SAVED)))
      .subscribe(() => this.location(LocationType.Start));
  }

  end(): void {
    // An inspection needs at least one library result before it can end; with none, the user gets
    // this message and no question is asked.
    if (!this.inspection!.data.matter.libraries.length) return toast('至少录入一项检查项目，才可结束！');
    this.dialogs
      .confirm(`是否结束施工${this.title}工作?`, YES_NO)
      .pipe(concatMap(() => this.wnerType()))
      .subscribe((isownerType) => this.adddata(isownerType));
  }

  segmentChanged(halfDay: string): void {
    // An event that repeats the stored half day ends here without a write.
    if (halfDay === this.inspection!.data.matter.options) return;
    this.sending.run(() => this.inspection!.setHalfDay(halfDay), NOT_SAVED);
  }

  chooseRelevant(): void {
    // The picker takes its selection as one string, such as `1001,1002`.
    const selectIds = this.inspection!.checkers.map(({ id }) => id).join();
    const pick = (data: Checker[]) =>
      openPicker(this.nav, 'CheckMenSelectPage', { title: '检查人员', muti: true, data, selectIds });
    this.members()
      .pipe(concatMap(pick))
      .subscribe({ next: (people) => this.selectCheckMen(people), error: notLoaded() });
  }

  /**
   * An empty choice falls back to the user, so that the picker can't leave the inspection without
   * a checker.
   */
  selectCheckMen(people: Checker[]): void {
    this.inspection!.setCheckers(() => (people.length ? people : [this.user])).catch(notSaved());
  }

  /**
   * Works from the list that `setCheckers` passes in, not from a copy held by the page: removing
   * 1002 from 1001 and 1002 leaves 1001.
   */
  delItem({ userId }: AttendUser): void {
    this.inspection!.setCheckers((before) => before.filter(({ id }) => id !== userId)).catch(notSaved());
  }

  /** Asks for the construction stage. */
  goName(): void {
    const params = { selectItem: this.inspection!.data.matter.libraryId, type: this.region.parent.extend?.extends };
    this.nav.push(() => import('./construction-stage-select.page'), params).subscribe((list) => this.slectStage(list));
  }

  /**
   * Takes the first entry of the list; an empty list means that nothing was chosen and the stored
   * stage stays. The id is saved as a string, so stage 16 becomes '16', which `goName` later
   * passes back as the selected item.
   */
  slectStage([stage]: ConstructionStage[]): void {
    if (!stage) return;
    this.inspection!.save(() => ({ matter: { libraryId: String(stage.id), libraryName: stage.name } })).catch(
      notSaved(),
    );
  }

  openRegionSelect(): void {
    // Comes from the `data` input, not from the open inspection, and just decides where the tree
    // opens; it selects nothing.
    const from = this.data?.matter?.libraries[0]?.regionId ?? '';
    this.local.regions
      .findAll()
      .pipe(
        concatMap((all) => this.tree.open(all, [], pathTo(all, from), '选择位置')),
        map(({ selected }) => joinedRegion(selected)),
        filter(Boolean),
      )
      .subscribe({ next: (place) => this.changePlaces(this.inspection!.addPlace(place)), error: notLoaded() });
  }

  /**
   * `id` is that of the link between matter and region, so the region itself isn't deleted.
   * `firstValueFrom` subscribes to the deletion and gives `changePlaces` a promise to wait for.
   */
  clearItem({ id }: MatterRegion): void {
    this.changePlaces(firstValueFrom(this.local.localMatterAndRegion.delete(id)));
  }

  goConstruct(category: LibraryCategory): void {
    const { local, place: region } = this;
    this.nav.push(() => import('./three-level-category.page'), {
      category,
      region,
      local,
      data: this.inspection!.data,
    });
  }

  /** A photo doesn't go up without its inspection. */
  imagesChange(photo: FileRecord): void {
    // Called without changes, `save` is there to store the inspection itself. It isn't awaited, so
    // the photo's location is recorded even if this save fails.
    this.inspection!.save().catch(notSaved());
    recordPhotoLocation(this.local, this.inspection!.data.bathch, photo);
  }

  saveTexts(): void {
    this.inspection?.saveTexts().catch(notSaved());
  }

  close(): void {
    const leave = () => this.nav.close();
    const question = { ok: '放弃', isDestructive: true };
    // Without an inspection there is nothing to save and the page closes at once. If saving fails,
    // the page stays open until the user agrees to lose the texts. Since `leave` and the failure
    // handler are the two arguments of one `then`, an error in `leave` doesn't bring up that
    // question.
    Promise.resolve(this.inspection?.saveTexts()).then(
      leave,
      Velmor.error(() => this.dialogs.confirm('填写的内容未能保存到手机，是否放弃？', question).subscribe(leave)),
    );
  }

  /** The inspection is opened once and stays in memory; what other pages have added to it is read each time. */
  private async initData() {
    const { local } = this;
    const inspection = (this.inspection ??= await Inspection.open(
      local,
      this.place,
      this.user,
      this.auth.getRoleType(),
    ));
    // `open` may yield nothing, for want of a team as the message says. The page then closes, and
    // `shown` gets no value.
    if (!inspection) {
      toast('没有纠察/巡查队伍信息！');
      this.nav.close();
      return undefined;
    }
    // `forkJoin` emits once all four reads have completed, so the statuses below are worked out
    // from a full set. The places are read through the inspection, which therefore has to be open
    // by now.
    const [categories, libraries, earlier, places] = await firstValueFrom(
      forkJoin([
        local.libraries.categories.findAll(),
        local.libraries.findAll(),
        local.localThreeLevelInspectionRecord.findAll(),
        inspection.places(),
      ]),
    );
    const { matter } = inspection.data;
    // Each category is copied with its status added, so the rows that were read stay unchanged.
    return {
      places,
      categories: categories.map((one) => ({ ...one, zt: categoryStatus(one, libraries, matter, earlier) })),
    };
  }

  /**
   * The id is turned into a string because checkers are compared with `===`, in `members` as in
   * `delItem`.
   */
  private get user(): Checker {
    const { id, displayName } = Velmor.user!;
    return { id: String(id), name: displayName };
  }

  /** The region as records keep it. */
  private get place(): Region {
    // Takes just these four fields, so that `parent` and whatever else the opened region carries
    // stay out of the records.
    const { id, name, parentId, regionType } = this.region;
    return { id, name, parentId, regionType } as Region;
  }

  /** Who can be named as a checker, each once. */
  private members(): Observable<Checker[]> {
    const { localPartnerUser1, localPartnerUser2, localPartnerUser3, localPicketCheck } = this.local;
    // The order 1, 3, 2 is also the order in which the picker gets the people, followed by the
    // picket team.
    const units = [localPartnerUser1, localPartnerUser3, localPartnerUser2].map((table) => table.findAll());
    return forkJoin([forkJoin(units), localPicketCheck.find()]).pipe(
      map(([partners, team]) => {
        const all = [
          ...partners.flat().flatMap(({ members }) => members ?? []),
          ...(team?.picketCheckTeamMemberList ?? []),
        ];
        const people = all.map(({ accountNumber, name }) => ({ id: String(accountNumber), name }));
        const { user } = this;
        // The user can be picked even when no unit or team names them, and then stands first.
        if (!people.some(({ id }) => id === user.id)) people.unshift(user);
        // A `Map` keeps the place of the first entry with an id but the value of the last: 1001 A,
        // 1002 B, 1001 C becomes 1001 C, 1002 B.
        return [...new Map(people.map((person) => [person.id, person])).values()];
      }),
    );
  }

  /**
   * The reload waits for the write, as it reads the places again; after a failure the list stays
   * as it is.
   */
  private changePlaces(change: Promise<unknown>): void {
    change.then(() => this.shown.reload(), notSaved());
  }

  /** Yields 1 when a patrol is to be kept from the supervision station. Only one project is asked. */
  private wnerType(): Observable<number> {
    // Other inspections still emit a value, 0, since `end` saves nothing until this stream has
    // emitted.
    if (this.type !== BatchType.Patrol || this.region.parentId !== settings.ownerTypeProject) return of(0);
    return askOwnerType(this.dialogs);
  }

  /** Ends a picket check. */
  private adddata(isownerType: number): void {
    // Both parts go into one `save`, so the answer and the end time are stored by the same call.
    // The location and the closing follow in `subscribe`, after the save has come through.
    const ended = () => ({ bathch: { isownerType }, matter: { checkedDate: new Date().toISOString() } });
    this.sending
      .run(() => this.inspection!.save(ended), NOT_SAVED)
      .subscribe(() => {
        this.location(LocationType.End);
        this.nav.close();
      });
  }

  /**
   * Start and end are both recorded under the matter's id and told apart by `locationType`.
   */
  private location(locationType: string): void {
    const { bathch, matter } = this.inspection!.data;
    recordLocation(this.local, bathch, {
      locationType,
      locationId: matter.id,
      appCreationTime: new Date().toISOString(),
    });
  }
}
