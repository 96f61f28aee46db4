/*
 * Carries the common part of the pages that list single problems behind a number in a report. The
 * opener sets the row, the kind of count and the filter; `ngOnInit` derives title and columns from
 * the kind and starts the load. A subclass adds only `request`, which turns these fields into its
 * own query. A tapped row leads on to one of two pages, depending on the business of the report's
 * row.
 */
import { Directive, inject, type OnInit } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { tap, type Observable } from 'rxjs';
import { Api } from '@app/api/api';
import { BatchType } from '@app/api/v2/checks/batch.model';
import { ProblemOffCountType, type ProblemOffDetail } from '@app/api/v2/reports/problem-report.model';
import { Navigator } from '@app/core/navigator';
import { toast } from '@app/core/toast';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { PageHeader } from '@app/widgets/page-header.component';
import { pagedReport, type ReportAnswer } from '@app/widgets/report/paged-report';
import type { ReportColumns } from '@app/widgets/report/report-columns';
import { ReportPager } from '@app/widgets/report/report-pager.component';
import { ReportTable } from '@app/widgets/report/report-table.component';
import { failureText } from '@app/widgets/sender';
import { problemColumns } from './problem-columns';

/**
 * The imports that go with counted-problems.html. The pages that use this template take the whole
 * tuple, so a new element in it needs its component added here.
 */
export const COUNTED_PARTS = [IonContent, LoadState, PageHeader, ReportPager, ReportTable] as const;

/**
 * Not each count has an entry: `All` is left out and gets '全部问题' in `ngOnInit`, as an unknown
 * number does.
 */
const titles: Record<number, string | undefined> = {
  [ProblemOffCountType.Closed]: '已关闭问题',
  [ProblemOffCountType.Open]: '待整改问题',
  [ProblemOffCountType.Overdue]: '已逾期问题',
  [ProblemOffCountType.Submitted]: '待验证问题',
};

/** The problems behind one count of a report, each of which leads to its point. */
@Directive()
export abstract class CountedProblems<Item extends { batchType: number }> implements OnInit {
  /** The report's row. */
  item!: Item;
  /** `ProblemOffCountType` */
  type: number = ProblemOffCountType.All;
  /** The report's filter: ids joined by ",". */
  region?: string;
  target?: string;
  /** Of the whole report. The row's own counts here. */
  batchType?: number;

  protected title = '';
  protected columns: ReportColumns<ProblemOffDetail> = [];
  protected readonly api = inject(Api);
  private readonly nav = inject(Navigator);

  /**
   * The arrow function puts off the call of `request` until a load, when the subclass is built and
   * the opener's fields are set. `tap` only shows the toast; the error still travels on to
   * `pagedReport`.
   */
  readonly report = pagedReport((skip, limit) =>
    this.request(skip, limit).pipe(tap({ error: (failure) => toast(failureText(failure, '发生错误')) })),
  );

  /**
   * Title and columns can't be field initialisers, because `type` would still have its default
   * `All` there.
   */
  ngOnInit(): void {
    this.title = titles[this.type] ?? '全部问题';
    this.columns = problemColumns(this.type, (row) => this.goTo(row));
    this.report.load();
  }

  /**
   * The business comes from the report's row, not from the tapped problem. A procedure check goes
   * to the page of its point, which loads by ids; any other business hands over the problem
   * itself. `libraryId` is renamed since the point page spells its field `libarayId`.
   */
  goTo(row: ProblemOffDetail): void {
    const { batchType } = this.item;
    const { geomeryPointId, regionId, libraryId: libarayId, batchId } = row;
    if (batchType === BatchType.ProcedureCheck)
      this.nav.push(() => import('./point-popups.page'), {
        geomeryPointId,
        regionId,
        libarayId,
        batchId,
        proDet: true,
      });
    else
      this.nav.push(() => import('../result-check/report-result-check.page'), {
        items: row,
        batchType,
        tittle: row.regionName,
        proDet: true,
      });
  }

  protected abstract request(skip: number, limit: number): Observable<ReportAnswer<ProblemOffDetail>>;
}
