/*
 * Shows the report of one inspection as two tables and leads from their rows to the map of the
 * points concerned. The report is loaded once and reshaped by examination, and both tables and the
 * map's parameters are taken from that result. Tapping a check item opens all its points, tapping
 * a problem just that one, and both go through openMap. The button in the header exports the
 * record as a PDF and opens it in the file preview.
 */
import { Component, DestroyRef, inject, type OnInit } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { map } from 'rxjs';
import { Api } from '@app/api/api';
import { BatchType } from '@app/api/v2/checks/batch.model';
import type { SpecialExaminationPoint } from '@app/api/v2/safety/special-check.model';
import { Navigator } from '@app/core/navigator';
import { toast } from '@app/core/toast';
import { Velmor } from '@app/core/velmor';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { PageHeader } from '@app/widgets/page-header.component';
import type { ReportColumns } from '@app/widgets/report/report-columns';
import { ReportTable } from '@app/widgets/report/report-table.component';
import { sender } from '@app/widgets/sender';
import { LOW_RATE, rateColumn } from '../lists/list-columns';
import { examination, type CheckItem, type RectificationRow } from './examination';
import type { RowNames } from './special-point-detail';

/** One special inspection: how each check item did, and what has to be put right. */
@Component({
  selector: 'special-examination-report',
  imports: [IonButton, IonContent, LoadState, PageHeader, ReportTable],
  template: `
    <page-header [title]="taskName">
      <ion-button (click)="preview()">记录表</ion-button>
    </page-header>
    <ion-content>
      @if (reportData.value; as report) {
        @if (report.items.length) {
          <div class="sub-title">检查统计</div>
          <report-table class="embedded" [columns]="itemColumns" [rows]="report.items" />
          <div class="sub-title">整改明细</div>
          @if (report.rectifications.length) {
            <report-table class="embedded" [columns]="rectificationColumns" [rows]="report.rectifications" />
          } @else {
            <p class="form-hint">没有需要整改的问题</p>
          }
        }
      }
      <load-state [of]="reportData" [isEmpty]="!reportData.value?.items?.length" />
    </ion-content>
  `,
})
export default class SpecialExaminationReportPage implements OnInit {
  /** Of the task. */
  id!: string;
  /**
   * A heading for when the opener passes no name.
   */
  taskName = '专项检查报告';
  batchType: number = BatchType.SpecialInspectionPlan;

  /**
   * The tap handlers are arrow functions, so they keep this page as "this" when the table calls
   * them.
   */
  protected readonly itemColumns: ReportColumns<CheckItem> = [
    { title: '检查项', text: (item) => item.categoryName, width: 120, tap: (item) => this.goCheckItemDetail(item) },
    { title: '检查点数', text: (item) => item.totalNum, width: 76 },
    { title: '合格点数', text: (item) => item.passNum, width: 76 },
    {
      ...rateColumn((item: CheckItem) => item.passRate),
      // An item without points has a rate of 0, which would look like a poor result, so it must
      // have points before it can be marked.
      warns: ({ totalNum, passRate }) => totalNum > 0 && passRate < LOW_RATE,
    },
  ];
  protected readonly rectificationColumns: ReportColumns<RectificationRow> = [
    { title: '问题', text: (row) => row.targetName, width: 120, tap: (row) => this.goRectificationDetails(row) },
    { title: '检查项', text: (row) => row.categoryName },
    { title: '部位', text: (row) => row.regionName, width: 140 },
  ];

  private readonly api = inject(Api);
  private readonly nav = inject(Navigator);
  private readonly destroyed = inject(DestroyRef);
  private readonly exporting = sender();

  /**
   * The id is read when the request is made, not when the field is set up, because it isn't there
   * yet during construction.
   */
  readonly reportData = loader(() =>
    this.api.safe.specialExaminationReport(Velmor.enterpriseId, this.batchType, this.id).pipe(map(examination)),
  );

  /**
   * By now the opener's parameters have been assigned. Unlike a hook for entering the view, this
   * runs once, so coming back from the map doesn't load the report again.
   */
  ngOnInit(): void {
    this.reportData.load();
  }

  /**
   * The request is wrapped in a function, so it is run that builds it and not this line.
   */
  preview(): void {
    const request = () =>
      this.api.safe.specialExaminationExportWord(Velmor.enterpriseId, this.batchType, this.id, 'PDF');
    // Leaving the page for good ends the subscription, so a late export doesn't open a preview
    // over another page. The DestroyRef is passed in because a click handler has no injection
    // context to take it from.
    this.exporting
      .run(request, { failed: '导出失败' })
      .pipe(takeUntilDestroyed(this.destroyed))
      .subscribe((item) => this.nav.push(() => import('@app/media/pdf/file-preview.page'), { item }));
  }

  /**
   * Points that passed are included, so the map shows the whole item and not just its problems.
   */
  goCheckItemDetail(item: CheckItem): void {
    this.openMap(item, item.targetValues);
  }

  /**
   * A value without a point has no place to show, so it is passed on as an empty list and ends in
   * the message of openMap. The names come from the row, as the map is opened for this one value.
   */
  goRectificationDetails(row: RectificationRow): void {
    const { value, regionName, categoryName: libraryName, targetName } = row;
    this.openMap(row, value.geomeryPointId ? [value] : [], { regionName, libraryName, targetName });
  }

  /**
   * Takes a row of either table, since both carry the category's id and name. The row names are
   * given only for a single problem and stay undefined for a check item.
   */
  private openMap(
    { categoryId, categoryName: libraryName }: CheckItem | RectificationRow,
    targetValues: SpecialExaminationPoint[],
    regionData?: RowNames,
  ): void {
    // This has to come before the navigation, which would otherwise open a map with no points and
    // no regions. After it, the report can be taken as loaded, because only its rows lead here.
    // The regions are passed without repeats: points in A, A and B give A and B.
    if (!targetValues.length) return toast('该检查项暂无数据');
    this.nav.push(() => import('./special-point-map.page'), {
      bid: this.id,
      batchType: this.batchType,
      regionId: this.reportData.value!.regionId,
      selectedRegionIds: [...new Set(targetValues.map(({ regionId }) => regionId))],
      categoryId,
      libraryName,
      targetValues,
      regionData,
    });
  }
}
