import { Directive, EventEmitter, Input, Output, type OnChanges, type SimpleChanges } from '@angular/core';
import type { TargetValuePoint, TargetValueRecord } from '@app/api/v2/checks/batch.model';
import type { LibraryTarget } from '@app/api/v2/checks/library.model';
import type { LocalMeasure } from '@app/core/local/modules/local-measure';
import { displayTitle } from './check-points';

/** A row asks its panel to mark its points on the drawing. */
export interface PositionRequest {
  target: LibraryTarget;
  value: TargetValueRecord;
  /** The target has measured values. */
  isYb?: boolean;
}

/** A target in a check panel. All that lasts is written into its `value`, which the panel judges and saves. */
@Directive()
export abstract class CheckRow implements OnChanges {
  @Input({ required: true }) target!: LibraryTarget;
  @Input({ required: true }) value!: TargetValueRecord;
  @Input({ required: true }) local!: LocalMeasure;
  /** Becomes `checked` once all inputs are there: it must not empty the points of the value before. */
  @Input('checked') isTicked?: boolean;
  /** The point that has the keyboard; -1 for none. */
  @Input() valueIndex = -1;
  /** For its photos, where the panel shows some. */
  @Input() groupPre?: string;
  @Input() sourceType?: number;
  @Input() remark?: string;
  @Output() readonly position = new EventEmitter<PositionRequest>();
  @Output() readonly showTips = new EventEmitter<LibraryTarget>();

  protected title = '';
  /** The points of a target that is not ticked. */
  private aside: TargetValuePoint[] = [];

  /** The target applies to the batch. */
  abstract checked: boolean;

  ngOnChanges(changes: SimpleChanges): void {
    this.title = this.displayTitle(this.target);
    if (changes['value']) {
      this.value.values ??= [];
      this.aside = [];
    }
    if (changes['isTicked']) this.checked = !!this.isTicked;
    else if (changes['value']) this.checked = (this.isTicked ?? this.checked) || this.value.values.length > 0;
  }

  displayTitle(target: LibraryTarget): string {
    return displayTitle(target);
  }

  /** The points still lack their place. */
  isSetPosition(): boolean {
    const points = this.value.values;
    return points.length > 0 && !points.some(({ lat }) => lat);
  }

  setPosition(event: Event): void {
    event.stopPropagation();
    this.position.emit(this.positionRequest());
  }

  tipsClick(event: Event): void {
    event.stopPropagation();
    this.showTips.emit(this.target);
  }

  protected positionRequest(): PositionRequest {
    return { target: this.target, value: this.value };
  }

  /** Adds a passing point without a place. */
  protected addPoint(values: string[]): TargetValuePoint {
    return Object.assign(this.local.newTargetValuePoint(this.value, '', '', '', '', ''), { values });
  }

  /** The points go with the tick and come back with it: one tap must not cost what was found. */
  protected tickPoints(isTicked: boolean): void {
    const { value, aside } = this;
    if (isTicked) [this.aside, value.values] = [[], value.values.length ? value.values : aside];
    else if (value.values.length) [this.aside, value.values] = [value.values, []];
  }
}
