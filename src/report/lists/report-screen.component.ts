/*
 * Lays out a report list: header with filter buttons, date bar, table and pager. It keeps no state
 * of its own; it reads the list given as `of` and hands taps, date changes and pulls back to that
 * list or its `report`. The date bar appears only if the list has `dates`, and the clear button
 * only while `isClear` is set. The host has `display: contents`, so header, content and pager are
 * laid out as if they stood directly in the page around it.
 */
import { Component, Input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { DateBar } from '@app/widgets/dates/date-bar.component';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { PullRefresh } from '@app/widgets/loading/pull-refresh.component';
import { PageHeader } from '@app/widgets/page-header.component';
import { ReportPager } from '@app/widgets/report/report-pager.component';
import { ReportTable } from '@app/widgets/report/report-table.component';
import type { ReportList } from './report-list';

/** The whole screen of a `ReportList`. Its content hangs over the table; `startButtons` go beside the arrow. */
@Component({
  selector: 'report-screen',
  imports: [DateBar, IonButton, IonContent, IonIcon, LoadState, PageHeader, PullRefresh, ReportPager, ReportTable],
  template: `
    <page-header [title]="of.title">
      <ng-content select="[startButtons]" ngProjectAs="[startButtons]" />
      @if (of.isClear) {
        <ion-button aria-label="清除筛选" (click)="of.clear()">清除</ion-button>
      }
      <ion-button aria-label="筛选" (click)="of.presentPopover()">
        <ion-icon slot="icon-only" name="qv-filter" />
      </ion-button>
    </page-header>
    @if (of.dates) {
      <date-bar
        [dates]="of.dates"
        [accepts]="accepts"
        [max]="max"
        [endsToday]="endsToday"
        (changed)="of.datesChanged()"
      />
    }
    <ion-content [scrollY]="false" [class.plain]="of.report.value.length">
      <pull-refresh (pulled)="of.report.reload($event)" />
      <report-table [columns]="of.columns" [rows]="of.report.value" [frozen]="frozen">
        <load-state [of]="of.report" [empty]="empty" />
      </report-table>
      <ng-content />
    </ion-content>
    <report-pager [of]="of.report" />
  `,
  styles: `
    :host {
      display: contents;
    }
  `,
})
export class ReportScreen<Row> {
  @Input({ required: true }) of!: ReportList<Row>;
  /**
   * Handed to the table as it is. Lists that begin with place and item pass 2, the inspection list
   * 0.
   */
  @Input() frozen = 1;
  @Input() empty = '暂无数据';

  /** As the date bar takes them. */
  @Input() accepts?: DateBar['accepts'];
  /**
   * Left undefined unless a page sets it, as the report table does with the current day.
   */
  @Input() max?: string;
  @Input() endsToday = false;
}
