import { Directive, inject, type OnInit } from '@angular/core';
import type { ObservableInput } from 'rxjs';
import { Api } from '@app/api/api';
import { Navigator } from '@app/core/navigator';
import type { ReportDates } from '@app/widgets/dates/report-dates';
import { pagedReport, type ReportAnswer } from '@app/widgets/report/paged-report';
import type { ReportColumns } from '@app/widgets/report/report-columns';

/** A report that is read page by page and narrowed by a filter. `<report-screen>` is its screen. */
@Directive()
export abstract class ReportList<Row> implements OnInit {
  abstract readonly title: string;
  abstract readonly columns: ReportColumns<Row>;
  abstract readonly dates?: ReportDates;

  /** A filter is in force, and can be cleared. */
  isClear = false;

  readonly report = pagedReport((skip, limit) => this.request(skip, limit));

  protected readonly api = inject(Api);
  protected readonly nav = inject(Navigator);

  /** Offers the filter. */
  abstract presentPopover(): void;

  protected abstract request(skip: number, limit: number): ObservableInput<ReportAnswer<Row>>;

  ngOnInit(): void {
    this.report.load();
  }

  datesChanged(): void {
    this.report.load({ keepsPage: true });
  }

  clear(): void {
    this.isClear = false;
    this.report.load();
  }
}
