import { Component, ViewChild } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { PageHeader } from '@app/widgets/page-header.component';
import { PdfPrintComponent } from './pdf-print.component';

/** Shows a document outside the app's servers, or a file of a document server. */
@Component({
  selector: 'document-detail-PDF',
  imports: [IonButton, IonContent, PageHeader, PdfPrintComponent],
  template: `
    <page-header title="预览"><ion-button (click)="Download()">分享与打印</ion-button></page-header>
    <ion-content [scrollY]="false">
      <pdf-print [externalUrl]="externalUrl" [uniqueId]="uniqueId" [index]="index" />
    </ion-content>
  `,
})
export default class ExternalDocumentDetailPDFComponent {
  externalUrl?: string;
  /** Without the ending. */
  name?: string;
  uniqueId?: string;
  index?: number;
  /** Accepted from the pages that give it: the address of the server at `index`. */
  uri?: string;

  @ViewChild(PdfPrintComponent) private readonly frame!: PdfPrintComponent;

  Download(): void {
    this.frame.offer(this.name || '文档');
  }
}
