/*
 * Collects photos of a document's signed reply, then marks the document as closed on its station.
 * `ngOnInit` builds the photo table, and the camera widget, the printing and the commit all work
 * through it and its server. On commit the record goes out first and the photos after it, so a
 * failed upload leaves the document closed and the photos owed. The page closes when `send` emits.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import dayjs from 'dayjs';
import { tap } from 'rxjs';
import { Api } from '@app/api/api';
import { DocumentServers } from '@app/api/station/document-servers';
import {
  DocumentStatus,
  DocumentType,
  type EnforcementDocument,
  type SignProject,
} from '@app/api/v2/safety/enforcement.model';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { ImagesCameraComponent } from '@app/media/camera/images-camera.component';
import { PageHeader } from '@app/widgets/page-header.component';
import { currentActor } from '../station/actor';
import { DocumentClosureApi } from '../station/document-closure-api';
import { printer } from '../station/printer';
import { RecordWithPhotos } from '../station/record-with-photos';
import { LocalDocumentOffStore } from './local-document-off-store';

/** Closes a document with the photos of its signed and stamped reply. */
@Component({
  selector: 'document-sign-off',
  imports: [ImagesCameraComponent, IonButton, IonContent, IonFooter, PageHeader],
  template: `
    <page-header title="文书关闭" />
    <ion-content>
      <div class="sub-title">{{ isNotice ? '签字盖章后的整改回复单' : '签字盖章后的复工申请书' }}</div>
      <div class="list">
        <div class="row">
          <images-camera [group]="document.id" [local]="local" (imgsContLength)="imgLength = $event" />
        </div>
        <button class="row link" (click)="print()">
          点此打印签字盖章前的{{ isNotice ? '整改回复单' : '复工申请书' }}
        </button>
      </div>
    </ion-content>
    <ion-footer class="bottom-bar">
      <ion-button [disabled]="!imgLength" (click)="commit()">提交</ion-button>
    </ion-footer>
  `,
  styles: `
    .link {
      color: var(--primary);
    }
  `,
})
export default class DocumentSignOffComponent implements OnInit {
  /**
   * Only the id and the type are read here, so a caller needn't hold a whole document.
   */
  document!: Pick<EnforcementDocument, 'id' | 'type'>;
  signProject!: SignProject;

  /**
   * Can't be made in a field initialiser, because its server depends on `signProject`.
   */
  local!: LocalDocumentOffStore;
  /**
   * Reported by the camera widget. At 0 the submit button stays disabled, so a closure needs at
   * least one photo.
   */
  imgLength = 0;

  private readonly nav = inject(Navigator);
  private readonly actor = currentActor();
  private readonly api = inject(Api);
  private readonly servers = inject(DocumentServers);
  /**
   * One instance for the whole page: it remembers that the record has gone, and a second commit
   * then sends only the photos. It injects services, so it has to be created along with the
   * component.
   */
  private readonly closing = new RecordWithPhotos();
  private readonly printPaper = printer();

  ngOnInit(): void {
    this.local = new LocalDocumentOffStore(this.api, this.servers.at(this.signProject.webIndex));
  }

  /**
   * Whatever isn't a rectification notice is worded as a stop-work order, whose reply is the
   * application to resume work.
   */
  get isNotice(): boolean {
    return this.document.type === DocumentType.Rectification;
  }

  print(): void {
    // For id 7 this requests `DailySupervise/Reply/7/fileType/pdf` from the document's own
    // station.
    this.printPaper(this.local.server, 'Reply', this.document.id);
  }

  commit(): void {
    const { document, signProject, local } = this;
    const record = {
      enterpriseId: signProject.id,
      engSourceId: signProject.sourceId,
      documentId: document.id,
      docType: document.type,
      status: DocumentStatus.Closed,
      signatureName: this.actor().name,
      signatureTime: dayjs().format('YYYY-MM-DD'),
    };
    // A function, so that nothing is posted until `send` asks for it. A refusal fails before the
    // `tap`, so the list reloads only when the server has taken the closure; it does so even if
    // the photos fail afterwards.
    const post = () =>
      new DocumentClosureApi(local.server)
        .post('UpdateDocument', record, { enterpriseId: local.server.enterpriseId })
        .pipe(tap(() => Velmor.events.emit('reload-sign-list')));
    // The id must equal the `group` given to the camera widget. With another one the upload would
    // find no files and still succeed.
    this.closing.send(post, local, document.id).subscribe(() => this.nav.close());
  }
}
