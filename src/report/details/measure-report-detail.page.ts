/*
 * Loads the measured results of one batch into a table whose details a subclass can change. `rows`
 * first settles the batch through `batchId`, then fetches its report, keeps that in `detail` and
 * passes on the rows that `shows` accepts. Changing the batch only replaces `current` and loads
 * again. `enterpriseId`, `shows` and `partyColumns` are the members to override.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { EMPTY, map, of, switchMap, type Observable } from 'rxjs';
import { Api } from '@app/api/api';
import type { MeasureReport, MeasureReportItem } from '@app/api/v2/checks/acceptance-batch.model';
import type { BatchTab } from '@app/api/v2/checks/batch.model';
import { EnterpriseType } from '@app/api/v2/organisation/enterprise.model';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { loader } from '@app/widgets/loading/loader';
import { endOf, type ReportColumns } from '@app/widgets/report/report-columns';
import { BatchTabs } from '@app/widgets/tabs/batch-tabs.component';
import { findingColumns } from './finding-columns';
import { openResults } from './open-results';
import { TargetTable } from './target-table.component';

export interface MeasuredPlace {
  /** Of the batch; without one, all batches of the place and library are meant. */
  id?: string;
  batchType: number;
  enterpriseId?: string;
  reportTitle?: string;
  regionId: string;
  libraryId: string;
  libraryName?: string;
}

/** What the supervision measured of each target, one batch at a time. A target opens its points on the drawing. */
@Component({
  selector: 'measure-report-detail',
  imports: [BatchTabs, TargetTable],
  templateUrl: './measure-report-detail.page.html',
})
export default class MeasureReportDetailPage implements OnInit {
  /**
   * Has to be set before `ngOnInit`, which starts a load that reads it.
   */
  items!: MeasuredPlace;

  /** Of the place and library, unless the page was opened for one. */
  batches: BatchTab[] = [];
  /**
   * The batch of the chosen tab, or the first of `batches` after the first load. An `id` in
   * `items` takes precedence over it.
   */
  current?: BatchTab;
  detail?: MeasureReport;

  /**
   * The function reads `api`, which is initialised further down, so it must not run before all
   * fields are set. `ngOnInit` is the first to load.
   */
  readonly rows = loader(
    () =>
      this.batchId().pipe(
        switchMap((id) =>
          this.api.batchs.measureReport(this.enterpriseId, id, this.items.regionId, this.items.libraryId),
        ),
        map((detail) => {
          this.detail = detail;
          return (detail.resultItems ?? []).filter((row) => this.shows(row));
        }),
      ),
    [],
  );
  /**
   * `partyColumns` is called here while the base class sets up its fields. An override therefore
   * can't read fields of its own class, which don't exist yet.
   */
  readonly columns: ReportColumns<MeasureReportItem> = [
    { title: '指标', ...endOf((row) => row.targetName, 18, ''), width: 76, tap: (row) => this.goto(row) },
    ...this.partyColumns(),
    findingColumns('复验', (row) => ({ description: row.to_ResultDescribe, result: row.to_Result, rate: row.to_Rate })),
    findingColumns('初验', (row) => ({ description: row.resultDescribe, result: row.result, rate: row.rate })),
  ];

  private readonly api = inject(Api);
  private readonly nav = inject(Navigator);

  ngOnInit(): void {
    this.rows.load();
  }

  changeBatch(batch: BatchTab): void {
    this.current = batch;
    this.rows.load();
  }

  /**
   * `detail` is set in the same step that yields the rows, so a tapped row finds it there. The
   * spread comes first, and the batch's `id` and place replace any keys of the same name in the
   * row.
   */
  goto(row: MeasureReportItem): void {
    const { id, regionId, regionName } = this.detail!;
    const { libraryName, batchType } = this.items;
    openResults(this.nav, { ...row, id, regionId, regionName, libraryName }, regionName, batchType);
  }

  protected get enterpriseId(): string {
    return this.items.enterpriseId ?? Velmor.enterpriseId;
  }

  protected shows({ roleType }: MeasureReportItem): boolean {
    return roleType === EnterpriseType.Supervision;
  }

  protected partyColumns(): ReportColumns<MeasureReportItem> {
    return [];
  }

  /** Where there is no batch, the page closes. */
  private batchId(): Observable<string> {
    // With an id at hand the list of batches is not requested, so switching tabs costs just the
    // report itself.
    const { batchType, regionId, libraryId } = this.items;
    const id = this.items.id || this.current?.batchid;
    if (id) return of(id);
    return this.api.batchs.procedureAcceptanceBatch(Velmor.enterpriseId, batchType, regionId, libraryId).pipe(
      switchMap((batches) => {
        this.batches = batches ?? [];
        this.current = this.batches[0];
        if (this.current) return of(this.current.batchid);
        this.nav.close();
        // Ends the chain without a value, so no report is requested where there is no batch.
        return EMPTY;
      }),
    );
  }
}
