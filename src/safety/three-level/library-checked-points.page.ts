/*
 * Lists the problems recorded under one library item of an inspection, and opens the entry form
 * for a chosen problem or a new one. The rows are derived from `data.matter`, which the caller
 * hands over in memory, and are joined with photo records read through `local.files`. The form
 * gives back the library it saved under, and the next reload reads that library's rows.
 */
import { Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { map } from 'rxjs';
import type { LibraryRecord } from '@app/api/v2/checks/library.model';
import type { Region } from '@app/api/v2/organisation/region.model';
import type { CheckedPointRow, InspectionData } from '@app/core/inspections/inspection.model';
import type { LocalBizType } from '@app/core/inspections/local-biz-type';
import { Navigator } from '@app/core/navigator';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { PageHeader } from '@app/widgets/page-header.component';
import { RecordPicture } from '../record-table/record-picture.component';
import { checkedPoints } from './inspection-results';

/** The problems that an inspection has recorded for one library. */
@Component({
  selector: 'library-checked-points',
  imports: [IonButton, IonContent, IonFooter, LoadState, PageHeader, RecordPicture],
  template: `
    <page-header title="问题清单" />
    <ion-content>
      <div class="sub-title">{{ libaray.name }}</div>
      <div class="list">
        @for (row of rows.value; track row.value.id) {
          <button class="row arrow" (click)="goTo(row)">
            <record-picture [file]="row.photo" />
            <span class="text">
              {{ row.library.name }}>{{ row.target.name }}
              <small>{{ row.region.name }}</small>
            </span>
          </button>
        }
      </div>
      <load-state [of]="rows" empty="此检查项还没有记录问题" />
    </ion-content>
    <ion-footer class="bottom-bar"><ion-button (click)="goTo()">新增问题</ion-button></ion-footer>
  `,
})
export default class LibraryCheckedPointsPage {
  local!: LocalBizType;
  data!: InspectionData;
  region!: Region;
  libaray!: LibraryRecord;

  /**
   * The photo is the first file whose `group` equals the point's `groupId`; a point without a
   * match gets `undefined` and still has its row. `data` and `libaray` are read inside the
   * callback, so a reload sees their current values.
   */
  readonly rows = loader(
    () =>
      this.local.files.findAll().pipe(
        map((files) =>
          checkedPoints(this.data.matter, this.libaray.id).map((row) => ({
            ...row,
            photo: files.find(({ group }) => group === row.value.groupId),
          })),
        ),
      ),
    [],
  );

  private readonly nav = inject(Navigator);

  /**
   * Also runs on the way back from the form, when the matter may hold other points than before.
   */
  ionViewWillEnter(): void {
    this.rows.reload();
  }

  /** Without a row, a new problem. The list follows a problem that was saved under another library. */
  goTo(item?: CheckedPointRow): void {
    // The form takes the record under the key `library`, hence the renaming. Assigning `libaray`
    // changes the heading but doesn't reload the rows by itself.
    const { local, data, region, libaray: library } = this;
    this.nav
      .push(() => import('@app/problem/entry/checked/problem-entry-form.page'), { local, data, region, library, item })
      .subscribe((saved: LibraryRecord) => (this.libaray = saved));
  }
}
