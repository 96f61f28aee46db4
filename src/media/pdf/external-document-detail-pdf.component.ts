import { Component, ViewChild } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { EmptyState } from '@app/widgets/loading/empty-state.component';
import { PageHeader } from '@app/widgets/page-header.component';
import { PdfPrintComponent } from './pdf-print.component';

/** Shows a document outside the app's servers, or a file of a document server. */
@Component({
  selector: 'document-detail-PDF',
  imports: [EmptyState, IonButton, IonContent, PageHeader, PdfPrintComponent],
  template: `
    <page-header title="预览">
      <ion-button [disabled]="!canShow" (click)="Download()">分享与打印</ion-button>
    </page-header>
    <ion-content [scrollY]="false">
      @if (canShow) {
        <pdf-print [externalUrl]="externalUrl" [uniqueId]="uniqueId" [index]="index" />
      } @else {
        <empty-state role="alert" icon="qv-danger" text="文档地址无效，无法预览" />
      }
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

  /** An outside system names the address: any but a web address could reach the files on the phone. */
  get canShow(): boolean {
    return this.externalUrl ? /^https?:\/\//i.test(this.externalUrl) : !!this.uniqueId;
  }

  Download(): void {
    this.frame.offer(this.name || '文档');
  }
}
