/*
 * Lists how many results contractor, supervision and developer have recorded for a place and item.
 * Loading, filter and dates come from `CoreBatchList`; only the columns, the title and the way a
 * row opens differ. A tap on either of the first two columns asks for the drawing of the place,
 * then opens the results with or without a map.
 */
import { Component, DestroyRef, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { catchError, of } from 'rxjs';
import type { CheckingParty } from '@app/api/v2/checks/batch.model';
import { Drawing } from '@app/api/v2/files/drawing.model';
import type { QualityReportRow } from '@app/api/v2/reports/quality-report.model';
import { Dialogs } from '@app/core/dialogs';
import { Velmor } from '@app/core/velmor';
import type { ReportColumns } from '@app/widgets/report/report-columns';
import { CoreBatchList } from './core-batch-list';
import { libraryColumn, partyColumns, regionColumn } from './list-columns';
import { ReportScreen } from './report-screen.component';

/** An item that the user made himself has no results to open. */
const canTap = ({ libraryId }: QualityReportRow) => libraryId !== '0';

/**
 * The party completes the field name: `main` reads `mainResultTotal`. A total of 0 is left blank,
 * like a missing one.
 */
const counted = (party: CheckingParty) =>
  partyColumns(party, [{ title: '记录数', text: (row) => row[`${party}ResultTotal`] || '', width: 56 }]);

/** How many results each party has recorded of a place and item. A row opens them on their drawing. */
@Component({
  selector: 'quality-report',
  imports: [ReportScreen],
  template: `
    <report-screen [of]="this" [frozen]="2" [empty]="empty" />
  `,
})
export default class QualityReportComponent extends CoreBatchList {
  readonly columns: ReportColumns<QualityReportRow> = [
    { ...regionColumn((row: QualityReportRow) => this.goto(row)), canTap },
    { ...libraryColumn, text: (row) => row.libraryName || '自定义', tap: (row) => this.goto(row), canTap },
    counted('main'),
    counted('super'),
    counted('partyA'),
  ];

  private readonly dialogs = inject(Dialogs);
  /**
   * Kept in a field because `goto` runs on a tap, outside the injection context in which
   * `takeUntilDestroyed` could find it alone.
   */
  private readonly destroyed = inject(DestroyRef);

  override get title(): string {
    return this.reportTitle || Velmor.config.get('biz256:title')!;
  }

  /**
   * A failed query becomes an empty list before it reaches the subscriber, so the results still
   * open, only with `isMap` false. If the page is destroyed while the query runs, nothing is
   * pushed.
   */
  override goto(row: QualityReportRow): void {
    this.api.drawings
      .query(Drawing.World, `epc-world-${row.regionId}`, true)
      .pipe(
        catchError(() => of([])),
        this.dialogs.loading(),
        takeUntilDestroyed(this.destroyed),
      )
      .subscribe((outlines) =>
        this.nav.push(() => import('../result-check/report-result-check.page'), {
          items: row,
          tittle: row.regionName,
          show: true,
          batchType: this.type,
          isMap: !!outlines?.length,
        }),
      );
  }
}
