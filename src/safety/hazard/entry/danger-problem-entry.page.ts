/*
 * Fills in and stores a hidden danger described in free text. The base form calls the protected
 * hooks below: one loads the check with its targets and earlier answers, one names what is
 * missing, and one writes. The choices of type and place go straight into the draft's data, while
 * the description stays apart and is combined with the targets when the findings are made.
 * Changing the type therefore has to replace the targets too.
 */
import { Component, ViewChild, inject } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { concatMap, filter, firstValueFrom, map, of, type Observable } from 'rxjs';
import { RegionType } from '@app/api/v2/organisation/region.model';
import { PatrolKind } from '@app/api/v2/safety/safety-patrol.model';
import { Dialogs } from '@app/core/dialogs';
import { ImagesCameraComponent } from '@app/media/camera/images-camera.component';
import { DaysSelectComponent } from '@app/widgets/filter/days-select.component';
import { ChoiceField } from '@app/widgets/form/choice-field.component';
import { joinedRegion, pathTo } from '@app/widgets/form/choose-region';
import { firstMissing } from '@app/widgets/form/first-missing';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { notLoaded } from '@app/widgets/loading/not-loaded';
import { PageHeader } from '@app/widgets/page-header.component';
import { SimpleSelectTreeComponent } from '@app/widgets/tree/simple-select-tree.component';
import { HazardProblemTypes } from '../store/hazard.model';
import { WorkbenchButton } from '../workbench-button.component';
import { enteredFindings, HazardCheck, tickedText } from './hazard-check';
import { HazardForm, NO_PHOTO } from './hazard-form';

/** Records a hidden danger that has no chip, in the user's words. */
@Component({
  selector: 'danger-problem-entry',
  imports: [
    ChoiceField,
    DaysSelectComponent,
    FormsModule,
    ImagesCameraComponent,
    IonButton,
    IonContent,
    IonFooter,
    LoadState,
    PageHeader,
    SimpleSelectTreeComponent,
    WorkbenchButton,
  ],
  templateUrl: './danger-problem-entry.page.html',
})
export default class DangerProblemEntryPage extends HazardForm {
  /** The `PatrolKind`, as text. */
  type?: string;
  /** The package's. */
  regionId!: string;

  @ViewChild(SimpleSelectTreeComponent) private readonly tree!: SimpleSelectTreeComponent;

  private readonly dialogs = inject(Dialogs);

  /** Whether the user names the hazard himself. */
  isOther(): boolean {
    // Tests for the word "other" within the type's name, so a longer name containing it counts as
    // well.
    return this.data.libraryName.includes('其他');
  }

  /**
   * Offers the types in the order of HazardProblemTypes and leaves out those not named there: with
   * X, Y in that list and Y, Z, X in the store, the user sees X, Y. Choosing nothing or the
   * present type again changes nothing.
   */
  setType(): void {
    const { data, local, people } = this;
    local
      .hazardTypes()
      .pipe(
        map((types) => HazardProblemTypes.flatMap((name) => types.filter((type) => type.name === name))),
        concatMap((types) => people._simpleSelect('危险源类型', types, data.libraryId)),
        filter(([type]) => type && type.id !== data.libraryId),
        concatMap(async ([{ id, name }]) => {
          // The targets are loaded before the type is changed. If that fails, the draft keeps its
          // former type with the targets that belong to it.
          this.draft.target = await this.opened.value!.targets(id);
          Object.assign(data, { libraryId: id, libraryName: name, name });
        }),
      )
      .subscribe({ error: notLoaded() });
  }

  /**
   * Offers only the buildings, opened at the present place. The tree can also report that the user
   * wants to enter a place himself, which leads to a prompt.
   */
  openRegionSelect(): void {
    const { data } = this;
    this.local.regions
      .findAll(({ regionType }) => regionType === RegionType.Building)
      .pipe(
        concatMap((buildings) => this.tree.open(buildings, [], pathTo(buildings, data.regionId), '选择位置', {}, true)),
        concatMap(({ customer, selected }) => (customer ? this.typedPlace() : of(joinedRegion(selected)))),
      )
      .subscribe({
        next: (place) => {
          // A place without a name, such as a typed one that was all blanks, leaves the former
          // choice as it is.
          if (place?.name) Object.assign(data, { regionId: place.id, regionName: place.name });
        },
        error: notLoaded(),
      });
  }

  /** Asks for the description. */
  check(): void {
    this.askText('问题描述', this.draft.description).subscribe((text) => (this.draft.description = text));
  }

  /**
   * The order matters: the targets depend on the check, and the description is taken from the
   * targets. Where no ticked text results, the first stored finding's targetId serves as the
   * description. The time limit in the data stays unless the answers hold one.
   */
  protected async open(): Promise<HazardCheck> {
    const { local, data, draft } = this;
    const check = await HazardCheck.open(local, data, this.regionId, data.batchId);
    draft.target = await check.targets(data.libraryId);
    data.timeLimit = check.answers.timeLimit ?? data.timeLimit;
    draft.description = tickedText(draft.target) || (check.stored?.[0]?.targetId ?? '');
    return check;
  }

  /** Any new hazard: its ids are made anew each time. */
  protected subject({ ids, stored }: HazardCheck): string | undefined {
    return stored && ids.batchId;
  }

  /**
   * The order of the pairs decides which message comes first. An empty description asks for a
   * text, while one of three spaces passes that pair and fails at the trimmed one.
   */
  protected missing(photos: number): string | undefined {
    const { data, target, description } = this.draft;
    return firstMissing([
      [data.libraryId, '未选择危险源类型'],
      // A new record has the package's id before any place is chosen.
      [data.regionId && data.regionName, '未选择位置'],
      [data.partnerID, '未选择责任单位'],
      [data.liabilityId, '未选择责任人'],
      [description, '请输入问题描述'],
      [description.trim(), '不能录入空字符串'],
      [photos, NO_PHOTO],
      [enteredFindings(target, description).length, '未输入问题'],
    ]);
  }

  protected async write(check: HazardCheck): Promise<void> {
    const { local, roleType } = this;
    const { data, target, description } = this.draft;
    // Without a type from the opener the record counts as a dynamic patrol.
    const kind = this.type || String(PatrolKind.Dynamic);
    // A source that was checked at its chip may have been bound to another one since.
    const bound = await firstValueFrom(local.localSafeDevice.get(data.id));
    // The record is written if the phone has none under this id, or one with the same chip. If the
    // data carries chip A and the stored row chip B, the row is left alone, so the newer binding
    // survives. The findings are saved either way.
    if (!bound || bound.chipId === data.chipId) await firstValueFrom(local.localSafeDevice.addOrUpdate(data));
    await check.save(data, enteredFindings(target, description), { kind, roleType });
  }

  /**
   * A typed place has no region of its own, so it is kept under the package's id with the typed
   * text as its name.
   */
  private typedPlace(): Observable<{ id: string; name: string }> {
    const question = { header: '自定义位置', message: '请输入位置信息' };
    return this.dialogs
      .prompt<{ place: string }>([{ name: 'place', placeholder: '位置信息' }], question)
      .pipe(map(({ place }) => ({ id: this.regionId, name: place.trim() })));
  }
}
