/*
 * Builds point and value records from a problem, passes their judging on to the formula service,
 * and fetches the problems of a stage. A point is made first and then handed to `newTargetValue`;
 * both take their ids from the same helper, so they agree in region, library and target.
 */
import { Injectable, inject } from '@angular/core';
import { PointKind, PointResult, type TargetValuePoint, type TargetValueRecord } from '@app/api/v2/checks/batch.model';
import type { ProblemResult } from '@app/api/v2/checks/problem.model';
import type { LocalProblemOffline } from '@app/core/problems/local-problem-offline';
import { Velmor } from '@app/core/velmor';
import { MeasureFormulaService } from '@app/measure/formula/measure-formula.service';

/** Makes and judges the records with which a problem's target is measured again. They belong to no check. */
@Injectable({ providedIn: 'root' })
export class ProblemService {
  private readonly formulas = inject(MeasureFormulaService);

  /**
   * A new point has one blank value and counts as passed before anything is measured.
   */
  newTargetValuePoint(problem: ProblemResult): TargetValuePoint {
    const { geomeryPointId = '', lat, lng, drawingId } = problem;
    return {
      ...ownersOf(problem),
      id: Velmor.uuid(),
      geomeryPointId,
      lat,
      lng,
      drawingId,
      dataType: PointKind.Values,
      values: [''],
      result: PointResult.Pass,
      groupId: '',
      groupIndex: 1,
      recordType: 1,
    };
  }

  newTargetValue(problem: ProblemResult, point: TargetValuePoint): TargetValueRecord {
    // The record holds the given point itself, so later edits to the point show in the record too.
    return { ...ownersOf(problem), result: 0, rate: 0, resultDescribe: '', values: [point] };
  }

  setResult(...judged: Parameters<MeasureFormulaService['setResult']>): boolean {
    return this.formulas.setResult(...judged);
  }

  /** The problems of a stage; one that is an item of another names that one by `extend1`. */
  getProblems(
    local: Pick<LocalProblemOffline, 'problems'>,
    filter: ((problem: ProblemResult) => unknown) | null | undefined,
    callback: (problems: ProblemResult[]) => void,
  ): void {
    // Without a filter the callback gets the emitted list itself, not a copy. On an error it isn't
    // called. No subscription is returned, so a caller can't cancel.
    local.problems().subscribe({
      next: (problems) => callback(filter ? problems.filter(filter) : problems),
      error: Velmor.error(),
    });
  }
}

function ownersOf({ regionId, libraryId = '', targetId }: ProblemResult) {
  return { batchId: '', matterId: '', regionId, libraryId, targetId };
}
