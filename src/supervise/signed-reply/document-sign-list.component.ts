/*
 * Lists the documents of one project that await their signed reply, as told by the station at the
 * project's `webIndex`. `ngOnInit` picks that server and then starts the loader, whose query reads
 * both the server and the project. A tap opens the sign-off page; once that page has posted a
 * closure it emits 'reload-sign-list', and the list is asked for again.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import type { DocumentServer } from '@app/api/station/document-server';
import { DocumentServers } from '@app/api/station/document-servers';
import {
  DocumentStatus,
  DocumentType,
  type EnforcementDocument,
  type SignProject,
} from '@app/api/v2/safety/enforcement.model';
import { Navigator } from '@app/core/navigator';
import { listen } from '@app/widgets/listen';
import { loader } from '@app/widgets/loading/loader';
import { StationLoadState } from '@app/widgets/loading/station-load-state.component';
import { PageHeader } from '@app/widgets/page-header.component';
import { DocumentClosureApi } from '../station/document-closure-api';
import { documentTitle } from '../station/document-names';

/** The documents of a project that have passed and wait for their signed reply. */
@Component({
  selector: 'document-sign-list',
  imports: [IonContent, IonIcon, PageHeader, StationLoadState],
  template: `
    <page-header [title]="signProject.name" />
    <ion-content>
      <div class="list">
        @for (document of documentList.value; track document.id) {
          <button class="row arrow" (click)="goSign(document)">
            <ion-icon name="qv-circle" [class]="document.status === passed ? 'pass' : 'fail'" />
            <span class="text">
              {{ titleOf(document) }}
              <small>{{ document.unitTypeName }}：{{ document.unitName }}</small>
            </span>
          </button>
        }
      </div>
      <station-load-state [server]="server" [of]="documentList" />
    </ion-content>
  `,
  styles: `
    ion-icon {
      color: var(--status);
      font-size: 14px;
    }
  `,
})
export default class DocumentSignListComponent implements OnInit {
  /**
   * Must be set before `ngOnInit`, which takes the server from its `webIndex`.
   */
  signProject!: SignProject;

  protected server!: DocumentServer;
  protected readonly titleOf = documentTitle;
  /**
   * Serves as the query's status and, in the template, as the value that decides the icon's class.
   * The template can't reach the imported enum itself.
   */
  protected readonly passed = DocumentStatus.AwaitsSignedReply;
  private readonly nav = inject(Navigator);
  private readonly servers = inject(DocumentServers);

  /**
   * The query sits in a function because `server` and `signProject` are still undefined when this
   * field is initialised. The two document types are joined bitwise, so one request asks for both
   * kinds.
   */
  readonly documentList = loader<EnforcementDocument[]>(
    () =>
      new DocumentClosureApi(this.server).documents({
        EngSourceId: this.signProject.sourceId,
        DocType: DocumentType.Rectification | DocumentType.StopWork,
        Status: this.passed,
      }),
    [],
  );

  constructor() {
    listen('reload-sign-list', () => this.documentList.reload());
  }

  ngOnInit(): void {
    // Has to come before the load, since the query is sent through this server.
    this.server = this.servers.at(this.signProject.webIndex);
    this.documentList.load();
  }

  goSign(document: EnforcementDocument): void {
    // The project goes along because the sign-off page finds the same server through its
    // `webIndex`.
    this.nav.push(() => import('./document-sign-off.component'), { document, signProject: this.signProject });
  }
}
