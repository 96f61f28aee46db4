import { Directive, type OnInit } from '@angular/core';
import type { Observable, ObservableInput } from 'rxjs';
import { lastDays, type DateRange } from '@app/widgets/dates/date-range';
import { ReportDates } from '@app/widgets/dates/report-dates';
import { pagedReport, type ReportAnswer } from '@app/widgets/report/paged-report';

/** The first and the last day, where a filter page asks for them. */
export interface FilterDays {
  fd?: string;
  td?: string;
  dateType?: number | null;
}

/** A page that lists uploaded checks by dates and by the answer of a filter page. `<record-table>` is its screen. */
@Directive()
export abstract class RecordTablePage<Row, Filter extends object> implements OnInit {
  /** What the filter page answered last. The days that count are those of `dates`. */
  filters: Partial<Filter> = {};
  /** A filter is in force, and can be cleared. */
  isClear = false;

  readonly dates = new ReportDates([lastDays(1, 7), lastDays(2, 30), lastDays(3, 90)]);
  readonly report = pagedReport((skip, limit) => this.request(skip, limit));

  /** What counts where a filter names no days: the first range, or the last one that the user typed. */
  protected ownRange: DateRange = this.range;

  protected abstract request(skip: number, limit: number): ObservableInput<ReportAnswer<Row>>;
  /** Opens the filter page with what is in force. */
  protected abstract askFilter(selecteds: Partial<Filter> & FilterDays): Observable<Filter & FilterDays>;

  ngOnInit(): void {
    this.load();
  }

  datesChanged(): void {
    if (this.dates.dateType === undefined) this.ownRange = this.range;
    this.load();
  }

  /** Opens the filter page. */
  tosearch(): void {
    const { startDate: fd, endDate: td, dateType } = this.dates;
    this.askFilter({ ...this.filters, fd, td, dateType }).subscribe((filters) => this.filterData(filters));
  }

  filterData(filters: Filter & FilterDays): void {
    const { startDate, endDate } = this.ownRange;
    this.filters = filters;
    this.isClear = true;
    this.dates.set({ startDate: filters.fd ?? startDate, endDate: filters.td ?? endDate });
    this.load();
  }

  clear(): void {
    this.filters = {};
    this.isClear = false;
    this.dates.set(this.ownRange);
    this.load();
  }

  private load(): void {
    this.report.load({ keepsPage: true });
  }

  protected get range(): DateRange {
    const { startDate, endDate } = this.dates;
    return { startDate, endDate };
  }
}
