/*
 * Lists the problems of one failing target through the shared problem list and opens the page for
 * a new or an existing one. It works on the target object of the check page and writes no table
 * itself: the problems are stored when that page saves its sheet.
 */
import { Component } from '@angular/core';
import type { LibraryRecord } from '@app/api/v2/checks/library.model';
import type { EvaluationProblemRecord } from '@app/api/v2/safety/safety-evaluation.model';
import { PROBLEM_LIST_PARTS, ProblemList } from '../../rated-tasks/problem-list';
import type { LocalSafetyEvaluation } from '../local-safety-evaluation';
import type { RatedTarget } from './evaluation-sheet';

/** The problems of a target that fails the standard. */
@Component({
  selector: 'evaluation-target-problems',
  imports: PROBLEM_LIST_PARTS,
  templateUrl: '../../rated-tasks/problem-list.html',
  styleUrl: '../../rated-tasks/problem-list.css',
})
export default class EvaluationTargetProblemsPage extends ProblemList<EvaluationProblemRecord> {
  local!: LocalSafetyEvaluation;
  library!: LibraryRecord;
  /** The check page's own target. */
  item!: RatedTarget;
  taskId!: string;
  /** The engineering. */
  region!: { id: string; name: string };

  get caption(): string {
    return `${this.item.name}(不满足评价标准)`;
  }

  /**
   * Hands on the target itself and not a copy, so that a change to its list reaches the sheet.
   * Without `value` no existing problem is passed.
   */
  goTo(value?: EvaluationProblemRecord): void {
    const { local, item: target, taskId, region } = this;
    this.nav.push(() => import('./safety-evaluation-problem.page'), { local, target, taskId, region, value });
  }

  /**
   * A target that has just been marked as failing may have no list yet.
   */
  protected problems(): EvaluationProblemRecord[] {
    return this.item.problems ?? [];
  }
}
