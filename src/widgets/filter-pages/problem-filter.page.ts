/*
 * Adds a tick list of business types to the shared range filter, and answers the ticked ones as
 * one number beside places, libraries and dates. ngOnInit lets the base class prepare the draft
 * and then builds the list from the configuration; without configured types the list isn't shown.
 */
import { Component } from '@angular/core';
import { Velmor } from '@app/core/velmor';
import { FilterDates } from '../report-filter/filter-dates.component';
import { FilterFrame } from '../report-filter/filter-frame.component';
import { FilterKind } from '../report-filter/filter-pickers';
import { FilterRows } from '../report-filter/filter-rows.component';
import type { RangeFilterResult } from '../report-filter/selection-path';
import { RangeFilter } from './range-filter';
import { TickList, type Tickable } from './tick-list.component';

export interface ProblemFilterResult extends RangeFilterResult {
  /** The ticked businesses as a bit set; null for none, which stands for all. */
  batchType?: number | null;
}

/** A modal that narrows the problem statistics by places, libraries, dates and the problems' businesses. */
@Component({
  selector: 'problem-filter',
  imports: [FilterDates, FilterFrame, FilterRows, TickList],
  template: `
    <filter-frame cleans="部位、分项和时间" (cleared)="cancel()" (confirm)="sure()">
      <filter-rows [paths]="draft" [kinds]="kinds" (goTo)="goTo($event, 'SortSelectModalComponent')" />
      <filter-dates [dates]="dates" (edited)="dates.dateType = null" />
      @if (problemsSource.length) {
        <div class="sub-title">问题来源</div>
        <tick-list [items]="problemsSource" [hasAll]="true" />
      }
    </filter-frame>
  `,
})
export default class ProblemFilterPage extends RangeFilter {
  override draft: ProblemFilterResult = {};
  problemsSource: (Tickable & { value: number })[] = [];

  /** The statistics can't be narrowed to members. */
  protected readonly kinds = [FilterKind.Regions, FilterKind.Libraries];

  override ngOnInit(): void {
    super.ngOnInit();
    const types: { value: number; label?: string; name: string }[] =
      Velmor.config.get('All_PROBLEMS_TYPE_MAPPING') ?? [];
    const shown = this.batchType ?? 0;
    // A type is ticked if all its bits lie within shown. With shown at 3, type 2 leaves 2 & ~3 = 0
    // and is ticked, while type 6 leaves 4 and is not.
    this.problemsSource = types.map(({ value, label, name }) => ({
      value: Number(value),
      name: label ?? name,
      checked: !(value & ~shown),
    }));
  }

  override sure(): void {
    // Ticked types 1 and 2 give 3; none gives 0, which becomes null. This must precede super.sure,
    // which copies the draft into the answer. 重置 doesn't touch the ticks, so they count after it
    // too.
    this.draft.batchType =
      this.problemsSource.reduce((sum, { value, checked }) => sum + (checked ? value : 0), 0) || null;
    super.sure();
  }
}
