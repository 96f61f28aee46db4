import { Directive, inject, type OnInit } from '@angular/core';
import { Navigator } from '@app/core/navigator';
import { DateDraft } from '../dates/date-draft';
import { lastDays } from '../dates/date-range';
import { openPicker } from '../picker/open-picker';
import type { FilterKind, filterPickers } from '../report-filter/filter-pickers';
import type { FilterPaths, RangeFilterResult } from '../report-filter/selection-path';

/** What the filter modals with a range of dates have in common. The opener's record changes only with 确定. */
@Directive()
export abstract class RangeFilter implements OnInit {
  /** The answer of the last time. It is the answer again, changed in place, unless the user resets. */
  filterData?: RangeFilterResult;
  /** The businesses of the report. */
  batchType?: number | null;

  draft: RangeFilterResult = {};
  readonly dates = new DateDraft([lastDays(1, 30), lastDays(2, 14), lastDays(3, 7)]);

  private readonly nav = inject(Navigator);

  ngOnInit(): void {
    this.draft = { ...(this.filterData ?? this.draft) };
    this.dates.fromDate = this.draft.filterDate?.startDate;
    this.dates.toDate = this.draft.filterDate?.endDate;
  }

  goTo(type: FilterKind, picker: keyof typeof filterPickers): void {
    openPicker(this.nav, picker, { type, batchType: this.batchType }).subscribe(
      (paths: FilterPaths) => (this.draft = { ...this.draft, ...paths }),
    );
  }

  /** 重置: the modal stays open. */
  cancel(): void {
    this.filterData = undefined;
    this.draft = {};
    this.dates.clear();
  }

  sure(): void {
    const filterDate = { startDate: this.dates.fromDate, endDate: this.dates.toDate };
    this.nav.close(Object.assign(this.filterData ?? {}, this.draft, { filterDate }));
  }
}
