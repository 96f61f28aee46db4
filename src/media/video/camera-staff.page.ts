import { Component, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import type { Recorder, RecorderEngineering } from '@app/api/v2/recorder.model';
import { VideoPlatform } from '@app/api/video-platform';
import { AuthService } from '@app/core/auth-service';
import { Dialogs } from '@app/core/dialogs';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { PageHeader } from '@app/widgets/page-header.component';
import { SearchFilterPipe } from '@app/widgets/search/search-filter.pipe';
import { VelmorSearchbarComponent } from '@app/widgets/search/velmor-searchbar.component';

/** The people of an engineering who carry a video recorder. */
@Component({
  selector: 'camera-staff',
  imports: [IonButton, IonContent, PageHeader, SearchFilterPipe, VelmorSearchbarComponent],
  template: `
    <page-header title="人员选择">
      <velmor-searchbar belowTitle (outPut)="search = $event" />
    </page-header>
    <ion-content>
      <div class="list">
        @for (staff of staffManagement | searchFilter: search; track staff) {
          <div class="row">
            <span class="text">{{ staff.name }}</span>
            <ion-button size="small" fill="outline" (click)="goto(staff)">查看</ion-button>
          </div>
        }
      </div>
    </ion-content>
  `,
})
export default class CameraStaffPage implements OnInit {
  item!: RecorderEngineering;

  staffManagement: Recorder[] = [];
  search = '';

  private readonly platform = inject(VideoPlatform);
  private readonly auth = inject(AuthService);
  private readonly dialogs = inject(Dialogs);
  private readonly nav = inject(Navigator);

  ngOnInit(): void {
    this.platform
      .recorders(this.item.gcid, this.auth.current()?.mobile)
      .pipe(this.dialogs.loading())
      .subscribe({
        next: (staff) => (this.staffManagement = staff),
        error: Velmor.error(() => this.dialogs.toast('加载失败')),
      });
  }

  goto(item: Recorder): void {
    this.nav.push(() => import('./camera-calendar.page'), { item });
  }
}
