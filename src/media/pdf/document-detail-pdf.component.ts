import { Component, ViewChild, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { map, type Observable } from 'rxjs';
import { Api } from '@app/api/api';
import { DocumentServers } from '@app/api/station/document-servers';
import type { FileRecord } from '@app/api/v2/files/file.model';
import { Velmor } from '@app/core/velmor';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { PageHeader } from '@app/widgets/page-header.component';
import { PdfPrintComponent } from './pdf-print.component';

/** Shows a document of a document server, whose record the relay fetches first. */
@Component({
  selector: 'document-detail-PDF',
  imports: [IonButton, IonContent, LoadState, PageHeader, PdfPrintComponent],
  template: `
    <page-header title="预览">
      <ion-button [disabled]="!file.value" (click)="frame.offer(file.value!.name)">分享与打印</ion-button>
    </page-header>
    <ion-content [scrollY]="false">
      <load-state [of]="file" />
      <pdf-print [uniqueId]="file.value?.uniqueId" [index]="index" />
    </ion-content>
  `,
})
export default class DocumentDetailPDFComponent implements OnInit {
  /** The file, or `url`: the path on the server that answers its record. */
  item?: Pick<FileRecord, 'id'>;
  url?: string;
  index!: number;
  /** Accepted from the pages that give it: the address of the server at `index`. */
  uri?: string;

  @ViewChild(PdfPrintComponent) readonly frame!: PdfPrintComponent;
  private readonly api = inject(Api);
  private readonly servers = inject(DocumentServers);

  readonly file = loader(() => this.fetch());

  ngOnInit(): void {
    this.file.load();
  }

  private fetch(): Observable<FileRecord> {
    const { url, index } = this;
    const record = url
      ? this.api.redirect.get(Velmor.enterpriseId, url, index)
      : this.servers.at(index).file(this.item!.id);
    return record.pipe(
      map((file) => {
        if (!file?.uniqueId) throw file;
        return file as FileRecord;
      }),
    );
  }
}
