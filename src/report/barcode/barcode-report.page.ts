/*
 * Reports how many problems each member found on equipment patrols and ranks the problems, for a
 * chosen range of dates. The date bar, the clear button and the start of the page all trigger the
 * same loader, which reads the range at that moment. Its answer passes through withBars, which
 * adds a width to each member and fills in missing lists, so the template can rely on both arrays.
 * A separate button opens the detail table.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { map } from 'rxjs';
import { Api } from '@app/api/api';
import type { PatrolProblemCounts } from '@app/api/v2/safety/safety-patrol.model';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { DateBar } from '@app/widgets/dates/date-bar.component';
import { allDates, lastDays } from '@app/widgets/dates/date-range';
import { ReportDates } from '@app/widgets/dates/report-dates';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { PageHeader } from '@app/widgets/page-header.component';

/** The longest bar belongs to the member with the highest count. */
function withBars(counts?: Partial<PatrolProblemCounts>) {
  // Without counts both lists come out empty. The loader uses this for its starting value, and an
  // answer that lacks one of the lists is covered as well.
  const members = counts?.members ?? [];
  // The 1 is a lower limit for the divisor. Without it, members who all have 0 would give 0 / 0
  // and a width of NaN%, and an empty list would give -Infinity.
  const most = Math.max(1, ...members.map(({ number }) => number));
  // Counts of 8, 4 and 1 give widths of 100%, 50% and 12.5%. A count of 0 gives 0%, but the
  // minimum width in the styles still leaves room for the number. The members are copied, so the
  // answer itself is not changed.
  return {
    members: members.map((member) => ({ ...member, mywidth: `${(100 * member.number) / most}%` })),
    problems: counts?.problems ?? [],
  };
}

/** Who found how many problems on the patrols of equipment, and which were the most frequent. */
@Component({
  selector: 'barcode-report',
  imports: [IonButton, IonContent, DateBar, LoadState, PageHeader],
  template: `
    <page-header title="设备条码报表"><ion-button (click)="goDetail()">明细</ion-button></page-header>
    <date-bar [dates]="dates" (changed)="counts.load()" />
    <ion-content>
      @if (dates.dateType !== 0) {
        <ion-button expand="block" fill="clear" (click)="clear()">清除筛选</ion-button>
      }
      @let members = counts.value.members;
      @let problems = counts.value.problems;
      @if (members.length) {
        <div class="sub-title">人员发现问题数</div>
        <div class="list">
          @for (member of members; track $index) {
            <div class="row member-list">
              <span class="member">{{ member.name }}</span>
              <div class="text">
                <div class="bar" [style.width]="member.mywidth">{{ member.number }}</div>
              </div>
            </div>
          }
        </div>
      }
      @if (problems.length) {
        <div class="sub-title">问题排行</div>
        <div class="list">
          @for (problem of problems; track $index) {
            <div class="row problem-list">
              <b>{{ $index + 1 }}</b>
              <span class="text">{{ problem.name }}</span>
              {{ problem.number }}
            </div>
          }
        </div>
      }
      <load-state [of]="counts" [isEmpty]="!members.length && !problems.length" />
    </ion-content>
  `,
  styles: `
    .member {
      width: 4.5em;
    }
    .bar {
      min-width: fit-content;
      padding: 2px 8px;
      border-radius: 4px;
      background: var(--highlight);
      color: var(--surface);
      text-align: end;
    }
  `,
})
export default class BarcodeReportComponent implements OnInit {
  private readonly api = inject(Api);
  private readonly nav = inject(Navigator);

  /**
   * The template offers to clear the filter whenever dateType is not 0.
   */
  readonly dates = new ReportDates([allDates(0), lastDays(1, 7), lastDays(2, 30)]);
  /**
   * The range is read inside the function, so each load uses the dates chosen by then. The second
   * argument has the same shape as a real answer, because the template reads members and problems
   * before the first one arrives.
   */
  readonly counts = loader(
    () =>
      this.api.safe.getInspection(Velmor.enterpriseId, this.dates.startDate, this.dates.endDate).pipe(map(withBars)),
    withBars(),
  );

  ngOnInit(): void {
    this.counts.load();
  }

  clear(): void {
    // The reset must come before the load, or the request would still use the old range.
    this.dates.reset();
    this.counts.load();
  }

  goDetail(): void {
    this.nav.push(() => import('./barcode-report-detail.page'));
  }
}
