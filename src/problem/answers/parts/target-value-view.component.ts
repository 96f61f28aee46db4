/*
 * Shows the points of a repeated measurement as a strip of cells and keeps their results and pass
 * rate up to date. A chosen cell goes out through `current`; the parent writes the typed text into
 * that point and calls setValueResult, then checkResult. Both look the target up first, judge with
 * its rules, and write into the points and the target value they were given. Points are added and
 * removed in the parent's own array. The lookup may answer later, so follow-up work belongs in the
 * callbacks.
 */
import { Component, EventEmitter, Input, Output, inject, type OnInit } from '@angular/core';
import { PointResult, type TargetValuePoint, type TargetValueRecord } from '@app/api/v2/checks/batch.model';
import type { LibraryRecord, LibraryTarget } from '@app/api/v2/checks/library.model';
import type { ProblemResult } from '@app/api/v2/checks/problem.model';
import type { LocalTable } from '@app/core/local/local-table';
import { toast } from '@app/core/toast';
import { Velmor } from '@app/core/velmor';
import { hasValue } from '@app/measure/checks/batch/checked-result';
import { judgePoints } from '@app/measure/checks/judge-points';
import { warpOperateSign } from '@app/measure/formula/measure-codes';
import { targetResult } from '@app/measure/formula/target-result';
import { ProblemService } from '../../problem.service';

export interface ChosenPoint {
  index: number;
  data: TargetValuePoint;
  target?: LibraryTarget;
}

const TARGET_GONE = '当前指标已被删除,无法计算合格率!';

/** The points with which a target is measured again, and their pass rate. The page has the keys. */
@Component({
  selector: 'problem-repeat-value',
  template: `
    <div class="field stacked">
      <span>当前合格率({{ rateText }})</span>
      <small>{{ tolerance }}</small>
      <div class="cells" (click)="newPoint($event)">
        @for (point of data; track point.id) {
          <button
            [class.filled]="point.values[0]"
            [class.warn]="point.result === results.Fail"
            [class.red]="point.result === results.Burst"
            [class.current]="$index === valueIndex"
            (click)="setValueIndex(point, $index, $event)"
          >
            {{ point.values[0] || 'P' + ($index + 1) }}
          </button>
        }
        @if (isFull) {
          <button aria-label="新增检查点">+</button>
        }
      </div>
    </div>
  `,
  styleUrl: './cells.css',
  styles: `
    small {
      margin-bottom: 8px;
      color: var(--text-soft);
      font-size: 14px;
    }
  `,
})
export class TargetValueViewComponent implements OnInit {
  /**
   * nextPoint and splic change this array in place and emit no event for it, so the parent has to
   * hold the same array to see the change.
   */
  @Input({ required: true }) data!: TargetValuePoint[];
  /** Holds the points, and receives `rate` and `result`. */
  @Input({ required: true }) targetValue!: TargetValueRecord;
  @Input({ required: true }) local!: { libraries: Pick<LocalTable<LibraryRecord>, 'findAll'> };
  @Output() readonly current = new EventEmitter<ChosenPoint>();
  /** Another point is wanted after the one at this position. */
  @Output() readonly newEvent = new EventEmitter<number>();

  /**
   * Is -1 while no point is chosen; splic then does nothing.
   */
  valueIndex = -1;
  /** The target whose values are shown. */
  ctarget?: LibraryTarget;
  /**
   * Tells a rate of 0 that was computed from one that has not been computed yet.
   */
  isCompute = false;

  protected readonly results = PointResult;
  private readonly problems = inject(ProblemService);
  /**
   * Filled by the first successful read and used from then on. A failed read leaves it unset, so
   * the next lookup asks the store again.
   */
  private targets?: LibraryRecord[];

  /** Points that are there from the start are judged at once. */
  ngOnInit(): void {
    this.setPre(this.targetValue.targetId, (_, target) => {
      this.ctarget = target;
      // The target is kept before this return, so the tolerance is shown even when all points are
      // still empty. Their rate is then left uncomputed.
      if (!target || !this.data.some(hasValue)) return;
      // The points are judged before the rate is taken from them.
      this.judge(target);
      this.checkResult();
    });
  }

  get rateText(): string {
    // A rate of 0.875 reads 87.50%. A rate of 0 reads 100.00% before the first computation and
    // 0.00% after it.
    return `${(100 * (this.targetValue.rate || (this.isCompute ? 0 : 1))).toFixed(2)}%`;
  }

  get tolerance(): string {
    // Until the target is found, the empty object leaves the parts blank. A warpValue or maxRate
    // of 0 is printed, while a qualifiedRate of 0 is left blank.
    const { remark, warpOperate, warpValue, qualifiedRate, maxRate } = this.ctarget ?? {};
    const allowed = `允许偏差(mm)${warpOperateSign(warpOperate)}:${warpValue ?? ''}`;
    return `${remark ?? ''}(${allowed};要求合格率:${qualifiedRate || ''}%;爆点倍率:${maxRate ?? ''})`;
  }

  /**
   * Also true for an empty list; newPoint then emits -1, and the parent's next position is 0.
   */
  get isFull(): boolean {
    return this.data.every(hasValue);
  }

  /** Looks a target up in the store's libraries. */
  setPre(targetId: string, found: (libraries: LibraryRecord[], target?: LibraryTarget) => void): void {
    const look = (libraries: LibraryRecord[]) => {
      this.targets = libraries;
      // The library is recognised by its id being part of the target's id: target `lib1` leads to
      // library `lib`. The first library that fits is the one searched.
      const library = libraries.find(({ id }) => targetId.includes(id));
      found(
        libraries,
        library?.targets?.find(({ id }) => id === targetId),
      );
    };
    // With the libraries at hand the callback runs before setPre returns, otherwise once the store
    // has answered.
    if (this.targets) look(this.targets);
    else this.local.libraries.findAll().subscribe({ next: look, error: Velmor.error(() => found([])) });
  }

  setValueIndex(point: TargetValuePoint, index: number, event?: Event): void {
    // The box around the cells listens for clicks too. Without this, choosing a cell of a full
    // strip would also ask for a new point.
    event?.stopPropagation();
    this.valueIndex = index;
    this.current.emit({ index, data: point, target: this.ctarget });
  }

  newPoint(event?: Event): void {
    event?.stopPropagation();
    if (this.isFull) this.newEvent.emit(this.data.length - 1);
  }

  /** Chooses the point at a position; where there is none, the fresh one is added. */
  nextPoint(index: number, fresh: TargetValuePoint): void {
    // A point that exists is kept and the fresh one dropped. The index may be at most the length
    // of the list, or a hole would arise.
    this.data[index] ??= fresh;
    this.setValueIndex(this.data[index], index);
  }

  /** Takes the chosen point away; the first is only emptied. */
  splic(): void {
    const { data, valueIndex: index } = this;
    if (index < 0) return;
    if (index) {
      data.splice(index, 1);
      // Taking away index 2 chooses index 1 and emits it, so the keypad follows.
      this.setValueIndex(data[index - 1], index - 1);
    } else Object.assign(data[0], { values: [''], result: PointResult.Pass });
    // One point less can change the results of those that remain, so all are judged again.
    this.withTarget((target) => this.judge(target));
    this.checkResult();
  }

  setValueResult(problem: ProblemResult, given?: TargetValuePoint, judged?: (point: TargetValuePoint) => void): void {
    const point = given ?? this.problems.newTargetValuePoint(problem);
    this.withTarget((target) => {
      // A point that is not in the list is judged together with it, but not added.
      this.judge(target, this.data.includes(point) ? this.data : [...this.data, point]);
      judged?.(point);
    });
  }

  /** A point that is still empty has neither passed nor failed. */
  checkResult(computed?: (value: TargetValueRecord) => void): void {
    if (!this.data.length) return;
    this.withTarget(({ qualifiedRate }) => {
      // Empty points stay out of the rate as long as one point has a value: of `150` and an empty
      // one, just the first counts.
      const measured = this.data.filter(hasValue);
      Object.assign(this.targetValue, targetResult(measured.length ? measured : this.data, qualifiedRate));
      this.isCompute = true;
      computed?.(this.targetValue);
    });
  }

  private judge(target: LibraryTarget, values = this.data): void {
    judgePoints(this.problems, target, { targetId: target.id, values });
  }

  /**
   * Without a target the callback is not run, so the rate, the results and isCompute stay as they
   * were.
   */
  private withTarget(use: (target: LibraryTarget) => void): void {
    this.setPre(this.targetValue.targetId, (_, target) => (target ? use(target) : toast(TARGET_GONE)));
  }
}
