/*
 * Shows one talk read from the server by its id. Loading also sets the group under which the clips
 * and photos are found, and the footer with its two actions appears once the record is there. From
 * here the user can go on to the map or to the paper form.
 */
import { DatePipe } from '@angular/common';
import { Component, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { tap } from 'rxjs';
import { Api } from '@app/api/api';
import { Navigator } from '@app/core/navigator';
import { toast } from '@app/core/toast';
import { Velmor } from '@app/core/velmor';
import { ImagesCameraComponent } from '@app/media/camera/images-camera.component';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { PageHeader } from '@app/widgets/page-header.component';
import { meetingGroup } from './local-morning-conference';
import { MEETING_FIELDS } from './meeting-form';

/** One uploaded talk, with its clips, photos and place. */
@Component({
  selector: 'meeting-detail',
  imports: [DatePipe, ImagesCameraComponent, IonButton, IonContent, IonFooter, LoadState, PageHeader],
  template: `
    <page-header title="班前教育详情" />
    <ion-content>
      @if (detailList.value; as record) {
        <div class="list">
          <div class="field">
            <span>项目/工程</span>
            <span>{{ record.regionName }}</span>
          </div>
          <div class="field">
            <span>教育时间</span>
            <span>{{ record.morningMeetingDate | date: 'yyyy-MM-dd' }} {{ record.morningMeetingTime }}</span>
          </div>
          @for (field of fields; track field.key) {
            <div class="field">
              <span>{{ field.label }}</span>
              <span>{{ record[field.key] }}</span>
            </div>
          }
          <div class="field stacked">
            <span>小视频和照片</span>
            <images-camera [group]="group" [isView]="true" />
          </div>
        </div>
      }
      <load-state [of]="detailList" />
    </ion-content>
    @if (detailList.value) {
      <ion-footer class="bottom-bar">
        <ion-button fill="outline" (click)="goLocation()">查看位置</ion-button>
        <ion-button (click)="goPdfView()">导出PDF</ion-button>
      </ion-footer>
    }
  `,
  styles: `
    .field:not(.stacked) > span:first-child {
      flex-basis: 124px;
    }
  `,
})
export default class MeetingDetailPage implements OnInit {
  /**
   * Has to be set before `ngOnInit`, which starts the request with it.
   */
  resultId!: string;

  /**
   * Undefined until the record has arrived, because it is built from the record's region and id.
   */
  group?: string;
  readonly fields = MEETING_FIELDS;
  /**
   * The function runs when `load` is called, not here, so it may use `api`, which is declared
   * further down, and `resultId`, which is set after construction. `tap` sets the group before the
   * record is passed on, so `images-camera` finds it when the template first shows the record.
   */
  readonly detailList = loader(() =>
    this.api.safe
      .meetingGet(Velmor.enterpriseId, this.resultId)
      .pipe(tap((record) => (this.group = meetingGroup(record)))),
  );

  private readonly api = inject(Api);
  private readonly nav = inject(Navigator);

  ngOnInit(): void {
    this.detailList.load();
  }

  goLocation(): void {
    // A talk can be saved without a position, for instance when the phone gave none, so a missing
    // coordinate leads to a message instead of the map.
    const current = this.detailList.value?.coordinate;
    if (current) this.nav.push(() => import('@app/map/position/nearest-location.page'), { current });
    else toast('此记录没有位置信息');
  }

  goPdfView(): void {
    // Just the id is handed over: the export page asks the server for its own file.
    this.nav.push(() => import('./meeting-export.page'), { item: this.resultId });
  }
}
