/*
 * Edits one problem of a rated target. ngOnInit turns a stored record into a draft, or starts a
 * new draft that has just the region, and hands it to the inherited form. The overrides below tell
 * the form which units to offer and what is required. keep and remove then give target.problems a
 * new array, and amended writes into the existing record; all of this changes objects in memory.
 */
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
  /** The engineering. */
  region!: { id: string; name: string };
  value?: EvaluationProblemRecord;

  readonly needsPlace = false;
  protected override leavingWarning = '未保存的评价将丢失';

  /**
   * inject works only while the page is being constructed, so the role is read here and not in
   * record.
   */
  private readonly roleType = inject(AuthService).getRoleType();

  get subject(): string {
    return this.target.name;
  }

  ngOnInit(): void {
    const { local, target, taskId, value } = this;
    // Stays undefined for a new problem, so begin gets a draft with the region alone. The record
    // itself serves as the mark, since it carries the point, the coordinates and the drawing.
    const stored = value && {
      id: value.id,
      region: value.region,
      mark: value,
      unit: { id: value.unitId ?? '', name: value.unitName ?? '' },
      timeLimit: value.timeLimit ?? this.draft.timeLimit,
      group: value.groupId,
    };
    // dropStrayPhotos in LocalSafetyEvaluation matches the groups of a target by this same prefix,
    // dash included, so the two must change together.
    this.begin(
      [taskId, target.id],
      `${checkPhotoGroup(taskId, target.id)}-`,
      stored ?? { region: this.region },
      local.regionPartner.find(),
    );
  }

  /** The unit and the time limit are in the list at once. */
  protected override cost(): unknown {
    const { region, mark } = this.draft;
    return [region?.id, mark?.lat, mark?.lng];
  }

  protected units() {
    return this.local.regionPartner.findAll();
  }

  protected needs(): Need[] {
    // record reads unit!.id without a check, so this requirement has to be met before keep runs.
    return [needs.unit(this.draft.unit?.id)];
  }

  /** A listed problem takes them at once, but is never left without a unit. */
  protected override amended(): void {
    const { value, unitName } = this;
    const { unit, timeLimit } = this.draft;
    // Object.assign skips an undefined source: without a unit the time limit is still written,
    // while the old unitId and unitName stay.
    if (value) Object.assign(value, { timeLimit }, unit && { unitId: unit.id, unitName });
  }

  protected async keep(): Promise<void> {
    const { problems = [] } = this.target;
    const record = this.record();
    // Replaces by id in the same position, or appends. With a and b listed, a record with id b
    // gives a and the new b; a record with id c gives a, b, c.
    this.target.problems = problems.some(({ id }) => id === record.id)
      ? problems.map((one) => (one.id === record.id ? record : one))
      : [...problems, record];
  }

  protected async remove(): Promise<void> {
    // The filter reads the id of value, so a stored problem must have been passed in. A target
    // without a list stays without one.
    this.target.problems = this.target.problems?.filter(({ id }) => id !== this.value!.id);
  }

  private record(): EvaluationProblemRecord {
    const { local, target } = this;
    // An id in the draft is passed on, so that keep finds the record to replace; an undefined one
    // makes _newTargetValuePoint draw a new uuid.
    const { id, mark, unit, timeLimit, group } = this.draft;
    const region = this.draft.region!;
    // Without a mark the problem gets a fresh point id and no coordinates: it then belongs to the
    // region as a whole.
    const { geomeryPointId, lat, lng, drawingId, drawing }: Mark = mark ?? { geomeryPointId: Velmor.uuid() };
    const enterprise = Velmor.user?.enterprise;
    return {
      ...local._newTargetValuePoint(region, target, geomeryPointId, group, lat, lng, drawingId, id),
      drawing,
      region,
      regionType: region.regionType,
      timeLimit,
      bid: this.taskId,
      roleType: this.roleType,
      enterpriseId: enterprise?.id,
      enterpriseName: enterprise?.name,
      enterpriseType: enterprise?.type,
      description: '不满足评价标准',
      unitId: unit!.id,
      unitName: this.unitName,
    };
  }
}
