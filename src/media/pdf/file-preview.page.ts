import { Component, ViewChild, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { fileAddress } from '@app/api/stored-file';
import type { FileRecord } from '@app/api/v2/files/file.model';
import { UrlEncryption } from '@app/core/connection/url-encryption';
import { Velmor } from '@app/core/velmor';
import { PageHeader } from '@app/widgets/page-header.component';
import { PdfPrintComponent } from './pdf-print.component';

/** Shows a stored document, to be shared and printed. */
@Component({
  selector: 'file-preview',
  imports: [IonButton, IonContent, PageHeader, PdfPrintComponent],
  template: `
    <page-header [title]="item.name || '预览'"><ion-button (click)="sharePrint()">分享与打印</ion-button></page-header>
    <ion-content [scrollY]="false"><pdf-print [pic]="pic" /></ion-content>
  `,
})
export default class FilePreviewPage implements OnInit {
  item!: Pick<FileRecord, 'name' | 'uniqueId'>;
  /** The document's address, when it is known; it may be encoded. */
  pic?: string;
  /** The server that keeps the file, when it is not the file server. */
  uri?: string;

  @ViewChild(PdfPrintComponent) private readonly frame!: PdfPrintComponent;

  ngOnInit(): void {
    this.pic ||= UrlEncryption.encryption(fileAddress(this.uri || Velmor.file, this.item.uniqueId));
  }

  sharePrint(): void {
    this.frame.offer(this.item.name || '文档');
  }
}
