import { Component } from '@angular/core';
import { FilterDates } from '../report-filter/filter-dates.component';
import { FilterFrame } from '../report-filter/filter-frame.component';
import { FilterRows } from '../report-filter/filter-rows.component';
import { RangeFilter } from './range-filter';

/** A modal that narrows a report by places, libraries, members and dates. */
@Component({
  selector: 'report-time-range',
  imports: [FilterDates, FilterFrame, FilterRows],
  template: `
    <filter-frame (cleared)="cancel()" (confirm)="sure()">
      <filter-rows [paths]="draft" (goTo)="goTo($event, 'ReportFilterModalPage')" />
      <filter-dates [dates]="dates" (edited)="dates.dateType = null" />
    </filter-frame>
  `,
})
export default class ReportTimeRangePage extends RangeFilter {}
