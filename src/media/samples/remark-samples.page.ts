import { Component, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { Api } from '@app/api/api';
import { DocumentServerIndex, DocumentServers } from '@app/api/station/document-servers';
import { LocalFiles } from '@app/core/local/local-files';
import { Velmor } from '@app/core/velmor';
import { PageHeader } from '@app/widgets/page-header.component';
import { RemarkImagesCameraComponent } from '../camera/remark/remark-images-camera.component';

/** The photo widget that writes the time into each photo's remark. */
@Component({
  selector: 'remark-samples',
  imports: [IonContent, PageHeader, RemarkImagesCameraComponent],
  template: `
    <page-header title="照片备注" />
    <ion-content class="ion-padding">
      <div class="sub-title">离线</div>
      <images-camera group="sample-remarks" [local]="local" [sourceType]="3" remark="外墙 渗漏 08:30" />
      <div class="sub-title">计数</div>
      <images-camera
        group="sample-counted"
        [local]="local"
        [sourceType]="1"
        [showNumber]="true"
        singleTips="整改照片"
      />
      <images-camera group="sample-counted" [local]="local" [isView]="true" [showNumber]="true" [height]="62" />
      <div class="sub-title">巡查平台</div>
      <images-camera group="sample-outside" [webIndex]="server" [fileUrl]="address" [sourceType]="1" />
    </ion-content>
  `,
})
export default class RemarkSamplesPage {
  readonly local = { files: new LocalFiles(inject(Api), Velmor.enterpriseId, 'sample-files') };
  readonly server = DocumentServerIndex.DailySupervision;
  readonly address = inject(DocumentServers).at(this.server).address;
}
