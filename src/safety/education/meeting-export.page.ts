/*
 * Asks the server for the PDF of one talk and shows it by the `uniqueId` of the answer, with the
 * load state in its place until then.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { Api } from '@app/api/api';
import { Velmor } from '@app/core/velmor';
import { PdfPrintComponent } from '@app/media/pdf/pdf-print.component';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { PageHeader } from '@app/widgets/page-header.component';

/** A talk as the server sets it on paper. */
@Component({
  selector: 'meeting-export',
  imports: [IonContent, LoadState, PageHeader, PdfPrintComponent],
  template: `
    <page-header title="预览" />
    <ion-content [scrollY]="false">
      @if (file.value; as pdf) {
        <pdf-print [uniqueId]="pdf.uniqueId" />
      } @else {
        <load-state [of]="file" />
      }
    </ion-content>
  `,
})
export default class MeetingExportPage implements OnInit {
  /** The record's id. */
  item!: string;

  private readonly api = inject(Api);
  /**
   * `item` is not set yet while the fields are initialised. The function reads it when `ngOnInit`
   * calls `load`, so it must be set by then.
   */
  readonly file = loader(() => this.api.safe.meetingExport(Velmor.enterpriseId, this.item, 'PDF'));

  ngOnInit(): void {
    this.file.load();
  }
}
