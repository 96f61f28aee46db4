/*
 * Builds one application's form, from a library's targets for a new one or from the stored record
 * otherwise, and carries it to two servers. The form has to come first: steps, projects, reference
 * files and log are asked for only once it exists, since the queries depend on its library, its
 * standing or its stored record. A pressed control brings a triple of codes, whose first number
 * decides whether the page sends at once, asks for confirmation or opens the opinion page. Its own
 * sending stores the application before it touches the flow, then goes back to the list of
 * matters.
 */
import { DatePipe } from '@angular/common';
import { Component, inject, ViewChildren, type OnInit, type QueryList } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { concatMap, defaultIfEmpty, forkJoin, lastValueFrom, map, of, tap, type Observable } from 'rxjs';
import { Api } from '@app/api/api';
import { throwIfRefused } from '@app/api/refusal';
import { NOT_CONFIGURED } from '@app/api/station/document-server';
import { DocumentServerIndex, DocumentServers } from '@app/api/station/document-servers';
import { isLogged, matterLog } from '@app/api/station/matter-log';
import { isOnServer } from '@app/api/stored-file';
import { LibraryType } from '@app/api/v2/checks/library.model';
import type { FileRecord } from '@app/api/v2/files/file.model';
import type { ApprovalItem } from '@app/api/v2/messages/approval.model';
import type { EngSourceEntry } from '@app/api/v2/organisation/engineering.model';
import { ProjectStatus, RegionType } from '@app/api/v2/organisation/region.model';
import { MatterAction, MatterStatus, type MachineItem, type MatterLogEntry } from '@app/api/v2/safety/hoisting.model';
import { Dialogs } from '@app/core/dialogs';
import { listOf } from '@app/core/local/transfer/download-table';
import { Navigator } from '@app/core/navigator';
import { toast } from '@app/core/toast';
import { AuthService } from '@app/core/user/auth-service';
import { Velmor } from '@app/core/velmor';
import { FileUploadV2Component } from '@app/media/documents/file-upload-v2.component';
import { openDocument } from '@app/media/documents/open-document';
import { UnsavedChanges } from '@app/widgets/form/unsaved-changes';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { PageHeader } from '@app/widgets/page-header.component';
import { openPicker } from '@app/widgets/picker/open-picker';
import { sender, type Step } from '@app/widgets/sender';
import { leavePage } from '../leave-page';
import { datamodel, type Application } from './application-bodies';
import { ApplicationField } from './application-field.component';
import { ApplicationForm, enclosureGroup } from './application-form';
import { ApprovalLog } from './approval-log.component';
import type { FormItem } from './form-items';
import type { Codes, Control } from './standing';

/**
 * The steps are asked for once and no second query follows, so this must stay at or above the
 * number of steps a process can have.
 */
const MOST_NODES = 100;
/** Where the list of matters lies in the stack. */
const CENTRE = 1;

/** An application for a hoisting-machinery matter: made, saved, handed in, passed on or revoked. Online only. */
@Component({
  selector: 'hoisting-machinery-approve',
  imports: [
    ApplicationField,
    ApprovalLog,
    DatePipe,
    FileUploadV2Component,
    IonButton,
    IonContent,
    IonFooter,
    LoadState,
    PageHeader,
  ],
  templateUrl: './hoisting-machinery-approve.component.html',
  styles: `
    .material + .material {
      margin-top: 8px;
    }
    .star {
      color: var(--red);
    }
    .reference {
      color: var(--primary);
    }
  `,
})
export default class HoistingMachineryApproveComponent implements OnInit {
  /** "add" for a new application, of the library `typeitem` and with the name `sxname`. */
  state?: string;
  /**
   * Must be set when `state` is "add"; a stored application finds its library in its own details
   * instead.
   */
  typeitem?: { id: string };
  /**
   * For a stored application `details` overwrites this with the stored name.
   */
  sxname = '';
  /** A stored application as the centre lists it, in the `ApprovalTab` `filter`. */
  detailitem?: ApprovalItem;
  filter?: number;
  engSource: EngSourceEntry[] = [];

  /** The chosen project. */
  regionId?: Application['project'];

  protected readonly pdf = ['pdf'];
  /**
   * A list's `group` ties its files to a material: `close` compares it with the stored `groupId`s,
   * and `sure` hands the groups that have files to the form's `missing`.
   */
  @ViewChildren(FileUploadV2Component) private readonly lists!: QueryList<FileUploadV2Component>;
  private readonly api = inject(Api);
  private readonly nav = inject(Navigator);
  private readonly dialogs = inject(Dialogs);
  /**
   * The page counts on a signed-in user, whose enterprise's `partyId` goes into the library,
   * project and application calls.
   */
  private readonly user = inject(AuthService).current()!;
  /**
   * Its `index` is negative when no such server is configured, which `press` checks before
   * anything is sent.
   */
  private readonly server = inject(DocumentServers).at(DocumentServerIndex.HoistingApprovals);
  private readonly sending = sender();
  private readonly changes = new UnsavedChanges();
  /** A second try is about the same application. */
  private readonly newIds = { id: Velmor.uuid(), approvalId: Velmor.uuid() };

  /**
   * A stored application without a library id yields undefined; the `tap` then starts none of the
   * other loaders.
   */
  readonly form = loader<ApplicationForm | undefined>(() =>
    (this.state === 'add' ? this.targetslist(this.typeitem!.id) : this.details()).pipe(
      tap((form) => form && this.loadRest(form)),
    ),
  );
  readonly regionInfo = loader(() => this.queryregions(), []);
  /** The steps of the approval. */
  readonly configname = loader(() => this.processconfig(), []);
  /** The reference files, by the ids of their materials' targets. */
  readonly files = loader(() => this.materialQuery());
  /**
   * Loaded for a stored application only, because its query needs the `bid` of `detailitem`.
   */
  readonly record = loader(() => this.logQuery(), []);

  ngOnInit(): void {
    this.form.load();
  }

  engineeringchoice(): void {
    // The picker gets copies, so whatever it may write on an entry stays out of `regionInfo`.
    const data = this.regionInfo.value.map((project) => ({ ...project }));
    const params = { title: '工程名称', data, isPop: true, muti: false, selectIds: this.regionId?.id };
    // An answer without a project keeps the one chosen before.
    openPicker(this.nav, 'SimpleSelectPage', params).subscribe(
      ([project]) => (this.regionId = project ?? this.regionId),
    );
  }

  choice(item: FormItem): void {
    if (!item.choice.length) return toast('暂无数据');
    const params = { title: '选择', data: item.choice, search: true, selectIds: item.value };
    openPicker(this.nav, 'SearchOptionSelectPage', params).subscribe(({ key }) => (item.value = String(key)));
  }

  openReference(file: FileRecord): void {
    openDocument(file, null, this.nav, this.dialogs);
  }

  /**
   * Both checks come before any branch because every branch ends in `bodies`, which takes the
   * project for granted.
   */
  press({ codes }: Control): void {
    if (this.server.index < 0) return toast(NOT_CONFIGURED);
    if (!this.regionId) return toast('请选择工程');
    const [status] = codes;
    // Keeping a draft goes straight to `send`, so an application with gaps can be put aside. A new
    // one that is handed in has the status Submitted, falls through to `sure` and has to be
    // complete.
    if (status === MatterStatus.Draft) this.send(codes, '提交成功');
    else if (status === MatterStatus.Revoked)
      this.dialogs.confirm('确定撤销此申请？').subscribe(() => this.send(codes, '撤销成功'));
    else this.sure(codes);
  }

  close(): void {
    // For a new application the set is empty, so a single file in any list is enough to make
    // `hasOrphans` true.
    const stored = new Set(this.form.value?.stored?.machineItemApproveDetails.map(({ groupId }) => groupId));
    // Nobody would find them again: their group gets its name with each opening until it is stored.
    const hasOrphans = this.lists.some(({ group, imgsContainer }) => !stored.has(group!) && imgsContainer.length > 0);
    leavePage(this.changes, of(hasOrphans));
  }

  /** Hands in with an opinion; its page does the sending. */
  private sure(codes: Codes): void {
    // The lists are asked themselves: they tell their counts only a moment after they show their files.
    if (this.lists.some((list) => list.loading || list.isListingFailed)) return toast('申办材料尚未加载，请稍后再试');
    // Only files for which `isOnServer` holds count, so a list that shows nothing but files not
    // yet uploaded leaves its material missing.
    const filled = this.lists.filter(({ imgsContainer }) => imgsContainer.some(isOnServer));
    const missing = this.form.value!.missing(filled.map(({ group }) => group!));
    if (missing) return toast(missing);
    // The opinion page receives the same bodies that `send` would post, so nothing is posted here;
    // its answer only brings the message and the way back.
    this.nav
      .modal(() => import('@app/supervise/centre/write-remark.component'), { title: '意见', ...this.bodies(codes) })
      .subscribe(() => {
        toast('提交成功');
        this.nav.popTo(CENTRE);
      });
  }

  private send(codes: Codes, done: string): void {
    const { dangerousdata, model, minmodel } = this.bodies(codes);
    // Only built here and handed to the step below. Keeping a draft has the action Start and takes
    // the first route with `minmodel`; revoking has another action and takes the second with
    // `model`.
    const flow =
      model.action === MatterAction.Start
        ? this.server.post('WaitIAudit/SaveItemApproval', minmodel)
        : this.server.post('WaitIAudit/postFlowApproval', model);
    // The order matters: a refused or failed application throws at the `await`, so the flow never
    // moves for an application that was not stored.
    const both = async (step: Step) => {
      const application = this.api.dangerous.postMachineItemApprove(this.user.enterprise.partyId, dangerousdata);
      await lastValueFrom(application.pipe(tap(throwIfRefused)));
      // The name carries the action, so flows of different actions are different steps. `isLogged`
      // goes along as the means to ask the server's log about this matter.
      await step<unknown>(
        `flow ${model.action}`,
        () => flow.pipe(tap(throwIfRefused)),
        () => isLogged(this.server, minmodel),
      );
    };
    this.sending.run(both, { done }).subscribe(() => this.nav.popTo(CENTRE));
  }

  private bodies(codes: Codes) {
    const { detailitem: listed, user } = this;
    const project = this.regionId!;
    // In a listed entry `bid` is the application's id and `id` that of the approval, so the two
    // must not be swapped.
    const ids = listed ? { id: listed.bid, approvalId: listed.id } : this.newIds;
    const station = this.server.enterpriseId;
    return datamodel({ ...ids, name: this.sxname, form: this.form.value!, project, station, listed, user }, codes);
  }

  private details(): Observable<ApplicationForm | undefined> {
    return this.api.dangerous.getMachineItemApprove(Velmor.enterpriseId, this.detailitem!.bid).pipe(
      concatMap((stored) => {
        // The record itself is not asked for its library: the first detail names it, and without
        // any detail there is no form.
        const libraryId = stored?.machineItemApproveDetails?.[0]?.libraryId;
        if (!libraryId) return of(undefined);
        // `bodies` reads the name and the project from these fields and not from the stored
        // record, so they are filled before the form exists.
        this.sxname = stored.name;
        this.regionId = { id: stored.regionId, name: stored.regionName };
        return this.targetslist(libraryId, stored);
      }),
    );
  }

  /** Makes the form from the library's targets. */
  private targetslist(libraryId: string, stored?: MachineItem): Observable<ApplicationForm | undefined> {
    return listOf(this.api.libraries.targets(this.user.enterprise.partyId, libraryId, LibraryType.MatterForm)).pipe(
      map((targets) => new ApplicationForm(libraryId, targets, stored, this.filter)),
    );
  }

  private loadRest(form: ApplicationForm): void {
    // The loader takes its value only after this, and the others ask it.
    this.form.value = form;
    // Watches the values of the form's fields only; uploaded files are looked at separately in
    // `close`.
    this.changes.watch(() => form.formdata.map(({ value }) => value));
    this.configname.load();
    if (form.standing.choosesProject) this.regionInfo.load();
    if (form.standing.showsReferences) this.files.load();
    if (form.stored) this.record.load();
  }

  private queryregions(): Observable<Application['project'][]> {
    // Types and states are bit flags, so one query covers both values of each.
    const types = RegionType.Project | RegionType.Stage;
    const states = ProjectStatus.NotStarted | ProjectStatus.UnderConstruction;
    // Projects without stages add nothing, as only `children` become entries. The chosen project
    // is then exchanged for its entry in the list, which brings the `sourceId` that `details` does
    // not set. If the list lacks it, the old choice stays; with no choice yet the first entry is
    // taken, and an empty list leaves none, so `press` will ask for one.
    return listOf(this.api.regions.query(this.user.enterprise.partyId, null, types, null, states)).pipe(
      map((projects) =>
        projects.flatMap((project) =>
          // Many projects call their stages alike.
          (project.children ?? []).map(({ id, name, sourceId }) => ({
            id,
            name: project.name + name,
            sourceId,
          })),
        ),
      ),
      tap(
        (projects) =>
          (this.regionId = projects.find(({ id }) => id === this.regionId?.id) ?? this.regionId ?? projects[0]),
      ),
    );
  }

  private processconfig() {
    return this.api.processNodeApi
      .getProcessNodeList(Velmor.enterpriseId, this.form.value!.libraryId, null, 0, MOST_NODES)
      .pipe(map((answer) => answer?.items ?? []));
  }

  private materialQuery(): Observable<Record<string, FileRecord[] | undefined>> {
    // Targets without a `professionId` have no group to ask for and get no key in the result, so a
    // reader must expect undefined there.
    const queries = this.form
      .value!.materialdata.filter(({ target }) => target.professionId)
      .map(({ target }) => [target.id, listOf(this.api.files.query(enclosureGroup(target.professionId)))] as const);
    // `forkJoin` of an empty object completes without a value, hence the default of an empty
    // record. Otherwise it waits for all queries, and one that fails makes the whole result fail.
    return forkJoin(Object.fromEntries(queries)).pipe(defaultIfEmpty({}));
  }

  private logQuery(): Observable<MatterLogEntry[]> {
    return matterLog(this.server, this.detailitem!.bid);
  }
}
