import { Directive, ViewChild, inject } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonIcon } from '@ionic/angular/ion-icon';
import { concatMap, filter, tap, type Observable } from 'rxjs';
import type { TargetValuePoint } from '@app/api/v2/checks/batch.model';
import type { RegionDrawing } from '@app/api/v2/files/region-drawing.model';
import type { Region } from '@app/api/v2/organisation/region.model';
import { Dialogs } from '@app/core/dialogs';
import type { LocalBizModule } from '@app/core/local/modules/local-biz-module';
import { Navigator } from '@app/core/navigator';
import { toast } from '@app/core/toast';
import { Velmor } from '@app/core/velmor';
import { markProblem } from '@app/map/drawing/mark-problem';
// By its full name: the pages that take the parts below must be able to follow it.
import { ImagesCameraComponent } from '@app/media/camera/images-camera.component';
import { DaysSelectComponent } from '@app/widgets/filter/days-select.component';
import { ChoiceField } from '@app/widgets/form/choice-field.component';
import { chooseRegion } from '@app/widgets/form/choose-region';
import { firstMissing, needs, type Need } from '@app/widgets/form/first-missing';
import { TimeLimitField } from '@app/widgets/form/time-limit-field.component';
import { UnsavedChanges } from '@app/widgets/form/unsaved-changes';
import { notLoaded } from '@app/widgets/loading/not-loaded';
import { PageHeader } from '@app/widgets/page-header.component';
import { openPicker } from '@app/widgets/picker/open-picker';
import { sender } from '@app/widgets/sender';
import { CascadeSelectService } from '@app/widgets/tree/cascade-select.component';

export const PLACED_PROBLEM_PARTS = [
  CascadeSelectService,
  ChoiceField,
  DaysSelectComponent,
  FormsModule,
  ImagesCameraComponent,
  IonButton,
  IonContent,
  IonFooter,
  IonIcon,
  PageHeader,
  TimeLimitField,
];

export interface ResponsibleUnit {
  id: string;
  name: string;
  aliasName?: string;
}

/** Where a problem was marked, and on what. */
export type Mark = Pick<TargetValuePoint, 'geomeryPointId' | 'lat' | 'lng' | 'drawingId'> & { drawing?: RegionDrawing };

/** All that the form says. */
export interface PlacedDraft {
  /** Of its record. */
  id: string;
  region?: Pick<Region, 'id' | 'name'> & Partial<Region>;
  mark?: Mark;
  unit?: ResponsibleUnit;
  timeLimit: number;
  /** Stays missing where the user writes none. */
  description?: string;
  /** Of its photos. */
  group: string;
}

const YES_NO = { ok: '是', cancel: '否' };

/**
 * A page that records one problem of a given target: its photos, a part with a mark on its drawing, a unit and a time
 * limit. The business makes its record of the draft.
 */
@Directive()
export abstract class PlacedProblemForm {
  abstract local: LocalBizModule;
  /** The problem that is edited. */
  abstract value?: object;
  /** What the problem is. */
  abstract readonly subject: string;
  /** Whether a problem needs a part and a mark. */
  abstract readonly needsPlace: boolean;

  draft: PlacedDraft = { id: '', timeLimit: 7, group: '' };

  readonly photos = new UnsavedChanges(() => this.local.files);
  /** Stands over the question whether to go back to the workbench. */
  protected leavingWarning?: string;

  @ViewChild(ImagesCameraComponent) private readonly camera!: ImagesCameraComponent;
  @ViewChild(CascadeSelectService) private readonly regionTree!: CascadeSelectService;

  private readonly nav = inject(Navigator);
  private readonly dialogs = inject(Dialogs);
  private readonly sending = sender();

  protected abstract units(): Observable<ResponsibleUnit[]>;
  /** What a problem must have beside its photo, in the order in which it is told. */
  protected abstract needs(): Need[];
  protected abstract keep(): Promise<unknown>;
  protected abstract remove(): Promise<unknown>;

  /** Told when another unit or time limit has been chosen. */
  protected amended(): void {}

  get needsMark(): boolean {
    return this.needsPlace;
  }

  get title(): string {
    return this.value ? '编辑问题' : '新增问题';
  }

  get unitName(): string {
    const { unit } = this.draft;
    return unit?.aliasName || unit?.name || '';
  }

  /** A mark belongs to its part's drawing, and goes with the part. */
  openRegionSelect(): void {
    chooseRegion(this.regionTree, this.local.regions.findAll(), { from: this.draft.region?.id })
      .pipe(filter(({ id }) => id !== this.draft.region?.id))
      .subscribe({
        next: (region) => {
          Object.assign(this.draft, { region, mark: undefined });
          this.setPos();
        },
        error: notLoaded(),
      });
  }

  setPos(): void {
    const { local } = this;
    const { mark, region } = this.draft;
    if (!region) return toast('请选择区域位置!');
    markProblem(this.nav, { local, value: mark, drawing: mark?.drawing, region }).subscribe({
      next: (marked) => (this.draft.mark = marked),
      error: notLoaded(),
    });
  }

  chooseCompany(): void {
    const selectIds = this.draft.unit?.id;
    this.units()
      .pipe(
        concatMap((data) => openPicker(this.nav, 'SimpleSelectPage', { title: '责任单位', data, selectIds })),
        tap(([unit]) => (this.draft.unit = unit && bareUnit(unit))),
      )
      .subscribe({ next: () => this.amended(), error: notLoaded() });
  }

  setTimeLimit(days: number): void {
    this.draft.timeLimit = days;
    this.amended();
  }

  save(): void {
    this.photos.count().subscribe({
      next: (count) => {
        const missing = firstMissing([needs.photo(count), ...this.needs()]);
        if (missing) return toast(missing);
        this.sending
          .run(() => this.photos.keptBy(() => this.keep()), { done: '保存成功!', failed: '保存失败' })
          .subscribe(() => this.nav.close());
      },
      error: notLoaded(),
    });
  }

  delete(): void {
    this.dialogs
      .confirm('是否删除该记录？', { ...YES_NO, isDestructive: true })
      .pipe(concatMap(() => this.sending.run(() => this.photos.keptBy(() => this.remove()), { failed: '删除失败' })))
      .subscribe(() => this.nav.close());
  }

  /** Back to the workbench. */
  appCenter(): void {
    this.photos.askForWorkbench(undefined, this.leavingWarning).subscribe(() => this.nav.popTo(0));
  }

  /** `said` is what a stored problem says. A new one begins with its photo, then its part. */
  protected begin(
    of: string[],
    groupPrefix: string,
    said: Partial<PlacedDraft>,
    proposedUnit: Observable<ResponsibleUnit | undefined>,
  ): void {
    const { photos, value } = this;
    const group = said.group || groupPrefix + Velmor.uuid();
    this.draft = { ...this.draft, id: Velmor.uuid(), ...said, group };
    const subject = [...of, ...(value ? [this.draft.id] : [])].join();
    if (value) photos.watch(() => this.cost());
    const isRestored = photos.keep(this, 'draft', {
      of: subject,
      isNew: !value,
      group: (draft) => draft.group,
      stored: this.cost(),
      // The unit of a new one is proposed.
      told: value ? undefined : ({ unit, ...draft }) => draft,
    });
    if (value || isRestored) return;
    proposedUnit.subscribe({
      next: (unit) => (this.draft.unit ??= unit && bareUnit(unit)),
      error: notLoaded(),
    });
    photos.takeFirst(
      () => this.camera,
      () => this.openRegionSelect(),
    );
  }

  /** What is lost with the form of a stored problem. */
  protected cost(): unknown {
    return this.draft;
  }
}

/** Without its people. */
function bareUnit({ id, name, aliasName }: ResponsibleUnit): ResponsibleUnit {
  return { id, name, aliasName };
}
