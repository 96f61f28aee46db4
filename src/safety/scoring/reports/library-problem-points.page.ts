/*
 * Shows who took points off one score item, when and how many, and leads from a row's problem
 * count to the page that displays those problems. The item arrives as page data with its members
 * and problems already in it, so nothing is requested here. The rows are the item's members, and
 * tapping a count narrows the item's problems to those of that row.
 */
import { Component, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import dayjs from 'dayjs';
import type { ScoringItem, ScoringMember } from '@app/api/v2/safety/safety-scoring.model';
import { Navigator } from '@app/core/navigator';
import { EmptyState } from '@app/widgets/loading/empty-state.component';
import { PageHeader } from '@app/widgets/page-header.component';
import type { ReportColumns } from '@app/widgets/report/report-columns';
import { ReportTable } from '@app/widgets/report/report-table.component';

/** Who took points off an item, when and how many. */
@Component({
  selector: 'library-problem-points',
  imports: [EmptyState, IonContent, PageHeader, ReportTable],
  template: `
    <page-header [title]="data.lib_LibraryName" />
    <ion-content [scrollY]="false">
      <report-table [columns]="columns" [rows]="data.members">
        @if (!data.members.length) {
          <empty-state text="暂无扣分记录" />
        }
      </report-table>
    </ion-content>
  `,
})
export default class LibraryProblemPointsPage {
  data!: ScoringItem;

  readonly columns: ReportColumns<ScoringMember> = [
    { title: '扣分人', text: (row) => row.creatorUserName, width: 64 },
    { title: '扣分时间', text: (row) => dayjs(row.creationTime).format('YYYY-MM-DD HH:mm:ss'), width: 124 },
    { title: '扣分值', text: (row) => row.avgDescribe, width: 60 },
    {
      title: '问题数量',
      text: (row) => row.problemNum,
      width: 72,
      tap: (row) => this.goToPoint(row),
      // A count of 0, null or undefined becomes false here, so a row without problems does not
      // react to a tap.
      canTap: (row) => !!row.problemNum,
    },
  ];

  private readonly nav = inject(Navigator);

  goToPoint(member: ScoringMember): void {
    // Member and problem meet on `matterId`. The filter builds a new array, so the item's own list
    // keeps its problems for the next tap.
    const data = this.data.problem.filter(({ matterId }) => matterId === member.matterId);
    this.nav.push(() => import('@app/media/documents/library-files.page'), {
      data,
      libName: this.data.lib_LibraryName,
    });
  }
}
