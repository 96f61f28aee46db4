import { Directive } from '@angular/core';
import { BatchType } from '@app/api/v2/checks/batch.model';
import type { QualityReportRow } from '@app/api/v2/reports/quality-report.model';
import type { PageSource } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { lastDays } from '@app/widgets/dates/date-range';
import { ReportDates } from '@app/widgets/dates/report-dates';
import type { RangeFilter } from '@app/widgets/filter-pages/range-filter';
import { accountNumbers, deepestIds, type RangeFilterResult } from '@app/widgets/report-filter/selection-path';
import { ReportList } from './report-list';

/** What the parties of one business found, a row for each place and library, filtered by a modal. */
@Directive()
export abstract class CoreBatchList extends ReportList<QualityReportRow> {
  /** `BatchType` */
  type: number = BatchType.Measurement;
  reportTitle?: string;

  /** What the modal has asked for, while that is in force. */
  filterData?: RangeFilterResult;

  readonly dates = new ReportDates([lastDays(1, 7), lastDays(2, 30), lastDays(3, 90)]);

  /** What the page asks for without a filter: with `oneself` 1, only for the user's own records. */
  protected readonly unfiltered: RangeFilterResult = {};
  protected readonly filterPage: PageSource<RangeFilter> = () =>
    import('@app/widgets/filter-pages/report-days-filter.page');

  get title(): string {
    return this.reportTitle || '报表';
  }

  get empty(): string {
    return this.inForce.oneself ? '暂无数据，可在筛选中查看他人的记录' : '暂无数据';
  }

  /** The modal opens with all that is in force, so its answer is the whole filter. */
  presentPopover(): void {
    const filterData: RangeFilterResult = { ...this.inForce, filterDate: this.dates };
    this.nav.modal(this.filterPage, { batchType: this.type, filterData }).subscribe((result) => this.filter(result));
  }

  filter(result: RangeFilterResult): void {
    this.isClear = true;
    this.filterData = result;
    if (result.filterDate) this.dates.set(result.filterDate);
    this.report.load();
  }

  override clear(): void {
    this.filterData = undefined;
    this.resetDates();
    super.clear();
  }

  goto(row: QualityReportRow): void {
    const items = { ...row, batchType: this.type, reportTitle: this.title };
    this.nav.push(() => import('../details/report-item-detail.page'), { items });
  }

  protected resetDates(): void {
    this.dates.reset();
  }

  protected request(skip: number, limit: number) {
    const { region, targets, member, oneself } = this.inForce;
    const { startDate, endDate } = this.dates;
    const memberIds = accountNumbers(member) || null;
    // prettier-ignore
    return this.api.reports.coreBatchsReoprt(
      Velmor.enterpriseId, this.type, deepestIds(region), deepestIds(targets), skip, limit, startDate, endDate, memberIds, null, oneself || null,
    );
  }

  private get inForce(): RangeFilterResult {
    return this.filterData ?? this.unfiltered;
  }
}
