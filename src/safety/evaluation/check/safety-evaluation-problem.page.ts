import { Component, inject, type OnInit } from '@angular/core';
import type { EvaluationProblemRecord } from '@app/api/v2/safety/safety-evaluation.model';
import { AuthService } from '@app/core/user/auth-service';
import { Velmor } from '@app/core/velmor';
import { PLACED_PROBLEM_PARTS, PlacedProblemForm, type Mark } from '@app/media/problem-form/placed-problem-form';
import { needs, type Need } from '@app/widgets/form/first-missing';
import { checkPhotoGroup } from '../check-photo-group';
import type { LocalSafetyEvaluation } from '../local-safety-evaluation';
import type { RatedTarget } from './evaluation-sheet';

/** Records a problem in its target's list, which the check page stores. A new one lies in the engineering as a whole. */
@Component({
  selector: 'safety-evaluation-problem',
  imports: PLACED_PROBLEM_PARTS,
  templateUrl: '../../../media/problem-form/placed-problem-form.html',
})
export default class SafetyEvaluationProblemPage extends PlacedProblemForm implements OnInit {
  local!: LocalSafetyEvaluation;
  target!: RatedTarget;
  taskId!: string;
  value?: EvaluationProblemRecord;

  readonly needsPlace = false;
  protected override leavingWarning = '未保存的评价将丢失';

  private readonly roleType = inject(AuthService).getRoleType();

  get subject(): string {
    return this.target.name;
  }

  ngOnInit(): void {
    const { value } = this;
    const prefix = `${checkPhotoGroup(this.taskId, this.target.id)}-`;
    if (!value) return this.begin(prefix, this.local.regionPartner.find());
    this.region = value.region;
    this.mark = value;
    this.unit = { id: value.unitId ?? '', name: value.unitName ?? '' };
    this.timeLimit = value.timeLimit ?? this.timeLimit;
    void this.photos.open(value.groupId || prefix + Velmor.uuid(), !value.groupId);
    // The unit and the time limit are in the list at once.
    this.photos.watch(() => [this.region?.id, this.mark?.lat, this.mark?.lng]);
  }

  protected units() {
    return this.local.regionPartner.findAll();
  }

  protected needs(): Need[] {
    return [needs.unit(this.unit?.id)];
  }

  /** A listed problem takes them at once, but is never left without a unit. */
  protected override amended(): void {
    const { value, unit, unitName, timeLimit } = this;
    if (value) Object.assign(value, { timeLimit }, unit && { unitId: unit.id, unitName });
  }

  protected async keep(): Promise<void> {
    const { problems = [] } = this.target;
    const record = this.record();
    this.target.problems = this.value
      ? problems.map((one) => (one.id === record.id ? record : one))
      : [...problems, record];
  }

  protected async remove(): Promise<void> {
    this.target.problems = this.target.problems?.filter(({ id }) => id !== this.value!.id);
  }

  private record(): EvaluationProblemRecord {
    const { local, photos, target, value } = this;
    const region = this.region!;
    const { geomeryPointId, lat, lng, drawingId, drawing }: Mark = this.mark ?? { geomeryPointId: Velmor.uuid() };
    const enterprise = Velmor.user?.enterprise;
    return {
      ...local._newTargetValuePoint(region, target, geomeryPointId, photos.group, lat, lng, drawingId, value?.id),
      drawing,
      region,
      regionType: region.regionType,
      timeLimit: this.timeLimit,
      bid: this.taskId,
      roleType: this.roleType,
      enterpriseId: enterprise?.id,
      enterpriseName: enterprise?.name,
      enterpriseType: enterprise?.type,
      description: '不满足评价标准',
      unitId: this.unit!.id,
      unitName: this.unitName,
    };
  }
}
