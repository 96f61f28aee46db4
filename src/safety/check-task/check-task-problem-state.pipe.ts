/*
 * Filters problems by a tab's state through withinState(). As a pure pipe it runs again for a new
 * array or state, not after a change within the array.
 */
import { Pipe, type PipeTransform } from '@angular/core';
import type { CheckTaskProblem } from '@app/api/v2/safety/check-task.model';
import { withinState } from '@app/widgets/tabs/within-state';

/** The problems of a tab. */
@Pipe({ name: 'checkTaskProblemState' })
export class CheckTaskProblemStatePipe implements PipeTransform {
  transform(problems: CheckTaskProblem[], state?: number | null): CheckTaskProblem[] {
    return withinState(problems, state, (problem) => problem.state);
  }
}
