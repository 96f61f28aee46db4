/*
 * Holds the form on which a problem is entered, copied or edited. On opening, the given data
 * becomes one draft, which the later steps read and change: region, positions on its drawing,
 * items, responsible people. Choosing a region leads on to the drawing and, while there is no
 * item, to the item picker. Saving asks for the owner type where the variant wants it, counts the
 * photos, checks what is missing and only then writes through the records. The photos hang on the
 * draft's group, not on its id.
 */
import { Component, ViewChild, inject, type OnInit } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { concatMap, defaultIfEmpty, EMPTY, map, of, tap, type Observable } from 'rxjs';
import type { TargetValuePoint } from '@app/api/v2/checks/batch.model';
import type { LibraryRecord } from '@app/api/v2/checks/library.model';
import type { Region } from '@app/api/v2/organisation/region.model';
import { askOwnerType } from '@app/core/ask-owner-type';
import { Dialogs } from '@app/core/dialogs';
import { notSaved } from '@app/core/local/local-table';
import { Navigator } from '@app/core/navigator';
import { toast } from '@app/core/toast';
import { AuthService } from '@app/core/user/auth-service';
import { Velmor } from '@app/core/velmor';
import { findDrawing } from '@app/map/drawing/find-drawing';
import { RemarkImagesCameraComponent } from '@app/media/camera/remark/remark-images-camera.component';
import { PhotoSource } from '@app/platform/camera/photo-source';
import { DaysSelectComponent } from '@app/widgets/filter/days-select.component';
import { ChoiceField } from '@app/widgets/form/choice-field.component';
import { chooseRegion } from '@app/widgets/form/choose-region';
import { firstMissing, needs } from '@app/widgets/form/first-missing';
import { responsibleOf, ResponsibleChoice, withoutResponsible } from '@app/widgets/form/responsible-choice';
import { TimeLimitField } from '@app/widgets/form/time-limit-field.component';
import { UnsavedChanges } from '@app/widgets/form/unsaved-changes';
import { notLoaded } from '@app/widgets/loading/not-loaded';
import type { OpenedRegion } from '@app/widgets/offline/opened-region.model';
import { PageHeader } from '@app/widgets/page-header.component';
import { failureText, sender } from '@app/widgets/sender';
import { CascadeSelectService } from '@app/widgets/tree/cascade-select.component';
import type { PickedProblems } from '../library/problem-category-picker.component';
import type { ProblemItem } from '../library/problem-tree';
import type { LocalBizProblems } from '../store/local-biz-problems';
import { entryVariant, type EntryVariant } from './entry-variants';
import { LastEntry } from './last-entry';
import { infoOf, openedPoint, ProblemRecords, type OpenedProblem, type ProblemDraft } from './problem-records';
import { LevelField, ProblemLevel } from './steps/level-field.component';
import { ResponsibleFields } from './steps/responsible-fields.component';

/** A problem that a new one is to be like. */
export type CopiedProblem = Partial<TargetValuePoint> & {
  region?: Region;
  level?: number;
  target?: ProblemItem;
  library?: LibraryRecord;
};

const YES_NO = { ok: '是', cancel: '否' };

/** Records problems of the daily or the safety inspection. A new one is put aside first, and saved when it is opened again. */
@Component({
  selector: 'biz-problem-entry',
  imports: [
    CascadeSelectService,
    ChoiceField,
    DaysSelectComponent,
    FormsModule,
    IonButton,
    IonContent,
    IonFooter,
    LevelField,
    PageHeader,
    RemarkImagesCameraComponent,
    ResponsibleFields,
    TimeLimitField,
  ],
  templateUrl: './biz-problem-entry.page.html',
})
export default class BizProblemEntryPage implements OnInit {
  local!: LocalBizProblems;
  /** The package's. */
  region!: OpenedRegion;
  /**
   * An opened problem is told from a copied one by its `matter` key. Without data the form starts
   * blank.
   */
  data?: OpenedProblem | CopiedProblem;

  opened?: OpenedProblem;
  draft!: ProblemDraft;
  remark = '';
  sourceType = 0;

  variant!: EntryVariant;
  people!: ResponsibleChoice;
  /**
   * The table is handed over as a function because `local` is not set yet when the fields are
   * initialised.
   */
  readonly photos = new UnsavedChanges(() => this.local.files);

  @ViewChild(RemarkImagesCameraComponent) private readonly camera!: RemarkImagesCameraComponent;
  @ViewChild(CascadeSelectService) private readonly regionTree!: CascadeSelectService;

  private readonly nav = inject(Navigator);
  private readonly dialogs = inject(Dialogs);
  private readonly roleType = inject(AuthService).getRoleType();
  private readonly sending = sender();
  private records!: ProblemRecords;
  private last!: LastEntry;

  /**
   * The order counts. The draft needs its group before `keep` is called, and `keep` must have run
   * before info and region are read, since it may have restored an earlier form.
   */
  ngOnInit(): void {
    const { local, data } = this;
    this.variant = entryVariant(local, this.region);
    this.records = new ProblemRecords(local, this.roleType);
    this.last = new LastEntry(local);
    // The single bar binds tighter than `||`, so the fallback is camera and album together. A
    // configured 0 falls back to it as well.
    this.sourceType = Velmor.config.get(`biz${local.batchType}:sourceType`) || PhotoSource.Camera | PhotoSource.Album;
    this.opened = data && 'matter' in data ? data : undefined;
    this.draft = this.opened ? openedDraft(this.opened) : draftLike(data as CopiedProblem);
    // An opened problem keeps the group of its point, and with it its photos. A draft that has
    // none gets a new one.
    this.draft.group ||= this.newGroup();
    const isRestored = this.photos.keep(this, 'draft', {
      of: this.opened ? openedPoint(this.opened.matter)?.id : (data as CopiedProblem)?.id,
      isNew: !this.opened,
      group: ({ group }) => group,
      // A new one takes these answers of the last.
      told: this.opened ? undefined : ({ info: { timeLimit, ...info }, ...draft }) => [draft, withoutResponsible(info)],
    });
    if (this.opened) this.photos.watch(() => this.draft);

    const { info, region } = this.draft;
    this.people = new ResponsibleChoice(this.nav, local, info, {
      divisionMembers: this.variant.divisionMembers,
      regionId: () => this.region.id,
    });
    if (region) this.remark = this.variant.remark(region.name);
    // The last answers fill a blank form only. After a restore they would overwrite what was
    // already entered, and a copy brings its own. They arrive later and are assigned into the same
    // info object that `people` was given, so it must not be replaced.
    if (!data && !isRestored)
      this.last.answers().subscribe({ next: (last) => Object.assign(info, last), error: Velmor.error() });
    if (this.opened) return;
    // Both steps are passed as functions: the camera and the region tree are view children, which
    // do not exist yet during ngOnInit.
    this.photos.takeFirst(
      () => this.camera,
      () => this.openRegionSelect(),
    );
  }

  get title(): string {
    return this.opened ? '编辑问题' : '新增问题';
  }

  showProblem(): string {
    return this.draft.items.map(({ name }) => name).join('；');
  }

  /**
   * The tree starts at the draft's region, else at that of the opened problem's first library,
   * else at the last one used. `setPart` must run before `mark`, which reads the positions from
   * the draft and would otherwise show those of the former region.
   */
  openRegionSelect(): void {
    const from = this.draft.region?.id ?? this.opened?.matter.libraries[0]?.regionId ?? this.last.regionId;
    chooseRegion(this.regionTree, this.local.regions.findAll(), { from, confirm: (part) => this.mayChangeTo(part) })
      .pipe(
        tap((part) => this.setPart(part)),
        concatMap((part) => this.mark(part, () => this.doDefalut())),
      )
      .subscribe({ error: notLoaded() });
  }

  /**
   * Unlike the region choice, which goes on to the items when there is no drawing, this only says
   * so: here the drawing itself was asked for.
   */
  setPos(): void {
    const { region } = this.draft;
    if (!region) return toast('请选择区域');
    this.mark(region, () => toast('所选区域暂未配置图纸')).subscribe({ error: notLoaded() });
  }

  /**
   * The number of marked positions decides whether several items may be picked: with two
   * positions, a variant that does not cross items and positions allows one item.
   */
  targetOpen(): void {
    const { local, variant } = this;
    const { items: selected, positions } = this.draft;
    const params = { selected, local, multilLibSelect: true, singleModel: this.isSingle(positions) };
    variant
      .tree()
      .pipe(
        concatMap((data) =>
          this.nav.modal(() => import('../library/problem-category-picker.component'), { ...params, data }),
        ),
      )
      .subscribe({
        // The draft takes the items at once. If the variant then fails to store the pick, that is
        // reported, but the choice stays in the form.
        next: ({ problems }: PickedProblems) => {
          this.draft.items = problems;
          variant.picked(problems).subscribe({ error: notSaved() });
        },
        error: notLoaded(),
      });
  }

  /**
   * The photos are counted on each save, after the owner type has been answered. If that question
   * ends without an answer, nothing is checked or written.
   */
  save(isStashed: boolean): void {
    this.askOwnerType()
      .pipe(concatMap((isownerType) => this.photos.count().pipe(map((count) => ({ isownerType, count })))))
      .subscribe({
        next: ({ isownerType, count }) => {
          const missing = this.missing(count, isStashed);
          if (missing) toast(missing);
          else this.write(isStashed, isownerType);
        },
        error: notLoaded(),
      });
  }

  /**
   * Needs an opened problem. The page closes only after the removal has gone through.
   */
  delete(): void {
    const remove = async () => {
      // Another problem may have them too.
      await this.photos.revertPhotos();
      await this.records.delete(this.opened!);
    };
    const failed = (failure: unknown) => failureText(failure, '删除失败');
    this.dialogs
      .confirm('是否删除该记录？', { ...YES_NO, isDestructive: true })
      .pipe(concatMap(() => this.sending.run(() => this.photos.keptBy(remove), { failed })))
      .subscribe(() => this.nav.close());
  }

  /** The positions lie on the drawing of their part. */
  private setPart(part: Region): void {
    // Compare before assigning the region below, or the ids would be equal and the old positions
    // would stay. Choosing the same region again keeps them.
    if (part.id !== this.draft.region?.id) this.draft.positions = [];
    this.draft.region = part;
    this.remark = this.variant.remark(part.name);
  }

  /**
   * Asks only if something would be lost: with no positions, or with the same region, the answer
   * is yes at once. A dialog that ends without an answer counts as no.
   */
  private mayChangeTo({ id }: Region): Observable<boolean> {
    const { region, positions } = this.draft;
    if (!id || id === region?.id || !positions.length) return of(true);
    return this.dialogs.confirm('切换区域将会丢失图纸上的位置信息,您是否要这样做', YES_NO).pipe(defaultIfEmpty(false));
  }

  /**
   * Without a drawing the callback runs and the result ends empty, so nothing downstream may wait
   * for a value. With one, the points that come back replace the former positions, and each is
   * stamped with the id of the drawing it was marked on.
   */
  private mark({ id, name }: Region, withoutDrawing: () => void): Observable<unknown> {
    const { local } = this;
    const { items, positions } = this.draft;
    return findDrawing(local, id).pipe(
      concatMap((drawing) => {
        if (!drawing) {
          withoutDrawing();
          return EMPTY;
        }
        const vps = positions as TargetValuePoint[];
        const params = { local, drawing, vps, region: { id, name }, singleModel: this.isSingle(items) };
        return this.nav
          .modal(() => import('@app/map/drawing/drawing-marker.page'), params)
          .pipe(
            tap((points: TargetValuePoint[]) => {
              this.draft.positions = points.map((point) => ({ ...point, drawingId: drawing.drawingId }));
              this.doDefalut();
            }),
          );
      }),
    );
  }

  /** What follows the place: the item, while there is none. */
  private doDefalut(): void {
    if (!this.draft.items.length) this.targetOpen();
  }

  /** Whether only one position may be marked, given the items; or only one item chosen, given the positions. */
  private isSingle(others: unknown[]): boolean {
    // Opened and copied problems are always single. For a new one of a variant that does not
    // cross, one item still allows many positions, but two items (2 > 1) allow one position, and
    // the other way round.
    return !!this.data || (!this.variant.crossesItemsAndPositions && others.length > 1);
  }

  private newGroup(): string {
    return `${this.local.model}_v2_${Velmor.uuid()}`;
  }

  /**
   * Answers undefined rather than nothing when no question is needed, because an empty observable
   * would stop the save.
   */
  private askOwnerType(): Observable<number | undefined> {
    return this.variant.asksOwnerType ? askOwnerType(this.dialogs) : of(undefined);
  }

  /**
   * To put a problem aside, a photo and a region are enough. A full save also needs an item, the
   * unit and person where the variant requires them, and the batch and matter, which come from an
   * opened problem alone.
   */
  private missing(photos: number, isStashed: boolean): string | undefined {
    const { opened, variant } = this;
    const { info, items, region } = this.draft;
    const toStash = [needs.photo(photos), needs.region(region)];
    const toSave = [
      needs.item(items[0]),
      needs.unit(!variant.needsUnit || info.accountabilityUnitId),
      needs.person(!variant.needsPerson || info.liabilityId),
      needs.records(opened?.bathch, opened?.matter),
    ];
    return firstMissing(isStashed ? toStash : [...toStash, ...toSave]);
  }

  /**
   * `saving` is handed on as a function, so no record is touched before the sender runs it. The
   * answers are kept for the next problem only after it has succeeded.
   */
  private write(isStashed: boolean, isownerType?: number): void {
    const { opened, records, photos } = this;
    const items = this.draft.items.map((item) => this.variant.recorded(item));
    const draft = { ...this.draft, items, isownerType };
    const saving = async () => {
      if (!opened) return records.add(draft, isStashed);
      const update = (group: string) => records.update(opened, { ...draft, group }, isStashed);
      // If another problem uses the same photos, this one moves to a new group, which `savedApart`
      // passes to `update`. Otherwise the group stays as it is.
      const isShared = await records.sharesPhotos(opened);
      return isShared ? photos.savedApart(this.newGroup(), update) : update(draft.group);
    };
    this.sending
      .run(() => photos.keptBy(saving), { done: isStashed ? '暂存成功' : '保存成功!', failed: '保存失败' })
      .subscribe(() => {
        this.last.keep(draft);
        this.nav.close();
      });
  }
}

/**
 * Called without data it gives a blank draft. A copy gets a new id and no positions, so it cannot
 * stand for its source. A missing level, or 0, becomes the common one.
 */
function draftLike({ region, level, target, library, ...point }: CopiedProblem = {}): ProblemDraft {
  return {
    id: Velmor.uuid(),
    group: '',
    region,
    positions: [],
    items: target ? [{ ...target, _lib: library }] : [],
    level: level || ProblemLevel.Common,
    info: infoOf(point),
  };
}

/**
 * Goes through `draftLike` and then puts back what a copy must not have: id, group and position.
 * The library is the one the point names, else the first. The point's own answers go over those of
 * its target. A point with lat and lng both 0 or absent counts as unmarked; one with lat 0.4 and
 * lng 0 is kept.
 */
function openedDraft({ matter }: OpenedProblem): ProblemDraft {
  const { region, level, _target, _library, libraries } = matter;
  const point = openedPoint(matter) ?? {};
  const library = _library?.find(({ id }) => id === point.libraryId) ?? _library?.[0];
  const like = { ...responsibleOf(libraries[0]?.targets[0]), ...point, region, level, target: _target?.[0], library };
  return {
    ...draftLike(like),
    id: matter.id,
    group: point.groupId ?? '',
    positions: point.lat || point.lng ? [point] : [],
  };
}
