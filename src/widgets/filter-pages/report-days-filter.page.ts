/*
 * Gathers places, libraries, dates and an owner before a report is narrowed. The rows show `draft`
 * and the owner buttons write `oneself` straight into it, while the date block works on `dates`,
 * where an edit by hand sets `dateType` to null. The frame's two events lead to `cancel()` and
 * `sure()`, both inherited from `RangeFilter`.
 */
import { Component } from '@angular/core';
import { ChoiceMark } from '../form/choice-mark.component';
import { FilterDates } from '../report-filter/filter-dates.component';
import { FilterFrame } from '../report-filter/filter-frame.component';
import { FilterKind } from '../report-filter/filter-pickers';
import { FilterRows } from '../report-filter/filter-rows.component';
import type { RangeFilterResult } from '../report-filter/selection-path';
import { RangeFilter } from './range-filter';

/**
 * Shared by the starting draft and the first owner choice, so that the two cannot drift apart.
 */
const OWN = 1;

/** A modal that narrows a report by places, libraries and dates, and to the user's own records. */
@Component({
  selector: 'report-days-filter',
  imports: [ChoiceMark, FilterDates, FilterFrame, FilterRows],
  template: `
    <filter-frame (cleared)="cancel()" (confirm)="sure()">
      <filter-rows [paths]="draft" [kinds]="kinds" (goTo)="goTo($event, 'SortSelectComponent')" />
      <filter-dates [dates]="dates" (edited)="dates.dateType = null" />
      <div class="sub-title">记录范围</div>
      <div class="list" role="radiogroup">
        @for (choice of owners; track choice.oneself) {
          @let isChosen = choice.oneself === (draft.oneself ?? 0);
          <button class="row" role="radio" [attr.aria-checked]="isChosen" (click)="draft.oneself = choice.oneself">
            <span class="text">{{ choice.name }}</span>
            <choice-mark [checked]="isChosen" />
          </button>
        }
      </div>
    </filter-frame>
  `,
})
export default class ReportDaysFilterPage extends RangeFilter {
  /**
   * The template reads a missing `oneself` as 0, so without this start value the row 全部 would be
   * marked.
   */
  override draft: RangeFilterResult = { oneself: OWN };

  protected readonly kinds = [FilterKind.Regions, FilterKind.Libraries];
  protected readonly owners = [
    { oneself: OWN, name: '只看自己' },
    { oneself: 0, name: '全部' },
  ];
}
