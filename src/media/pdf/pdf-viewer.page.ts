import { Component } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { PageHeader } from '@app/widgets/page-header.component';
import { PdfPrintComponent } from './pdf-print.component';

/** Shows a PDF document, no more. */
@Component({
  selector: 'pdf-viewer',
  imports: [IonContent, PageHeader, PdfPrintComponent],
  template: `
    <page-header title="预览" />
    <ion-content [scrollY]="false"><pdf-print [pic]="pic" /></ion-content>
  `,
})
export default class PdfViewerPage {
  /** The document's address. */
  pic!: string;
}
