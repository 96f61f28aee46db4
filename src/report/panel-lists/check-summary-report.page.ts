/*
 * Shows a summary table of procedure acceptance that is filtered by place, library and days. The
 * opener may hand in an `item`, which `ngOnInit` turns into the first filter before the base class
 * starts. After that the panel's answers replace the ids, while `dates` holds the range, and
 * `request` reads all of them on each call. A tap on a place leads to its drawing, and the button
 * in the header leaves for the workbench after a question.
 */
import { Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { BatchType } from '@app/api/v2/checks/batch.model';
import type { CheckSummaryRow } from '@app/api/v2/reports/quality-report.model';
import { Dialogs } from '@app/core/dialogs';
import { Velmor } from '@app/core/velmor';
import { askForWorkbench } from '@app/measure/area/ask-for-workbench';
import { lastDays, monthAndDay, since } from '@app/widgets/dates/date-range';
import { ReportDates } from '@app/widgets/dates/report-dates';
import { endOf, type ReportColumns } from '@app/widgets/report/report-columns';
import { PanelList, panelListParts } from './panel-list';

/** How far the procedure acceptance is, for each place and library. A place opens its annotated drawing. */
@Component({
  selector: 'check-summary-report',
  imports: [IonButton, IonIcon, panelListParts],
  template: `
    <report-screen [of]="this">
      <ion-button startButtons aria-label="回到工作台" (click)="appCenter()">
        <ion-icon slot="icon-only" name="qv-close" />
      </ion-button>
      <filter-overlay [open]="display" (dismiss)="panel.selectCancel()">
        <sort-popover #panel [variant]="variant" [typeId]="typeId" (selectComplelted)="filter($event)" />
      </filter-overlay>
    </report-screen>
  `,
})
export default class CheckSummaryReportPage extends PanelList<CheckSummaryRow> {
  /** Starts on one place and library; with `notime`, on all their days. */
  item?: { regionId: string; libraryId: string; notime?: boolean };
  /** Handed on when the user leaves for the workbench. */
  tag?: string;

  readonly title = '工序验收汇总表';
  readonly variant = 'SortPopoverComponent';
  readonly typeId = BatchType.ProcedureAcceptance;
  /**
   * Both ends of the range are read from this object in `request`, so whatever changes the range
   * must do so before the next load.
   */
  readonly dates = new ReportDates([lastDays(1, 7), lastDays(2, 30), since(0, '2000-01-01')]);
  readonly columns: ReportColumns<CheckSummaryRow> = [
    { title: '部位', ...endOf((row) => row.regionFullName, 13), width: 76, tap: (row) => this.goto(row) },
    { title: '分部', text: (row) => row.categoryName, width: 76, isLeftAligned: true },
    { title: '分项', text: (row) => row.libraryName, width: 76, isLeftAligned: true },
    { title: '数量', text: (row) => row.totalNum, width: 44 },
    { title: '完成率', text: (row) => row.compeleteRate, width: 60 },
    { title: '验收人', text: (row) => row.checkUserName, width: 60 },
    { title: '日期', text: (row) => monthAndDay(row.checkTime), width: 56 },
  ];

  private readonly dialogs = inject(Dialogs);

  /**
   * Fills the filter first and calls the base class last, so that what the base class starts
   * already sees the opener's place, library and days.
   */
  override ngOnInit(): void {
    // Without an item both ids become '' and not undefined, the same state that `clear` leaves
    // behind.
    this.regionId = this.item?.regionId ?? '';
    this.ligraryId = this.item?.libraryId ?? '';
    // Going by `filter`, this flag is true while a choice is in force. It has to be true for an
    // item, because `filter` ignores an empty answer of the panel while the flag is false, and the
    // item's place and library would then stay in the query.
    this.isClear = !!this.item;
    if (this.item?.notime) this.dates.set({});
    super.ngOnInit();
  }

  /**
   * The drawing gets a copy of the row. `regionName` stands after the spread, so the full name
   * wins over a `regionName` that the row may carry.
   */
  goto(row: CheckSummaryRow): void {
    const navData = { ...row, regionName: row.regionFullName };
    this.nav.push(() => import('@app/map/drawing/acceptance-map.page'), { navData });
  }

  /**
   * Nothing happens until the question emits. Then the event with the `tag` goes out first, and
   * the desktop opens after it.
   */
  appCenter(): void {
    askForWorkbench(this.dialogs).subscribe(() => {
      Velmor.events.emit('offline:changed:measure', { tag: this.tag });
      this.nav.openDesktop(0);
    });
  }

  /**
   * `typeId` isn't among the arguments: it only steers what the panel offers.
   */
  protected request(skip: number, limit: number) {
    const { regionId, ligraryId, dates } = this;
    // prettier-ignore
    return this.api.reports.checkSummaryLibrarys(
      Velmor.enterpriseId, regionId, ligraryId, dates.startDate, dates.endDate, skip, limit,
    );
  }
}
