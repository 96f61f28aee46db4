import { SlicePipe } from '@angular/common';
import { Component, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { concatMap, forkJoin, map, type Observable } from 'rxjs';
import { PartnerType, type Team } from '@app/api/v2/organisation/partner.model';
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
import { responsibleOf, Responsibles } from '@app/widgets/form/responsibles';
import { TimeLimitField } from '@app/widgets/form/time-limit-field.component';
import { UnsavedChanges } from '@app/widgets/form/unsaved-changes';
import { notLoaded } from '@app/widgets/loading/not-loaded';
import { PageHeader } from '@app/widgets/page-header.component';
import { LevelField, ProblemLevel } from '../entry/steps/level-field.component';
import { ResponsibleFields } from '../entry/steps/responsible-fields.component';
import type { PickedProblems } from '../library/problem-category-picker.component';
import type { ProblemItem } from '../library/problem-tree';
import { defaultTeam, defaultUnit, type Divisions } from './default-responsibles';
import { areaOf, partTree } from './part-tree';
import type { PinAnswer, PinPoint } from './pin-record';

/** Asks for the problems at one pin, and answers `PinAnswer`. Apart from the photos it stores nothing. */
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
  group?: string;
  /** What is stored for the pin. */
  ponits?: PinPoint[];
  level: string | number = '1';
  timeLimit = '7';
  /** How the house is finished: "毛坯", "精装". */
  tag?: string;
  partner?: Team;

  parts: HousePart[] = [];
  selectPart?: HousePart;
  isExpandPart = true;
  /** The chosen problems. */
  source: ProblemItem[] = [];
  people!: Responsibles;

  private readonly changes = new UnsavedChanges();
  private readonly singleModel = !!Velmor.config.get('yf:single:problem');
  private readonly nav = inject(Navigator);
  private readonly dialogs = inject(Dialogs);

  ngOnInit(): void {
    const { ponits = [], partner } = this;
    const { type } = areaOf(this.region, this.tag);
    const info = {
      ...responsibleOf(ponits[0]),
      accountabilityUnitId: partner?.id,
      accountabilityUnitName: partner?.name,
    };
    this.people = new Responsibles(this.nav, this.local, info, { isPop: true, unitChosen: () => this.offerTeam() });
    this.parts = ((Velmor.config.get('parts') ?? []) as HousePart[]).filter((part) => part.type === type);
    this.selectPart = this.parts.find(({ id }) => String(id) === ponits[0]?.description?.split('-')[0]);
    this.isExpandPart = !this.selectPart;
    this.source = ponits.map(
      ({ targetId, targetName, libraryId, _id, _self }) =>
        ({ id: targetId, name: targetName, libraryId, _id, _self }) as ProblemItem,
    );
    this.changes.watch(() => [
      this.selectPart?.id,
      this.source.map(({ id }) => id),
      this.people.info,
      this.level,
      this.timeLimit,
    ]);
  }

  back(): void {
    this.changes.leave(`${this.ponits?.length ? '修改' : '问题'}尚未保存，是否放弃？`);
  }

  toggle(): void {
    this.isExpandPart = !this.isExpandPart;
  }

  selectorParts(): void {
    this.nav
      .modal(() => import('./part-select-modal.page'), { parts: this.parts, selected: this.selectPart })
      .subscribe((part: HousePart) => (this.selectPart = part));
  }

  selectProblems(): void {
    const { local, singleModel, source: selected } = this;
    const params = { selected, singleModel, local: singleModel ? null : local, variant: 'part' as const };
    const picker = () => import('../library/problem-category-picker.component');
    forkJoin([local.libraries.categories.findAll(), local.libraries.findAll()])
      .pipe(
        map(([categories, libraries]) => partTree(categories, libraries, areaOf(this.region, this.tag).words)),
        concatMap((tree) => this.nav.modal(picker, { ...params, ...tree })),
      )
      .subscribe({ next: ({ problems }: PickedProblems) => this.take(problems), error: notLoaded() });
  }

  imageLen(count: number, camera: ImagesCameraComponent): void {
    if (!count && !camera.filePhoto.isTaking) camera.addPhoto();
  }

  isShowPartner(): boolean {
    return this.getNum() > 0;
  }

  getNum(): number {
    return this.source.length;
  }

  ok(): void {
    const { selectPart: part, source: problems, timeLimit, level } = this;
    const { accountabilityUnitId: id, accountabilityUnitName: name = '', ...persons } = this.people.info;
    this.local.files.query(this.group ?? '').subscribe({
      next: (photos) => {
        const missing = firstMissing([
          [part, '请选择部位!'],
          [photos.length, '!请拍照片!'],
          [problems.length, '请选择问题!'],
          needs.unit(id),
        ]);
        if (missing) return void this.dialogs.alert(missing);
        const partner = { id: id!, name };
        this.nav.close({ part: part!, problems, partner, timeLimit, level, ...persons } satisfies PinAnswer);
      },
      error: notLoaded(),
    });
  }

  /** The first problem brings its time limit; where only one is chosen, also its level and the unit that answers. */
  private take(problems: ProblemItem[]): void {
    const [{ options, extend }] = (this.source = problems);
    if (options) this.timeLimit = String(options);
    if (!this.singleModel) return;
    this.level = extend?.includes('一般') ? ProblemLevel.Common : ProblemLevel.Urgent;
    this.divisions().subscribe({
      next: (divisions) => {
        const unit = defaultUnit(this.work, divisions);
        if (unit) this.people.setUnit(unit);
      },
      error: notLoaded(),
    });
  }

  private offerTeam(): void {
    this.divisions().subscribe({
      next: (divisions) =>
        this.people.setTeam(defaultTeam(this.people.info.accountabilityUnitId!, this.work, divisions)),
      error: notLoaded(),
    });
  }

  private get work() {
    return { regionId: this.region.id, professionId: this.source[0]?.professionId };
  }

  private divisions(): Observable<Divisions> {
    return forkJoin({
      professions: this.local.PartnerDivision.findAll(({ type }) => type === PartnerType.Construction),
      regions: this.local.regionDivides.findAll(),
      units: this.local.constructionUser.findAll(),
    });
  }
}
