import { Component, inject, type OnInit } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { DocumentServers } from '@app/api/station/document-servers';
import { PageHeader } from '@app/widgets/page-header.component';
import { RemarkImagesCameraComponent } from '../camera/remark/remark-images-camera.component';

/** The photos of an enforcement document, which lie on its document server. */
@Component({
  selector: 'document-images',
  imports: [IonContent, PageHeader, RemarkImagesCameraComponent],
  template: `
    <page-header title="文书照片" />
    <ion-content class="ion-padding">
      <images-camera [group]="document.id" [webIndex]="document.webIndex" [fileUrl]="address" [isView]="true" />
    </ion-content>
  `,
})
export default class DocumentImagesPage implements OnInit {
  document!: { id: string; webIndex: number };
  address = '';

  private readonly servers = inject(DocumentServers);

  ngOnInit(): void {
    const server = this.servers.at(this.document.webIndex);
    // Without a configured server the list tells that it fails.
    if (server.index >= 0) this.address = server.address;
  }
}
