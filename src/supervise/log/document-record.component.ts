/*
 * Shows the steps a document or one of its problems has gone through, as a timeline with photos
 * and PDFs. `type` decides which log is read, and each record is then completed with the files of
 * its group. The step that raised a problem is special: its files come from `groupId`, and the
 * problem's own picture is added to them. Records and files may come from different servers. The
 * inputs must be set before `ngOnInit`, which picks the server and starts the load.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { concatMap, defaultIfEmpty, forkJoin, map } from 'rxjs';
import type { DocumentServer } from '@app/api/station/document-server';
import { DocumentServers } from '@app/api/station/document-servers';
import type { FileRecord } from '@app/api/v2/files/file.model';
import {
  DocumentProblemStatus,
  LogType,
  type DocumentProblem,
  type DocumentProblemLog,
} from '@app/api/v2/safety/enforcement.model';
import { Navigator } from '@app/core/navigator';
import { TimelineEntry } from '@app/widgets/display/timeline-entry.component';
import { loader } from '@app/widgets/loading/loader';
import { StationLoadState } from '@app/widgets/loading/station-load-state.component';
import { PageHeader } from '@app/widgets/page-header.component';
import { DocumentClosureApi } from '../station/document-closure-api';
import { wayName } from '../station/document-names';
import { PhotoTiles } from './photo-tiles.component';
import { stepFiles, type StepFiles } from './step-files';

/** The history of a document, or of one of its problems. */
@Component({
  selector: 'document-record',
  imports: [IonContent, PageHeader, PhotoTiles, StationLoadState, TimelineEntry],
  template: `
    <page-header [title]="isOfProblem ? '问题日志' : '文书日志'" />
    <ion-content class="plain">
      <div>
        @for (record of recordList.value; track record) {
          <timeline-entry [time]="record.creationTime" [actor]="record.creatorUserName" [isAccented]="$first">
            <span end>{{ record.nodeName }}</span>
            <div class="status review">{{ record.creatorUserMobileNo }}</div>
            @if (record.correctiveWay) {
              <div>资料方式：{{ wayName(record.correctiveWay) }}</div>
            }
            @if (record.describeInfo) {
              <div>备注：{{ record.describeInfo }}</div>
            }
            @if (record.initImage.length) {
              <photo-tiles [files]="record.initImage" />
            }
            @if (isFinding(record) && navData.electronId && navData.url) {
              <photo-tiles [files]="[navData]" />
            }
            @for (file of record.pdfs; track file.id) {
              <button class="pdf" (click)="viewPdf(file)">{{ file.name }}</button>
            }
          </timeline-entry>
        }
      </div>
      <station-load-state [server]="server" [of]="recordList" />
    </ion-content>
  `,
  styles: `
    photo-tiles {
      margin-top: 8px;
    }
    .pdf {
      display: block;
      min-height: 44px;
      color: var(--primary);
      text-align: start;
    }
  `,
})
export default class DocumentRecordComponent implements OnInit {
  /** The document or the problem. */
  navData!: Pick<DocumentProblem, 'id'> & Partial<Pick<DocumentProblem, 'planDocumentId' | 'electronId' | 'url'>>;
  /** `LogType` */
  type!: string;
  /**
   * Picks the server of the records. The files come from it too unless `local` is given.
   */
  webIndex!: number;
  /** A store whose region names the server of the files. */
  local?: { regionId: string };
  /** Of the problem's own photos. */
  groupId?: string;

  protected server!: DocumentServer;
  protected readonly wayName = wayName;
  private readonly nav = inject(Navigator);
  private readonly servers = inject(DocumentServers);

  /**
   * The function reads the server and the inputs on each load, so creating the field before they
   * are set does no harm.
   */
  readonly recordList = loader<(DocumentProblemLog & StepFiles)[]>(() => {
    const { id, planDocumentId } = this.navData;
    const api = new DocumentClosureApi(this.server);
    // With `local` the files are looked up at the server of its region, while the log still comes
    // from `server`.
    const fileServer = this.local ? this.servers.ofTenant(this.local.regionId) : this.server;
    // Adds the files to a copy of the record, spread last so that they win over fields of the same
    // name. The finding uses the page's `groupId` in place of its own; for example, with `groupId`
    // G and record groups A and B, where A is the finding, the files are read from G and B.
    const withFiles = (record: DocumentProblemLog) =>
      stepFiles(fileServer, this.isFinding(record) ? this.groupId : record.groupId).pipe(
        map((files) => ({ ...record, ...files })),
      );
    // A problem's log needs the id of its document as well, so `planDocumentId` must be given in
    // that case. `forkJoin` keeps the order of the records, which matters because the template
    // accents the first one. For an empty log it completes without a value, and `defaultIfEmpty`
    // turns that into an empty list so that the load still gets a result.
    return (this.isOfProblem ? api.log(planDocumentId!, id) : api.log(id)).pipe(
      concatMap((records) => forkJoin(records.map(withFiles))),
      defaultIfEmpty([]),
    );
  }, []);

  /**
   * `server` must be set before `load`, because the loader builds its API from it at once.
   */
  ngOnInit(): void {
    this.server = this.servers.at(this.webIndex);
    this.recordList.load();
  }

  /**
   * Every type other than `LogType.Document` counts as a problem, even one that was not set.
   */
  get isOfProblem(): boolean {
    return this.type !== LogType.Document;
  }

  /** The step that raised the problem shows the problem's own pictures. */
  isFinding({ status }: DocumentProblemLog): boolean {
    // Both parts are needed: in the log of a document a step with the same status keeps its own
    // group and shows no capture.
    return this.isOfProblem && status === DocumentProblemStatus.ToRectify;
  }

  /**
   * The preview gets the record of the file and, separately, its address.
   */
  viewPdf(file: FileRecord): void {
    this.nav.push(() => import('@app/media/pdf/file-preview.page'), { item: file, pic: file.url });
  }
}
