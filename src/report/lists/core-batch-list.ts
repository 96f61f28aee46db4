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

  override regionId = '';
  override ligraryId = '';
  /** 1 asks only for the user's own records. */
  oneself?: number;
  /** Asks only for what these people have checked: their account numbers. */
  memberId?: string;

  readonly dates = new ReportDates([lastDays(1, 7), lastDays(2, 30), lastDays(3, 90)]);

  protected readonly filterPage: PageSource<RangeFilter> = () =>
    import('@app/widgets/filter-pages/report-days-filter.page');

  get title(): string {
    return this.reportTitle || '报表';
  }

  get empty(): string {
    return this.oneself ? '暂无数据，可在筛选中查看他人的记录' : '暂无数据';
  }

  presentPopover(): void {
    const filterData = { oneself: this.oneself, filterDate: this.dates };
    this.nav.modal(this.filterPage, { batchType: this.type, filterData }).subscribe((result) => this.filter(result));
  }

  /**
   * The modal opens with the dates in force, but without places, libraries and people: those chosen before stay until it
   * names others.
   */
  filter({ oneself, region, targets, member, filterDate }: RangeFilterResult): void {
    this.isClear = true;
    this.oneself = oneself;
    this.memberId = accountNumbers(member) || this.memberId;
    if (filterDate) this.dates.set(filterDate);
    if (region || targets) [this.regionId, this.ligraryId] = [deepestIds(region), deepestIds(targets)];
    this.report.load();
  }

  override clear(): void {
    this.resetFilter();
    super.clear();
  }

  goto(row: QualityReportRow): void {
    const items = { ...row, batchType: this.type, reportTitle: this.title };
    this.nav.push(() => import('../details/report-item-detail.page'), { items });
  }

  /** Back to what the page opened with, beside places and libraries. */
  protected resetFilter(): void {
    this.dates.reset();
    this.oneself = this.memberId = undefined;
  }

  protected request(skip: number, limit: number) {
    const { startDate, endDate } = this.dates;
    // prettier-ignore
    return this.api.reports.coreBatchsReoprt(
      Velmor.enterpriseId, this.type, this.regionId, this.ligraryId, skip, limit, startDate, endDate, this.memberId, null, this.oneself,
    );
  }
}
