import { DestroyRef, inject } from '@angular/core';
import { EMPTY, defer, of, switchMap, type Observable, type ObservableInput } from 'rxjs';
import { Loader } from '../loading/loader';
import type { Refresher } from '../loading/pull-refresh.component';

/** One page of rows. The servers have three names for the number of rows on all pages. */
export interface ReportAnswer<Row> {
  items?: Row[] | null;
  total?: number;
  totalNum?: number;
  totalRecords?: number;
}

export type ReportRequest<Row> = (skip: number, limit: number) => ObservableInput<ReportAnswer<Row>>;

/**
 * A report that is read page by page; `value` holds the rows of one. A page beyond the last gives way to the last, and
 * when a page fails to come the one before stays, with its number.
 */
export class PagedReport<Row> extends Loader<Row[]> {
  total = 0;

  private shown = 0;
  private asked = 0;

  constructor(
    private readonly requestPage: ReportRequest<Row>,
    readonly pageSize: number,
    owner: Pick<DestroyRef, 'onDestroy'>,
  ) {
    super(() => EMPTY, [], owner);
  }

  /** From 0. */
  get page(): number {
    return this.isLoading ? this.asked : this.shown;
  }

  get pageCount(): number {
    return Math.ceil(this.total / this.pageSize);
  }

  /** For the first rows, and for those of another range or filter. */
  override load({ keepsPage = false } = {}): void {
    this.shown = this.asked = keepsPage ? this.page : 0;
    super.load();
  }

  override reload(pull?: Refresher): void {
    this.askFor(this.page, pull);
  }

  override retry(): void {
    this.askFor(this.asked);
  }

  override clear(): void {
    super.clear();
    this.total = 0;
  }

  turnTo(page: number): void {
    if (page >= 0 && page < this.pageCount && page !== this.page) this.askFor(page);
  }

  private askFor(page: number, pull?: Refresher): void {
    this.asked = page;
    this.ask(
      () => this.pageAtMost(page),
      (answer) => {
        this.value = answer.rows;
        this.total = answer.total;
        this.shown = answer.page;
      },
      pull,
    );
  }

  private pageAtMost(page: number): Observable<{ rows: Row[]; total: number; page: number }> {
    const skip = page * this.pageSize;
    return defer(() => this.requestPage(skip, this.pageSize)).pipe(
      switchMap((answer) => {
        const rows = answer?.items ?? [];
        const total = answer?.total ?? answer?.totalNum ?? answer?.totalRecords ?? (rows.length && skip + rows.length);
        const last = Math.ceil(total / this.pageSize) - 1;
        return total && page > last ? this.pageAtMost(last) : of({ rows, total, page: total ? page : 0 });
      }),
    );
  }
}

/** A field of a page: `readonly report = pagedReport((skip, limit) => this.api.reports.…(…, skip, limit))`. */
export function pagedReport<Row>(request: ReportRequest<Row>, pageSize = 100): PagedReport<Row> {
  return new PagedReport(request, pageSize, inject(DestroyRef));
}
