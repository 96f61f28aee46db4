import { Directive, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { Api } from '@app/api/api';
import type { AcceptanceBatch } from '@app/api/v2/checks/acceptance-batch.model';
import { BatchType } from '@app/api/v2/checks/batch.model';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { DateBar } from '@app/widgets/dates/date-bar.component';
import type { ReportDates } from '@app/widgets/dates/report-dates';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { PullRefresh } from '@app/widgets/loading/pull-refresh.component';
import { PageHeader } from '@app/widgets/page-header.component';
import { accountNumbers, deepestIds, type RangeFilterResult } from '@app/widgets/report-filter/selection-path';
import { pagedReport } from '@app/widgets/report/paged-report';
import { endOf, type ReportColumns } from '@app/widgets/report/report-columns';
import { ReportPager } from '@app/widgets/report/report-pager.component';
import { ReportTable } from '@app/widgets/report/report-table.component';

const batchType = BatchType.ProcedureAcceptance;

/** What batch-list.html needs. */
export const batchListParts = [
  DateBar,
  IonButton,
  IonContent,
  IonIcon,
  LoadState,
  PageHeader,
  PullRefresh,
  ReportPager,
  ReportTable,
] as const;

/** The batches of the procedure acceptance within some dates, page by page. */
@Directive()
export abstract class BatchList implements OnInit {
  abstract readonly title: string;
  abstract readonly dates: ReportDates;
  abstract readonly columns: ReportColumns<AcceptanceBatch>;

  protected readonly nav = inject(Navigator);
  private readonly api = inject(Api);

  /** What the dialog has asked for, while that is in force. */
  filterData?: RangeFilterResult;
  readonly report = pagedReport((skip, limit) => this.request(skip, limit));

  /** What the page asks for without a filter: 1 is only the user's own records. */
  protected abstract readonly unfiltered: { oneself: number };

  abstract showDetail(row: AcceptanceBatch): void;

  protected get oneself(): number | undefined {
    return (this.filterData ?? this.unfiltered).oneself || undefined;
  }

  ngOnInit(): void {
    this.report.load();
  }

  /** The dialog opens with all that is in force, so its answer is the whole filter. */
  presentPopover(): void {
    const filterData: RangeFilterResult = { ...(this.filterData ?? this.unfiltered), filterDate: this.dates };
    this.nav
      .modal(() => import('@app/widgets/filter-pages/report-days-filter.page'), { batchType, filterData })
      .subscribe((answer) => this.filter(answer));
  }

  filter(record: RangeFilterResult): void {
    this.filterData = record;
    if (record.filterDate) this.dates.set(record.filterDate);
    this.report.load();
  }

  clear(): void {
    this.filterData = undefined;
    this.dates.reset();
    this.report.load();
  }

  protected frozenColumns(placeholder: string): ReportColumns<AcceptanceBatch> {
    return [
      {
        title: '部位',
        ...endOf(placeOf, 13),
        width: 76,
        tap: (row) => this.showDetail(row),
      },
      { title: '分项', text: (row) => row.libraryName || placeholder, width: 68 },
      { title: '批次', text: (row) => row.batchNo || placeholder, width: 40 },
    ];
  }

  private request(skip: number, limit: number) {
    const { region, targets, member } = this.filterData ?? {};
    const [regionIds, libraryIds, memberIds] = [deepestIds(region), deepestIds(targets), accountNumbers(member)].map(
      (ids) => ids || undefined,
    );
    const { startDate, endDate } = this.dates;
    // prettier-ignore
    return this.api.batchs.acceptanceBatchsQuery(
      Velmor.enterpriseId, batchType, regionIds, libraryIds, null, startDate, endDate, memberIds, null, skip, limit, this.oneself,
    );
  }
}

/** The region and the part of it that was accepted. A batch of the whole region bears the region's name. */
function placeOf({ regionName = '', name = '' }: AcceptanceBatch): string {
  return regionName.endsWith(name) ? regionName : regionName + name;
}
