import { Component, type OnInit } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import {
  BatchType,
  type BatchRecord,
  type MatterRecord,
  type TargetValuePoint,
  type TargetValueRecord,
} from '@app/api/v2/checks/batch.model';
import type { LibraryTarget } from '@app/api/v2/checks/library.model';
import { TICKED_ONLY, type ScoringPoint } from '@app/api/v2/safety/safety-scoring.model';
import type { LocalMeasure } from '@app/core/local/modules/local-measure';
import type { Place } from '@app/core/local/modules/measure-records';
import { Velmor } from '@app/core/velmor';
import { PLACED_PROBLEM_PARTS, PlacedProblemForm } from '@app/media/problem-form/placed-problem-form';
import { needs, type Need } from '@app/widgets/form/first-missing';

/** The units that can answer for problems. */
const ANSWERABLE = 1;

interface ScoringStore extends LocalMeasure {
  _newTargetValuePoint(
    region: Place,
    target: TargetValueRecord,
    geomeryPointId: string,
    groupId: string,
    lat?: string | number,
    lng?: string | number,
    drawingId?: string,
    id?: string,
  ): TargetValuePoint;
}

/** Records a problem of an item that was ticked on a score sheet, in the check that the sheet holds. */
@Component({
  selector: 'problem-edit',
  imports: PLACED_PROBLEM_PARTS,
  templateUrl: '../../../media/problem-form/placed-problem-form.html',
})
export default class ProblemEditPage extends PlacedProblemForm implements OnInit {
  local!: ScoringStore;
  value?: ScoringPoint;
  data!: { matter?: MatterRecord; bathch?: BatchRecord };
  /** The problem item. */
  item!: LibraryTarget;

  readonly needsPlace = true;
  override description = '';
  private target?: TargetValueRecord;

  get subject(): string {
    return this.item.name;
  }

  ngOnInit(): void {
    const { data, item, local, value } = this;
    const prefix = `biz${BatchType.SafetyScoring}_`;
    this.target = data.matter?.libraries
      .find(({ libraryId }) => libraryId === item.libraryId)
      ?.targets.find(({ targetId }) => targetId === item.id);
    if (!this.target) return;
    if (!value)
      return this.begin(
        prefix,
        local.constructionUser.find(({ partnerType }) => partnerType === ANSWERABLE),
      );

    this.region = value.region;
    this.mark = value;
    this.unit = { id: value.accountabilityUnitId ?? '', name: value.accountabilityUnitName ?? '' };
    this.timeLimit = Number(value.timeLimit ?? this.timeLimit);
    this.description = value.description ?? '';
    void this.photos.open(value.groupId || prefix + Velmor.uuid(), !value.groupId);
    this.photos.watch(() => [this.region?.id, this.mark, this.unit, this.timeLimit, this.description]);
  }

  protected units() {
    return this.local.constructionUser.findAll();
  }

  protected needs(): Need[] {
    return [
      needs.region(this.region),
      [this.mark?.geomeryPointId && this.mark.lng, '请在图纸上标记问题位置!'],
      needs.unit(this.unit?.id),
      needs.records(this.data.bathch, this.target),
    ];
  }

  /** The first recorded problem takes the place of the mere tick. */
  protected async keep(): Promise<void> {
    const point = await this.point();
    const points = this.target!.values.filter(({ status }) => status !== TICKED_ONLY);
    await this.write(this.value ? points.map((one) => (one.id === point.id ? point : one)) : [...points, point]);
  }

  protected remove(): Promise<void> {
    return this.local.withTraces(() => this.write(this.target!.values.filter(({ id }) => id !== this.value!.id)));
  }

  private async point(): Promise<ScoringPoint> {
    const { item, local, photos, region, target, value } = this;
    const { geomeryPointId, lat, lng, drawingId } = this.mark!;
    const library = await firstValueFrom(local.libraries.get(item.libraryId!));
    return {
      ...local._newTargetValuePoint(region!, target!, geomeryPointId, photos.group, lat, lng, drawingId, value?.id),
      description: this.description,
      timeLimit: this.timeLimit,
      accountabilityUnitId: this.unit!.id,
      accountabilityUnitName: this.unitName,
      targetName: item.name,
      region,
      _library: (library ? [library] : []).map(({ targets, ...bare }) => bare),
      _target: [{ ...item }],
    };
  }

  /** The sheet's check keeps only what has been stored. */
  private async write(points: TargetValuePoint[]): Promise<void> {
    const target = this.target!;
    const before = target.values;
    target.values = points;
    try {
      await firstValueFrom(this.local.batchs.addOrUpdate(this.data.bathch!));
      await firstValueFrom(this.local.matters.addOrUpdate(this.data.matter!));
    } catch (failure) {
      target.values = before;
      throw failure;
    }
  }
}
