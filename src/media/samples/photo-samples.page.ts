import { Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { concatMap, from, toArray } from 'rxjs';
import { Api } from '@app/api/api';
import { Dialogs } from '@app/core/dialogs';
import { LocalFiles } from '@app/core/local/local-files';
import { Velmor } from '@app/core/velmor';
import { PageHeader } from '@app/widgets/page-header.component';
import { CameraComponent } from '../camera/camera.component';
import { CameraNoteComponent } from '../camera/camera-note.component';
import { CameraPiclenComponent } from '../camera/camera-piclen.component';
import { ImagesCameraComponent } from '../camera/images-camera.component';

const GROUP = 'sample-photos';

/** The photo widgets, offline and online: what is taken above goes to the server by 上传 and is then seen below. */
@Component({
  selector: 'photo-samples',
  imports: [
    CameraComponent,
    CameraNoteComponent,
    CameraPiclenComponent,
    ImagesCameraComponent,
    IonButton,
    IonContent,
    PageHeader,
  ],
  template: `
    <page-header title="照片" />
    <ion-content class="ion-padding">
      <div class="sub-title">
        离线（{{ offlineCount }}）
        <ion-button size="small" fill="clear" (click)="upload(offline, online)">上传</ion-button>
      </div>
      <images-camera
        #offline
        [group]="group"
        [local]="local"
        [sourceType]="7"
        remark="3号楼 东单元"
        (imgsContLength)="offlineCount = $event"
      />
      <div class="sub-title">在线（{{ onlineCount }}）</div>
      <images-camera #online [group]="group" [sourceType]="1" (imgsContLength)="onlineCount = $event" />
      <div class="sub-title">拍照后标记</div>
      <images-camera
        group="sample-marks"
        [local]="local"
        [sourceType]="1"
        [cameraOptions]="{ drawing: true, water: '1号楼 3层\\n施工单位' }"
      />
      <div class="sub-title">单格、预览、名称</div>
      <div style="display: flex; gap: 12px">
        <images-camera [group]="group" [sourceType]="1" singleText="整改前" />
        <images-camera [group]="group" [isView]="true" [showNumber]="true" [height]="90" />
        <images-camera [group]="group" [isView]="true" [seepdf]="true" />
      </div>
      <div class="sub-title">照片和视频</div>
      <record-camera group="sample-clips" [local]="local" />
      <div class="sub-title">实测值</div>
      <camera-piclen group="sample-value" [local]="local" />
      <camera-note group="sample-note" [local]="local" />
    </ion-content>
  `,
})
export default class PhotoSamplesPage {
  readonly group = GROUP;
  readonly local = { files: new LocalFiles(inject(Api), Velmor.enterpriseId, 'sample-files') };
  offlineCount = 0;
  onlineCount = 0;

  private readonly dialogs = inject(Dialogs);

  upload(...widgets: ImagesCameraComponent[]): void {
    const { files } = this.local;
    files
      .query(GROUP)
      .pipe(
        concatMap((photos) => from(photos)),
        concatMap((photo) => files.uploadFile(photo).pipe(concatMap(() => files.delete(photo.id)))),
        toArray(),
        this.dialogs.loading('正在上传'),
      )
      .subscribe({
        error: () => this.dialogs.toast('上传失败'),
        complete: () => widgets.forEach((widget) => widget.ngOnChanges()),
      });
  }
}
