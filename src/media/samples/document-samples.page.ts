import { Component, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { Api } from '@app/api/api';
import { DocumentServerIndex } from '@app/api/station/document-servers';
import { LocalFiles } from '@app/core/local/local-files';
import { Velmor } from '@app/core/velmor';
import { PageHeader } from '@app/widgets/page-header.component';
import { FileUploadV2Component } from '../documents/file-upload-v2.component';
import { FileUploadComponent } from '../documents/file-upload.component';

/** The lists of documents, with every place where they may lie. */
@Component({
  selector: 'document-samples',
  imports: [FileUploadComponent, FileUploadV2Component, IonContent, PageHeader],
  template: `
    <page-header title="附件" />
    <ion-content>
      <div class="sub-title">查看（{{ count }}）</div>
      <file-upload group="sample-documents" [isView]="true" (fileLength)="count = $event" />
      <div class="sub-title">在线（{{ sent }}）</div>
      <file-upload-v2 group="sample-uploads" [filter]="['pdf']" [addFileFlag]="true" (fileLength)="sent = $event" />
      <div class="sub-title">文书服务器</div>
      <file-upload group="sample-outside" [filter]="['pdf']" [webIndex]="server" />
      <div class="sub-title">离线</div>
      <file-upload group="sample-offline" [local]="local" />
    </ion-content>
  `,
})
export default class DocumentSamplesPage {
  readonly server = DocumentServerIndex.Approvals;
  readonly local = { files: new LocalFiles(inject(Api), Velmor.enterpriseId, 'sample-files') };
  count = 0;
  sent = 0;
}
