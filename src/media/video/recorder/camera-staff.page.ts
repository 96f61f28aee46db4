/*
 * Lets the user pick a person of one engineering and opens that person's recorder calendar. The
 * engineering arrives in item and must be there before ngOnInit, since the query takes its gcid.
 * The loaded people are filtered by the search text on the phone, then cut to the number of rows
 * that the more-rows widget allows.
 */
import { SlicePipe } from '@angular/common';
import { Component, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import type { Recorder, RecorderEngineering } from '@app/api/v2/files/recorder.model';
import { VideoPlatform } from '@app/api/video-platform';
import { Navigator } from '@app/core/navigator';
import { AuthService } from '@app/core/user/auth-service';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { MoreRows } from '@app/widgets/loading/more-rows.component';
import { PageHeader } from '@app/widgets/page-header.component';
import { SearchFilterPipe } from '@app/widgets/search/search-filter.pipe';
import { VelmorSearchbarComponent } from '@app/widgets/search/velmor-searchbar.component';

/** The people of an engineering who carry a video recorder. */
@Component({
  selector: 'camera-staff',
  imports: [
    IonButton,
    IonContent,
    LoadState,
    MoreRows,
    PageHeader,
    SearchFilterPipe,
    SlicePipe,
    VelmorSearchbarComponent,
  ],
  template: `
    <page-header title="人员选择">
      <velmor-searchbar belowTitle (outPut)="search = $event; more.restart()" />
    </page-header>
    <ion-content>
      @let found = staffManagement.value | searchFilter: search;
      <div class="list">
        @for (staff of found | slice: 0 : more.shown; track staff) {
          <div class="row">
            <span class="text">{{ staff.name }}</span>
            <ion-button size="small" fill="outline" (click)="goto(staff)">查看</ion-button>
          </div>
        }
      </div>
      <more-rows #more [of]="found.length" />
      <load-state [of]="staffManagement" [isEmpty]="!found.length" />
    </ion-content>
  `,
})
export default class CameraStaffPage implements OnInit {
  /**
   * The engineering whose people are listed. The page that goto opens also has an item, but there
   * it is the chosen person.
   */
  item!: RecorderEngineering;

  /**
   * A new text also restarts the row count in the template. The filter is given no field names
   * here, unlike in the project lists, which name projectName.
   */
  search = '';

  private readonly platform = inject(VideoPlatform);
  private readonly auth = inject(AuthService);
  private readonly nav = inject(Navigator);

  /**
   * The query depends on the engineering and on the current user's mobile number, which is
   * undefined when there is no current user.
   */
  readonly staffManagement = loader(() => this.platform.recorders(this.item.gcid, this.auth.current()?.mobile), []);

  ngOnInit(): void {
    this.staffManagement.load();
  }

  goto(item: Recorder): void {
    this.nav.push(() => import('./camera-calendar.page'), { item });
  }
}
