import { Component, ViewChild, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { Api } from '@app/api/api';
import { DocumentServers } from '@app/api/document-servers';
import type { FileRecord } from '@app/api/v2/file.model';
import { Dialogs } from '@app/core/dialogs';
import { Velmor } from '@app/core/velmor';
import { PageHeader } from '@app/widgets/page-header.component';
import { PdfPrintComponent } from './pdf-print.component';

/** Shows a document of a document server, whose record the relay fetches first. */
@Component({
  selector: 'document-detail-PDF',
  imports: [IonButton, IonContent, PageHeader, PdfPrintComponent],
  template: `
    <page-header title="预览">
      <ion-button [disabled]="!file" (click)="frame.offer(file!.name)">分享与打印</ion-button>
    </page-header>
    <ion-content [scrollY]="false"><pdf-print [uniqueId]="file?.uniqueId" [index]="index" /></ion-content>
  `,
})
export default class DocumentDetailPDFComponent implements OnInit {
  /** The file, or `url`: the path on the server that answers its record. */
  item?: Pick<FileRecord, 'id'>;
  url?: string;
  index!: number;
  /** Accepted from the pages that give it: the address of the server at `index`. */
  uri?: string;

  file?: FileRecord;

  @ViewChild(PdfPrintComponent) readonly frame!: PdfPrintComponent;
  private readonly api = inject(Api);
  private readonly servers = inject(DocumentServers);
  private readonly dialogs = inject(Dialogs);

  ngOnInit(): void {
    const { url, index } = this;
    const record = url
      ? this.api.redirect.get(Velmor.enterpriseId, url, index)
      : this.servers.at(index).file(this.item!.id);
    record.pipe(this.dialogs.loading('加载中...')).subscribe({
      next: (file) => (file?.uniqueId ? (this.file = file as FileRecord) : this.fail(file)),
      error: (failure) => this.fail(failure),
    });
  }

  private fail(answer: unknown): void {
    Velmor.error()(answer);
    this.dialogs.toast('文档加载失败，请重试');
  }
}
