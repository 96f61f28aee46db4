import { Directive, ElementRef, EventEmitter, Input, Output, inject } from '@angular/core';
import { PointResult, type TargetValuePoint } from '@app/api/v2/checks/batch.model';
import { warpOperateSign } from '../formula/measure-codes';
import { setPointValue } from './check-points';
import { CheckRow, type PositionRequest } from './check-row';
import { scrollIntoPanel } from './scroll-into-panel';

/** A target with one measured value a point, which its panel's keyboard writes. */
@Directive()
export abstract class ValuesRow extends CheckRow {
  /** The row has the keyboard. */
  @Input() active = false;
  @Input() targetIndex = -1;
  /** Asks for the keyboard: at a point, or with -1 anywhere in the row. */
  @Output() readonly current = new EventEmitter<number>();
  /** The row was ticked or unticked, or got or lost its points. */
  @Output() readonly changed = new EventEmitter<void>();

  protected isChecked = true;
  private readonly element: HTMLElement = inject(ElementRef).nativeElement;

  get tolerance(): string {
    return warpOperateSign(this.target.warpOperate) + (this.target.warpValue ?? '');
  }

  setValueIndex(event: Event, index: number): void {
    event.stopPropagation();
    if (this.takesValues) this.current.emit(index);
  }

  change(event?: Event): void {
    this.checked = !this.checked;
    this.changed.emit();
    this.choose(event);
  }

  choose(event?: Event): void {
    event?.stopPropagation();
    if (this.checked && this.takesValues) this.current.emit(-1);
  }

  setValue(index: number, text: string): void {
    if (this.value.values[index]) setPointValue(this.value, this.target, index, text);
  }

  scroll(): void {
    scrollIntoPanel(this.element);
  }

  cellText(point: TargetValuePoint, index: number): string {
    return point.values[0] ? point.values.join(',') : `P${index + 1}`;
  }

  cellClasses(point: TargetValuePoint, index: number): Record<string, boolean> {
    const current = this.active && index === this.valueIndex;
    const filled = !!point.values[0];
    const { result } = point;
    return {
      current,
      filled,
      active: current && filled,
      exceeded: result === PointResult.Fail,
      burst: result === PointResult.Burst,
    };
  }

  protected abstract readonly takesValues: boolean;

  /** As many points as the target asks for, each with these values; one empty point when it names no number. */
  protected addPoints(values: string[]): void {
    const count = this.target.measurementsNumber;
    if (!count) this.addPoint([]);
    else for (let index = 0; index < count; index++) this.addPoint([...values]);
  }

  protected override positionRequest(): PositionRequest {
    return { isYb: true, ...super.positionRequest() };
  }
}
