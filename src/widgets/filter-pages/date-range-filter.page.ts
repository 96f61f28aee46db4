import { Component } from '@angular/core';
import { FilterDates } from '../report-filter/filter-dates.component';
import { FilterFrame } from '../report-filter/filter-frame.component';
import { RangeFilter } from './range-filter';

/** A modal that narrows a list by dates alone. */
@Component({
  selector: 'date-range-filter',
  imports: [FilterDates, FilterFrame],
  template: `
    <filter-frame (cleared)="cancel()" (confirm)="sure()">
      <filter-dates [dates]="dates" (edited)="dates.dateType = null" />
    </filter-frame>
  `,
})
export default class DateRangeFilterPage extends RangeFilter {}
