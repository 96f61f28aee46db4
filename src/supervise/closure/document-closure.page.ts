/*
 * Shows a document with its problems and lets the unit hand in its answer: words, a way of
 * correcting, papers and a signature. The caller sets `document`, `local` and `region`; `ngOnInit`
 * derives the server and the file groups from them, and each entry then loads the problems, the
 * log and a submission still on the phone. `follow` fits the draft and the groups to what was
 * submitted before. `submit` checks the rules, asks the user and runs `handIn`, which saves the
 * submission on the phone before it announces it.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import dayjs from 'dayjs';
import { concatMap, forkJoin, lastValueFrom, map } from 'rxjs';
import { Api } from '@app/api/api';
import type { DocumentServer } from '@app/api/station/document-server';
import { DocumentServers } from '@app/api/station/document-servers';
import {
  CorrectiveWay,
  DocumentStatus,
  DocumentType,
  LogType,
  type DocumentProblem,
  type DocumentProblemLog,
  type EnforcementDocument,
} from '@app/api/v2/safety/enforcement.model';
import { Dialogs } from '@app/core/dialogs';
import type { PackageRegion } from '@app/core/local/packages/package.model';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { FileUploadComponent } from '@app/media/documents/file-upload.component';
import { displayAddress } from '@app/media/files/display-address';
import { SignatureComponent } from '@app/media/signature/signature.component';
import { settings } from '@app/settings';
import { CloseOnBack } from '@app/widgets/dialog/close-on-back.directive';
import { ChoiceMark } from '@app/widgets/form/choice-mark.component';
import { UnsavedChanges } from '@app/widgets/form/unsaved-changes';
import { listen } from '@app/widgets/listen';
import { loader } from '@app/widgets/loading/loader';
import { StationLoadState } from '@app/widgets/loading/station-load-state.component';
import { PageHeader } from '@app/widgets/page-header.component';
import { sender, type Step } from '@app/widgets/sender';
import { StateTabs } from '@app/widgets/tabs/state-tabs.component';
import { confirmationState, queryConfirmations } from '../delivery/confirmations';
import { DocumentProblemStatePipe } from '../log/document-problem-state.pipe';
import { capturesOfProject, picturedProblems } from '../log/problem-pictures';
import { ProblemRows } from '../log/problem-rows.component';
import { CLOSURE_TABS, counted } from '../log/problem-tabs';
import { keepSignature } from '../sign-off/keep-signature';
import { currentActor } from '../station/actor';
import { askToSubmit } from '../station/ask-to-submit';
import { DocumentClosureApi } from '../station/document-closure-api';
import { documentTitle, wayName } from '../station/document-names';
import { expireDate } from '../station/expire-date';
import { dailyGroup, signatureGroup } from '../station/file-groups';
import { printer } from '../station/printer';
import { awaitsRectification, refusalOf, returnsIn } from './closure-rules';
import { announce, submissionOf } from './hand-in';
import type { LocalDocumentOff } from './local-document-off';

/** Where the responsible unit answers a rectification notice or a stop-work order. */
@Component({
  selector: 'document-closure',
  imports: [
    ChoiceMark,
    CloseOnBack,
    DocumentProblemStatePipe,
    FileUploadComponent,
    FormsModule,
    IonButton,
    IonContent,
    IonFooter,
    PageHeader,
    ProblemRows,
    SignatureComponent,
    StateTabs,
    StationLoadState,
  ],
  templateUrl: './document-closure.page.html',
  styles: `
    .link {
      color: var(--primary);
    }
    .ways,
    .ways button {
      display: flex;
      align-items: center;
      gap: 0 6px;
    }
    .ways {
      flex-wrap: wrap;
      justify-content: space-between;
      margin-block: -6px;
    }
    .ways button {
      min-height: 44px;
    }
    img {
      height: 64px;
    }
  `,
})
export default class DocumentClosurePage implements OnInit {
  /**
   * Set from outside before `ngOnInit`, like `local` and `region`. Its status decides what may be
   * edited, and the page does not load it anew.
   */
  document!: EnforcementDocument;
  local!: LocalDocumentOff;
  /** With the id of three parts. */
  region!: PackageRegion;

  /** The document's tab is shown, not that of its problems. */
  do = true;
  /**
   * Starts from an empty list, so that the tabs can be drawn before the problems have arrived.
   */
  statuses = counted(CLOSURE_TABS, []);
  status = 0;
  /**
   * What the user edits. `follow` fills it at the first load, and `handIn` copies it into the
   * submission.
   */
  draft: Required<Pick<DocumentProblemLog, 'describeInfo' | 'correctiveWay'>> = {
    describeInfo: '',
    correctiveWay: CorrectiveWay.Online,
  };
  /**
   * Ties the reply papers to the submission. It begins as a group derived from the document and
   * gives way to the group of an earlier submission once the log is known.
   */
  groupId = '';
  rectifyImageGroupId?: string;
  /** How many papers of either kind the server has; missing until they are listed. */
  imgLength?: number;
  /**
   * Counts the applications to resume work, which matter for stop-work orders; `imgLength` counts
   * the reply reports.
   */
  imgLength2?: number;
  signatureShow = false;
  /** The site is the city's, whose units sign on the phone. */
  readonly isQORV = Velmor.enterpriseId === settings.city;

  protected server!: DocumentServer;
  protected lines: [label: string, text: string | undefined][] = [];
  /** An earlier submission waits for the package's upload. */
  protected isWaiting = false;
  protected readonly ways = Object.values(CorrectiveWay);
  protected readonly wayName = wayName;
  /**
   * The files are reached through a function because `local` is not set yet when the fields are
   * initialised.
   */
  protected readonly changes = new UnsavedChanges(() => this.local.files);

  /**
   * How many returns the last loaded log showed. It is saved along with a submission, and stays
   * undefined until a log has been loaded.
   */
  private knownReturns?: number;
  private readonly nav = inject(Navigator);
  private readonly actor = currentActor();
  private readonly api = inject(Api);
  private readonly dialogs = inject(Dialogs);
  private readonly servers = inject(DocumentServers);
  /**
   * Handing in and signing have a sender of their own, so neither shares the state of the other.
   */
  private readonly sending = sender();
  private readonly signing = sender();
  private readonly printPaper = printer();

  /**
   * The three sources are joined, so the page shows problems, log and waiting submission together,
   * and a failure of one fails the whole load.
   */
  readonly data = loader<DocumentProblem[]>(() => {
    const { server, document } = this;
    return forkJoin([
      picturedProblems(server, document, capturesOfProject(server, document), 'photo'),
      new DocumentClosureApi(server).log(document.id),
      this.local.documentProblemLogSourceUp.get(document.id),
    ]).pipe(
      map(([problems, log, waiting]) => {
        this.statuses = counted(CLOSURE_TABS, problems);
        // Runs before the problems are handed on, so that `hasAnswer` still speaks of the earlier
        // loads when `follow` asks for it.
        this.follow(log, waiting);
        return problems;
      }),
    );
  }, []);

  /** The address of the signature on the phone. */
  readonly signed = loader(() =>
    this.local.files.query(signatureGroup(this.document.id)).pipe(map(([file]) => displayAddress(file?.url))),
  );

  constructor() {
    // A signature that is announced by event is shown without the page being entered again.
    listen('signature', () => this.signed.reload());
  }

  ngOnInit(): void {
    const { document } = this;
    // The same at each visit: papers that were added before the user left are still there.
    const groupOf = (papers: string) => dailyGroup(document.engineeringId, document.planId, document.id, papers);
    // Has to be set before the first load, since the loader reads `server` when it runs.
    this.server = this.local.server;
    this.draft.describeInfo = document.describeInfo ?? '';
    this.groupId = groupOf('reply');
    // Other types leave this group undefined, and that is how later steps know that no application
    // to resume is wanted.
    if (document.type === DocumentType.StopWork) this.rectifyImageGroupId = groupOf('resumption');
    // The labelled rows about the document. A missing time limit is shown as `0天`, a missing unit
    // type falls back to a general label, and a missing issue time leaves its row without a
    // formatted date.
    this.lines = [
      ['文书编号', documentTitle(document)],
      ['工程名称', document.engineeringName],
      [document.unitTypeName || '责任单位', document.unitName],
      ['执法人员', document.enforcementUsers],
      ['签发日期', document.issueTime && dayjs(document.issueTime).format('YYYY-MM-DD')],
      ['整改期限', `${document.timeLimit ?? 0}天`],
      ['到期日期', expireDate(document.issueTime, document.timeLimit)],
    ];
  }

  /**
   * Also runs on the way back from a problem, so what was reported there is reflected in the list
   * and its counts.
   */
  ionViewWillEnter(): void {
    this.data.reload();
    this.signed.reload();
  }

  /**
   * Applies the rule for problems to the document's own status, so it relies on both enumerations
   * giving these two states the same numbers.
   */
  get isToRectify(): boolean {
    return awaitsRectification(this.document);
  }

  /**
   * A document that waits for signing or for verification is shown without being editable.
   */
  get isEditable(): boolean {
    return this.isToRectify || this.document.status === DocumentStatus.ToSupply;
  }

  /**
   * While the document is to be rectified, the footer belongs to the document's tab. Once it was
   * returned or needs more papers, the footer is there on both tabs: a returned document with `do`
   * false gives true, one to rectify gives false.
   */
  get hasFooter(): boolean {
    return this.isEditable && (this.do || this.document.status !== DocumentStatus.ToRectify);
  }

  /**
   * Hands on the same `document` and `local` objects, so the problem's page works with the same
   * server and the same package.
   */
  goProblem(problem: DocumentProblem): void {
    const { local, document, region } = this;
    this.nav.push(() => import('./document-view-detail.component'), { problem, local, document, region });
  }

  /**
   * Passes the group as it stands now, which after loading may be that of an earlier submission
   * and not the one from `ngOnInit`.
   */
  viewLog(): void {
    const params = {
      navData: this.document,
      groupId: this.groupId,
      type: LogType.Document,
      webIndex: this.server.index,
    };
    this.nav.modal(() => import('../log/document-record.component'), params);
  }

  print(): void {
    // The paper comes from the issuer's server, which is looked up by the document's enterprise
    // and not taken from `server`.
    this.printPaper(this.servers.ofIssuer(this.document.enterpriseId), 'document', this.document.id);
  }

  /** The reply form, to be signed and stamped. */
  print2(): void {
    this.printPaper(this.servers.ofIssuer(this.document.enterpriseId), 'Reply', this.document.id);
  }

  signature(): void {
    // The confirmations are queried at each attempt, so one that was uploaded a moment ago counts.
    // The signature pad opens in the state `holds` alone; in other states the user is offered the
    // page where the confirmation is uploaded.
    this.signing
      .run(() => queryConfirmations(this.api, this.document.unitType, this.local.sourceId), { failed: '加载失败' })
      .subscribe((confirmations) => {
        const isHaveLawFile = confirmationState(confirmations) === 'holds';
        if (isHaveLawFile) this.signatureShow = true;
        else
          this.dialogs
            .confirm(
              '本单位暂未上传执法文书电子送达确认书不能签名提交。是否前往[项目资料]-[执法文书电子送达确认书（负责人）]处上传相关资料？',
              { ok: '前往', cancel: '否' },
            )
            .subscribe(() => this.nav.push(() => import('@app/dangerous/information/eng-equipment-record.page')));
      });
  }

  signatured(image: string | null): void {
    // No image means that nothing was drawn or kept, so the signature already on the phone stays.
    if (!image) return;
    this.signing
      .run(() => keepSignature(this.local.files, signatureGroup(this.document.id), image), { failed: '签名保存失败' })
      .subscribe(() => this.signed.reload());
  }

  submit(): void {
    const { document, local } = this;
    const { correctiveWay } = this.draft;
    // Ways other than the online one pass without a refusal. With the online way, a document to
    // rectify whose paper counts are still undefined is told to wait, while a count of 0 asks for
    // the paper itself.
    const refusal = refusalOf({
      document,
      correctiveWay,
      regionId: local.ownId,
      problems: this.data.value,
      reports: this.imgLength,
      applications: this.imgLength2,
    });
    if (refusal) return this.dialogs.toast(refusal);
    // Missing supplies do not stop the user; they are put in front of the question as a warning.
    // The page closes after the saving has succeeded, so a failure leaves the draft on the screen.
    askToSubmit(this.dialogs, this.lacksSupplies ? '尚未上传资料，' : '')
      .pipe(concatMap(() => this.sending.run((step) => this.handIn(step), { done: '已保存，请在离线包列表上传' })))
      .subscribe(() => this.nav.close());
  }

  /** Nothing can be added to what was handed in until the station returns it. */
  private get lacksSupplies(): boolean {
    // The second count matters just where a second group exists. A count that is unknown is
    // treated like 0: a stop-work order with 2 reports and 0 applications lacks supplies, another
    // type with 2 reports does not.
    const lists = [this.imgLength, ...(this.rectifyImageGroupId ? [this.imgLength2] : [])];
    return this.document.status === DocumentStatus.ToSupply && lists.some((count) => !count);
  }

  private async handIn(step: Step): Promise<void> {
    const { document, local, draft, groupId, rectifyImageGroupId } = this;
    const user = this.actor();
    // The group ids travel inside the submission, since they are what links the uploaded papers to
    // it.
    const submission = submissionOf(document, { ...draft, groupId, rectifyImageGroupId }, user);
    const { knownReturns } = this;
    // Awaited before anything else changes: if the phone cannot save, the error leaves here,
    // `isWaiting` keeps its value and nothing is announced.
    await this.changes.keptBy(() => lastValueFrom(local.saveSubmission({ ...submission, knownReturns })));
    this.isWaiting = true;
    this.changes.isRestored = false;
    this.watchWords();
    // Comes last, so that a failed announcement still leaves the submission saved and marked as
    // waiting.
    await announce(local, document, submission, user, step);
  }

  /**
   * Called after the words were set from a waiting submission and after they were saved, since
   * from then on a difference counts as a change by the user.
   */
  private watchWords(): void {
    this.changes.watch(() => this.draft.describeInfo);
  }

  /** A new submission goes on from the last one, also from one that has not left the phone. */
  private follow(log: DocumentProblemLog[], waiting?: DocumentProblemLog): void {
    // A submission on the phone is newer than what the server knows and goes first; otherwise the
    // first log entry that waits for verification is taken.
    const submitted = waiting ?? log.find(({ status }) => status === DocumentStatus.ToVerify);
    // Later, when he comes back from a problem, the user's own words and choice stand.
    if (!this.data.hasAnswer) {
      // Without a waiting submission the way comes from the first log entry, whatever its status.
      // An empty log or an entry without a way gives the online one.
      this.draft.correctiveWay = (waiting ?? log[0])?.correctiveWay || CorrectiveWay.Online;
      // Words are taken over from the phone alone; otherwise those that `ngOnInit` read from the
      // document stay.
      if (waiting) this.draft.describeInfo = waiting.describeInfo ?? '';
      this.watchWords();
      // Papers, signature and the photos of problems are the document's, and stay between visits.
      this.changes.keep(this, 'draft', { of: this.document.id, isNew: false, group: () => '' });
    }
    // Done at every load, unlike the draft above. An earlier submission without a group leaves the
    // present one in place, so the group never becomes empty here.
    this.groupId = submitted?.groupId || this.groupId;
    // The `&&=` keeps the group undefined for documents that are no stop-work order, even if a log
    // entry carries one.
    this.rectifyImageGroupId &&= submitted?.rectifyImageGroupId || this.rectifyImageGroupId;
    this.isWaiting = !!waiting;
    this.knownReturns = returnsIn(log);
    // Stands outside the condition for the first load, so the reminder appears again whenever the
    // data is reloaded.
    if (this.document.status === DocumentStatus.ToSignFor)
      this.dialogs.alert('请责任单位的负责人在事项审批模块签收后方可进行整改提交资料。', '提示', '好的');
  }
}
