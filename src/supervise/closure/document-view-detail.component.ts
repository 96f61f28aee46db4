/*
 * Shows one problem with the photos of its finding, its last rectification and its last
 * verification, and sends the unit's report on it. `ngOnInit` opens the region's photo store and
 * loads `records`, which holds the log, its photos and the group for new photos. `rectifyStatus`
 * works on that loaded result: it uploads the photos, posts a log entry with the same group and
 * then clears the photos from the phone. The group id ties these steps together, so it has to be
 * the same in each of them.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { concatMap, forkJoin, lastValueFrom, map } from 'rxjs';
import {
  DocumentProblemStatus,
  LogType,
  type DocumentProblem,
  type DocumentProblemLog,
  type EnforcementDocument,
} from '@app/api/v2/safety/enforcement.model';
import { Dialogs } from '@app/core/dialogs';
import type { PackageRegion } from '@app/core/local/packages/package.model';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { ImagesCameraComponent } from '@app/media/camera/images-camera.component';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { PageHeader } from '@app/widgets/page-header.component';
import { sender, type Step } from '@app/widgets/sender';
import { PhotoTiles } from '../log/photo-tiles.component';
import { stepFiles } from '../log/step-files';
import { creator, currentActor } from '../station/actor';
import { DocumentClosureApi } from '../station/document-closure-api';
import { checkContent } from '../station/document-names';
import { uploadGroups } from '../station/document-server-file-table';
import { problemGroup } from '../station/file-groups';
import { hasArrived } from '../station/has-arrived';
import { awaitsRectification } from './closure-rules';
import { LocalDocumentFiles } from './local-document-files';
import type { LocalDocumentOff } from './local-document-off';

/**
 * These are the states of a problem; the document's states are a separate enumeration.
 */
const { ToVerify, Returned, Closed } = DocumentProblemStatus;

/** One problem of a document, with its last rectification and verification. Here the unit reports what it has done. */
@Component({
  selector: 'document-view-detail',
  imports: [ImagesCameraComponent, IonButton, IonContent, IonFooter, LoadState, PageHeader, PhotoTiles],
  templateUrl: './document-view-detail.component.html',
})
export default class DocumentViewDetailComponent implements OnInit {
  problem!: DocumentProblem;
  document!: EnforcementDocument;
  local!: LocalDocumentOff;
  /** With the id of three parts. */
  region!: PackageRegion;

  /** Where the region's photos wait for their upload. */
  local2!: LocalDocumentFiles;
  readonly checkContent = checkContent;

  private readonly nav = inject(Navigator);
  private readonly actor = currentActor();
  private readonly dialogs = inject(Dialogs);
  private readonly sending = sender();

  /**
   * The photos can be asked for only after the log has arrived, because the log names the groups
   * that they are in.
   */
  readonly records = loader(() =>
    new DocumentClosureApi(this.local.server)
      .log(this.document.id, this.problem.id)
      .pipe(concatMap((log) => this.withPhotos(log))),
  );

  ngOnInit(): void {
    // Has to exist before `records` loads, since `withPhotos` queries its files. It is made here
    // because it depends on inputs that the constructor does not have yet.
    this.local2 = new LocalDocumentFiles(this.local.api, this.local.enterpriseId, this.region.id);
    this.records.load();
  }

  get isOpen(): boolean {
    // Judged by the problem that was passed in, which this page does not load again.
    return awaitsRectification(this.problem);
  }

  rectifyStatus(status: number, nodeName: string): void {
    const { server } = this.local;
    const { files } = this.local2;
    // Needs the records to be loaded; before that, the `!` hides an undefined value and the
    // destructuring would throw. `steps` is the log as it was before this report.
    const { groupId, steps } = this.records.value!;
    const log = {
      ...{ documentId: this.document.id, contentId: this.problem.id, type: LogType.Problem, status, nodeName, groupId },
      ...creator(this.actor()),
    };
    const closure = new DocumentClosureApi(server);
    // Status and group mark a report, but not uniquely: after a return, the next report takes the
    // same group as the last one.
    const isThis = (one: DocumentProblemLog) => one.status === status && one.groupId === groupId;
    // Reads the log anew and passes the earlier steps along, so that an older report with the same
    // status and group is not mistaken for this one.
    const find = () =>
      closure.log(this.document.id, this.problem.id).pipe(map((log) => hasArrived(isThis, log, steps)));
    const send = async (step: Step) => {
      // The photos go first. If their upload fails, no entry is posted, so the log does not name a
      // group whose photos never arrived.
      await lastValueFrom(uploadGroups(files, server, [groupId]));
      // `find` lets a report whose answer was lost be recognised on the server, so that trying
      // again does not post it twice.
      await step(nodeName, () => closure.postLog(log), find);
      // It is reported, even if the phone cannot tidy up.
      await lastValueFrom(files.removeAll(({ group }) => group === groupId)).catch(Velmor.error());
    };
    // Nothing is sent without the user's consent, and the page stays open if sending fails, with
    // the photos still on the phone.
    this.dialogs
      .confirm(`确定提交“${nodeName}”？`)
      .pipe(concatMap(() => this.sending.run(send, { done: '提交成功' })))
      .subscribe(() => this.nav.close());
  }

  private withPhotos(log: DocumentProblemLog[]) {
    const { server } = this.local;
    // The first match in the log counts as the last rectification, and the next line does the same
    // for the verification.
    const log1 = log.find(({ status }) => status === ToVerify);
    const log2 = log.find(({ status }) => status === Returned || status === Closed);
    const ownGroup = problemGroup(this.document, server.index, this.problem);
    // The same at each visit, so that photos taken earlier are found again.
    const groupId = log1?.groupId || `${ownGroup}-zg`;
    // Without a verification the group is undefined and is passed on as such.
    const photos = (group?: string) => stepFiles(server, group).pipe(map(({ initImage }) => initImage));
    return forkJoin([photos(ownGroup), photos(groupId), photos(log2?.groupId), this.local2.files.query(groupId)]).pipe(
      map(([imgsContainer1, sent, imgsContainer3, onPhone]) => {
        // While the problem is open, a photo that is already on the server but still on the phone
        // would appear twice. With `a` and `b` sent and `b` on the phone, just `a` remains here;
        // once the problem is no longer open, both are shown.
        const imgsContainer2 = sent.filter(({ id }) => !this.isOpen || !onPhone.some((file) => file.id === id));
        // `groupId` and `steps` are returned with the photos because `rectifyStatus` needs exactly
        // the group and the log that were shown.
        return { steps: log, log1, log2, groupId, imgsContainer1, imgsContainer2, imgsContainer3 };
      }),
    );
  }
}
