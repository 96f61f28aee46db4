/*
 * Lists the points recorded for one ticked problem and opens the problem form for an existing
 * point or a new one. It supplies `ProblemList` with a caption, the points and the way to the
 * form. The points are read from the sheet's own matter, which is also what the form receives, so
 * both work on one record.
 */
import { Component } from '@angular/core';
import type { BatchRecord, MatterRecord } from '@app/api/v2/checks/batch.model';
import type { LibraryRecord, LibraryTarget } from '@app/api/v2/checks/library.model';
import { TICKED_ONLY, type ScoringPoint } from '@app/api/v2/safety/safety-scoring.model';
import { PROBLEM_LIST_PARTS, ProblemList } from '../../rated-tasks/problem-list';
import type { LocalSecMonth } from '../local-sec-month';

/** What was recorded for a problem that is ticked on a score sheet. */
@Component({
  selector: 'check-item-points',
  imports: PROBLEM_LIST_PARTS,
  templateUrl: '../../rated-tasks/problem-list.html',
  styleUrl: '../../rated-tasks/problem-list.css',
})
export default class CheckItemPointsPage extends ProblemList<ScoringPoint> {
  local!: LocalSecMonth;
  library!: LibraryRecord;
  /** The ticked problem. */
  item!: LibraryTarget;
  /** The sheet's own records, which the problem form changes. */
  data!: { batch?: BatchRecord; matter?: MatterRecord };

  get caption(): string {
    return `${this.library.name}>${this.item.name}`;
  }

  /**
   * Without a value the form gets undefined and so has no existing point to edit.
   */
  goTo(value?: ScoringPoint): void {
    const { local, item } = this;
    const data = { matter: this.data.matter, bathch: this.data.batch };
    this.nav.push(() => import('@app/problem/entry/scored/problem-edit.page'), { local, value, data, item });
  }

  protected problems(): ScoringPoint[] {
    // Goes from the matter to the item's library and on to the target. A missing link at any step
    // yields an empty list instead of an error.
    const target = this.data.matter?.libraries
      .find(({ libraryId }) => libraryId === this.item.libraryId)
      ?.targets.find(({ targetId }) => targetId === this.item.id);
    // A value with the status `TICKED_ONLY` stands for the tick alone. If a target holds one of
    // these and two others, the list shows two.
    return target?.values.filter(({ status }) => status !== TICKED_ONLY) ?? [];
  }
}
