import {
  catchError,
  concatMap,
  defer,
  firstValueFrom,
  forkJoin,
  lastValueFrom,
  map,
  of,
  throwError,
  type Observable,
} from 'rxjs';
import type { Api } from '@app/api/api';
import { isUnanswered } from '@app/api/refusal';
import type { DocumentServer } from '@app/api/station/document-server';
import type { FileRecord } from '@app/api/v2/files/file.model';
import { ask } from '../../ask';
import { dropForms, forgetForms, isAnyFormKept, keptForms, withLosses, type KeptForm } from '../kept-forms';
import { isSent, LocalFiles } from '../local-files';
import { LocalTable } from '../local-table';
import { HouseDrawingTable } from '../models/drawings/house-drawing-table';
import { LocalRegionDrawings } from '../models/drawings/local-region-drawings';
import { RegionLayoutTable } from '../models/regions/region-layout-table';
import { RegionTable } from '../models/regions/region-table';
import { SectionTable } from '../models/regions/section-table';
import { noteRecordedTable } from '../recorded-tables';
import { idText, type RecordId } from '../storage/record-id';
import { Tables } from '../storage/tables';
import { TaskQueue, type Task, type TaskProgress } from '../task-queue';
import { DownloadTable, type Source } from '../transfer/download-table';
import { askToDelete, type Overtaken } from '../transfer/overtaken';
import { Receipts } from '../transfer/receipts';
import { RecordedRows, type Recording } from '../transfer/recorded-rows';
import { forgetAgreements } from '../transfer/shared-rows';
import { UploadQuestion } from '../transfer/upload-question';
import { forgetRefusals, isRefusal, refusedRecords, UploadOutcome, type Refusal } from '../transfer/upload-outcome';
import { confirmedRows } from '../transfer/upload-rows';

const REGION_TYPES = 31309821;
/** How often an upload sends the files that wait, before the records go. */
const ROUNDS = 3;
const CUT_OFF = '应用中断时有记录的修改尚未保存，打开该记录并保存后才会上传这些修改。是否放弃这些修改，按原记录上传？';
const ALREADY_SENT = { msg: '记录可能已上传，不能删除，请再次上传以完成' };
const MAY_REMAIN = '上次上传未完成，服务器上可能已有相关记录。删除后，服务器上的记录仍会保留。是否仍从本机删除？';

/** What is recorded in a package, apart from its files. A key is what the group of a record's photos contains. */
export interface Holdings {
  /** Whether an upload would send a row; whether there is one that it would leave. */
  hasReady: boolean;
  hasAside: boolean;
  /** The keys of the former and of the latter. */
  ready: string[];
  aside: string[];
}

/** Whether a file of these keys has yet to be sent. */
export type AwaitsFile = (keys: string[]) => boolean;

/**
 * What one business keeps on the phone for one region package: the tables that a download fills, and what is recorded
 * until an upload. Pages make one when they need it; the tables outlive it.
 */
export abstract class LocalBizModule {
  readonly regions: RegionTable;
  readonly drawings: LocalRegionDrawings;
  readonly sections: SectionTable;
  readonly houseModel: RegionLayoutTable;
  readonly houseDrawing: HouseDrawingTable;
  /** Photos, videos, signatures and documents that were recorded and wait for their upload. */
  readonly files: LocalFiles;
  /** Keeps the files for which it answers false when the recorded data is cleared. */
  filesClearFilter?: (file: FileRecord) => unknown;
  /** How the upload goes that runs or ran last. A module that sends another's records shares it. */
  outcome = new UploadOutcome();
  protected readonly sendsFilesLast: boolean = false;
  /** An upload may be the last one: it asks also for new records that the end of the app has cut off. */
  protected readonly endsWithUpload: boolean = false;

  private readonly records: RecordedRows<any>[] = [];
  private readonly fileTables: LocalFiles[] = [];
  /** The keys of all tables that hold what users record. */
  private readonly guardedKeys: string[] = [];

  constructor(
    readonly api: Api,
    readonly enterpriseId: string,
    readonly regionId: string,
    readonly model: string,
    regionType = REGION_TYPES,
  ) {
    this.regions = new RegionTable(api, enterpriseId, regionId, regionType);
    this.drawings = new LocalRegionDrawings(api, enterpriseId, regionId);
    this.sections = new SectionTable(api, enterpriseId, regionId);
    this.houseModel = new RegionLayoutTable(api, enterpriseId, regionId);
    this.houseDrawing = new HouseDrawingTable(api, enterpriseId, regionId);
    this.files = this.recordedFiles(this.filesKey());
    this.init();
  }

  /** Called before a subclass sets its own fields. */
  init(): void {}

  /** The tasks that fetch the package. */
  getDownloadTasks(): Task[] {
    return [this.sections, this.regions, this.drawings, this.houseModel, this.houseDrawing].map((table) =>
      table.download(),
    );
  }

  /** The tasks that send what was recorded: the files first, since the records refer to them. */
  getUploadTasks(): Task[] {
    return [
      this.fileUploads(),
      ...this.records.flatMap((rows) => rows.uploads(this.outcome, (keys) => this.whyFileRefused(keys))),
    ];
  }

  /** Begins at once. Whoever is told of its success removes what was sent: `clearBatchs('sent')`. */
  upload(
    progress: (progress: TaskProgress) => void,
    done: (module: this) => void,
    fail: (error?: unknown) => void,
  ): void {
    const queue = new TaskQueue();
    this.outcome.begin();
    queue.append([{ observe: defer(() => this.askForCutOff()) }]);
    queue.append([{ observe: defer(() => this.beforeUpload()) }, { observe: defer(() => this.takeBackFiles()) }]);
    queue.append(this.getUploadTasks().map((task) => (task.isDownload ? { ...task, onErrorResumeNext: true } : task)));
    const complete = () => {
      forgetAgreements();
      this.outcome.isOutdated = queue.passedOver.some(({ isDownload }) => isDownload);
      this.settleOutcome().then(() => done(this), fail);
    };
    queue.create().subscribe({ next: progress, error: fail, complete });
  }

  /**
   * Comes before anything is sent, and again behind the files, right before the records: what others have done meanwhile to
   * what waits here. Fails with an `UploadQuestion` where the user has to decide.
   */
  protected async beforeUpload(): Promise<void> {}

  /** The app has ended while a waiting record, or a new part of it, was open: sent now, it would take the words along. */
  async askForCutOff(): Promise<void> {
    const isLeft = ({ table, photos, ownsPhotos }: KeptForm) => (photos || ownsPhotos) && this.fileKeys.includes(table);
    const forms = keptForms().filter(isLeft);
    if (!forms.length) return;
    const { ready } = await firstValueFrom(this.holdings());
    const rows = await firstValueFrom(forkJoin([of({ ready: [] }), ...this.records.map((records) => records.rows())]));
    const ids = [...ready, ...rows.flatMap((table) => table.ready.map(({ id }) => idText(id)))];
    const isOpenedFor = ({ of: subject, ownsPhotos }: KeptForm) =>
      !ownsPhotos && subject?.split(',').some((id) => ids.includes(id));
    const isSent = (form: KeptForm) => this.endsWithUpload || this.isFormOf(form, ready) || isOpenedFor(form);
    const lost = await withLosses(forms.filter(isSent));
    if (lost.length) throw new UploadQuestion(CUT_OFF, { yes: () => dropForms(lost) }, '放弃');
  }

  /** The records of a table that the upload is about to send. */
  protected async lacking<Row extends { id: RecordId }>(table: LocalTable<Row>): Promise<Row[]> {
    const isConfirmed = await firstValueFrom(confirmedRows(table));
    return firstValueFrom(table.findAll((row) => !isConfirmed(row) && !this.outcome.isLeftOut(row.id)));
  }

  /**
   * Before an upload: leaves out what would bring back something that is closed or gone, or be refused, and asks whether
   * to delete it. `whyOver` says so of a record.
   */
  protected async leaveOut(whyOver: (row: any) => string | undefined | Promise<string | undefined>): Promise<void> {
    const over: (Overtaken & { table: LocalTable<any>; keys: string[] })[] = [];
    for (const records of this.records)
      for (const row of await this.lacking(records.table)) {
        const why = await whyOver(row);
        if (why) over.push({ id: row.id, why, table: records.table, keys: records.keysOf(row) });
      }
    for (const { id, why } of over) this.outcome.leaveOut(id, why);
    askToDelete(over, async (some) => {
      for (const { table, id } of some) await firstValueFrom(table.delete(id));
      await firstValueFrom(forgetRefusals(some.map(({ id }) => idText(id))));
      const { ready, aside } = await firstValueFrom(this.recordedKeys());
      const [keys, left] = [some.flatMap((one) => one.keys), [...ready, ...aside]];
      await this.retractFiles((file) => this.belongsTo(file, keys) && !this.belongsTo(file, left));
    });
  }

  /** Removes the package; begins at once. A business adds what it has downloaded for itself alone. */
  clear(): Promise<void> {
    return this.clearBatchs();
  }

  /**
   * Removes what was recorded; begins at once. After an upload `sent` spares what has not reached the server, such as
   * a record that was saved meanwhile, and a record of which a file has not. Without it everything goes but the stash.
   */
  async clearBatchs(only?: 'sent'): Promise<void> {
    const sent = only && (await firstValueFrom(this.holdings())).ready;
    if (only) {
      const waiting = await firstValueFrom(this.waitingFiles());
      await this.removeSent((keys) => waiting.some(({ file }) => this.belongsTo(file, keys)));
    } else await this.discardRecords();
    // The photos of a record stay as long as the record does.
    const { ready, aside } = await firstValueFrom(this.holdings());
    const left = [...ready, ...aside, ...(await this.keysOfOthers())];
    await this.removeFiles(
      (file) => (!only || isSent(file)) && !this.belongsTo(file, left) && this.filesClearFilter?.(file) !== false,
      sent?.filter((key) => !left.includes(key)),
    );
    // A form that was cut off goes with its record. A new one has none, and what was downloaded stays.
    await forgetForms(
      (form) =>
        this.fileKeys.includes(form.table) &&
        !this.isFormOf(form, left) &&
        (!sent || (!form.ownsPhotos && this.isFormOf(form, sent))),
    );
  }

  private isFormOf({ group: groups }: KeptForm, keys: string[]): boolean {
    const isBeginning = (group: string) =>
      group.endsWith('*') && keys.some((key) => key.startsWith(group.slice(0, -1)));
    return [groups].flat().some((group) => this.belongsTo({ group } as FileRecord, keys) || isBeginning(group));
  }

  /** What an upload answers where it has nothing to send. It is offered also for what is only put aside. */
  readonly nothingWaits: string = '未找到要上传的数据';

  /** What the user is told of records that an upload has left behind, since they were not ready. */
  async whyHeld(): Promise<string | undefined> {
    return undefined;
  }

  /** Whether an upload would send anything. */
  hasOffline(): Observable<boolean> {
    return this.holdings().pipe(
      concatMap((held) => (held.hasReady ? of(true) : this.waitingFiles().pipe(map((files) => files.length > 0)))),
      concatMap((isWaiting) => (isWaiting ? of(true) : this.hasToTakeBack())),
    );
  }

  /** Whether there is anything that the server lacks: a record, or a form that the app's end has cut off. */
  hasOfflineAndStash(): Observable<boolean> {
    return this.hasRecords().pipe(
      concatMap((isAny) => (isAny ? of(true) : isAnyFormKept(this.fileKeys, this.files.batchType))),
    );
  }

  /** Whether there are records that the server lacks: waiting, put aside, not ready, or damaged. */
  hasRecords(): Observable<boolean> {
    return forkJoin([this.hasOffline(), this.holdings()]).pipe(
      concatMap(([isWaiting, { hasAside }]) => (isWaiting || hasAside ? of(true) : this.isDamaged())),
    );
  }

  /** Whether the server has any state of a record, or may have one, since an upload broke off. */
  hasArrived(id: RecordId): Observable<boolean> {
    return this.arrived().pipe(map((ids) => ids.has(idText(id))));
  }

  /**
   * Fails where the server has one of these records or points, or any at all: deleted here it would stay there. Where the
   * next upload may not end it either, since an answer is missing or a part was refused, the user decides.
   */
  async checkDeletion(ids?: RecordId[]): Promise<void> {
    const named = ids && new Set(ids.map(idText));
    const arrived = [...(await firstValueFrom(this.arrived()))].filter(([id]) => !named || named.has(id));
    if (!arrived.length) return;
    const isStuck =
      arrived.some(([, isOpen]) => isOpen) || (await this.refusals()).some(({ id }) => !named || named.has(id));
    if (!isStuck || !(await ask(MAY_REMAIN, '仍要删除'))) throw ALREADY_SENT;
  }

  /**
   * The records and points of which the server has or may have any state, each with whether its answer is missing. What it
   * has refused has no receipt; that it tells nothing about a record, or refuses its photo, says nothing of an earlier state.
   */
  arrived(): Observable<Map<string, boolean>> {
    const receipts = this.recordTables().map((table) => new Receipts(table).ofRows());
    return forkJoin([of([]), ...receipts]).pipe(
      map((receipts) => {
        const arrived = receipts.flat();
        const idsOf = (isOpen: boolean) =>
          arrived
            .filter((receipt) => !!receipt.isOpen === isOpen)
            .flatMap(({ id, parts = [], sent = parts }) =>
              [id, ...sent].map((one): [string, boolean] => [one, isOpen]),
            );
        // A check may have the id of its batch.
        return new Map([...idsOf(false), ...idsOf(true)]);
      }),
    );
  }

  /** Why the server has refused a record that waits here. */
  async whyRefused(): Promise<string | undefined> {
    return (await this.refusals())[0]?.text;
  }

  private async refusals(): Promise<Refusal[]> {
    const refused = await firstValueFrom(refusedRecords().findAll());
    const ids = new Set<string>();
    for (const table of refused.length ? this.recordTables() : [])
      for (const { id } of await firstValueFrom(table.findAll())) ids.add(idText(id));
    return refused.filter(({ id }) => ids.has(id));
  }

  /** Lists of what the package brings would show the reason again with the next package. */
  private async discardRecords(): Promise<void> {
    const refused = await this.refusals();
    await this.removeRecords();
    if (!refused.length) return;
    const left = await this.refusals();
    const gone = refused.map(({ id }) => id).filter((id) => left.every((refusal) => refusal.id !== id));
    await firstValueFrom(forgetRefusals(gone));
  }

  protected recordTables(): LocalTable<any>[] {
    return this.records.map(({ table }) => table);
  }

  /** Whether another business has records in this package: deleted here, it stays listed. */
  async isNeededByOthers(): Promise<boolean> {
    return (await this.keysOfOthers()).length > 0;
  }

  /** The tables of what users record. Modules that share one never upload at once, or its rows would go up twice. */
  get recordKeys(): string[] {
    return this.guardedKeys;
  }

  /** Whether a table of records was found unreadable and set aside: an upload then lacks what it held. */
  async isDamaged(): Promise<boolean> {
    return (await Tables.app.damaged(this.recordKeys)).length > 0;
  }

  /** A table that the package brings; the module adds its download to the tasks. */
  protected table<Row>(source: Source<Row>): DownloadTable<Row> {
    return new DownloadTable(this.api, this.enterpriseId, this.regionId, source);
  }

  /**
   * A table of what is recorded here. It is sent by each upload, in the order in which the tables are declared, and
   * cleared afterwards.
   */
  protected recorded<Row extends { id: RecordId }>(
    name: string,
    send: (rows: Row[]) => Observable<unknown>,
    how: Recording<Row> = {},
  ): LocalTable<Row> {
    const rows = new RecordedRows(new LocalTable<Row>(name), send, how);
    this.records.push(rows);
    return this.guarded(rows.table);
  }

  /** The same for an appending table that shares its request: the business adds the task of `appendJointly`. */
  protected recordedJointly<Row extends { id: RecordId }>(
    table: LocalTable<Row>,
    groups?: Recording<Row>['groups'],
  ): void {
    this.records.push(new RecordedRows(this.guarded(table), undefined, { appends: 'as a list', groups }));
  }

  /** A further table of files that are sent and cleared like `files`. */
  protected recordedFiles(name: string): LocalFiles {
    const table = new LocalFiles(this.api, this.enterpriseId, name);
    this.fileTables.push(table);
    return this.guarded(table);
  }

  /** A table of records that the business sends and clears itself: nobody wipes it unasked. */
  protected guarded<Table extends LocalTable<any>>(table: Table): Table {
    this.guardedKeys.push(table.table);
    noteRecordedTable(table);
    return table;
  }

  /** The key of the table `files`. Called before a subclass sets its own fields. */
  protected filesKey(): string {
    return `${this.model}_${this.regionId}_up`;
  }

  /** Where the files go; the app's file server when left out. */
  protected filesServer(): DocumentServer | undefined {
    return undefined;
  }

  /**
   * What was sent and then deleted on the phone. A server that refuses has it no longer. One that stumbles over it is asked
   * again by the next upload, and holds up no record.
   */
  async takeBackFiles(): Promise<void> {
    for (const table of this.fileTables)
      for (const { id, tries = 0 } of await table.toTakeBack()) {
        const deletion = this.filesServer()?.deleteFile(id) ?? this.api.files._delete(id);
        const isGone = deletion.pipe(
          map(() => true),
          catchError((failure) => {
            if (isRefusal(failure)) return of(true);
            return failure.status >= 500 && !isUnanswered(failure) ? of(false) : throwError(() => failure);
          }),
        );
        const isDone = await lastValueFrom(isGone, { defaultValue: true });
        if (isDone) await firstValueFrom(table.retracted.delete(id));
        else await firstValueFrom(table.retracted.patch(null, { id, tries: tries + 1 }));
      }
  }

  private async hasToTakeBack(): Promise<boolean> {
    for (const table of this.fileTables) if ((await table.toTakeBack(true)).length) return true;
    return false;
  }

  private fileUploads(rounds = ROUNDS): Task<WaitingFile[]> {
    return { observe: this.waitingFiles(), callback: (files, queue) => this.queueFiles(queue, files, rounds) };
  }

  /**
   * Gives the files their place in an upload: before the records, or after whatever waits in the queue. They may take
   * minutes, in which colleagues upload, too: what these have done is asked once more before the records go, and then the
   * files follow that have come or moved meanwhile. After some rounds these wait for the next upload, or whoever goes on
   * recording would keep all records here.
   */
  private queueFiles(queue: TaskQueue, waiting: WaitingFile[], rounds: number): void {
    const isRefused = ({ id, group }: FileRecord) =>
      this.outcome.ofFile((refused) => refused.id === id && refused.group === group);
    const files = waiting.filter(({ file }) => !isRefused(file));
    if (!files.length) return;
    const uploads = files.map(({ table, file }): Task => {
      const upload = defer(() => table.uploadFile(file, this.filesServer()?.uploadAddress()));
      return { observe: this.outcome.deliverFile(file, upload) };
    });
    const tables = [...new Set(files.map(({ table }) => table))];
    const idsOf = (table: LocalFiles) => files.flatMap((one) => (one.table === table ? one.file.id : []));
    const announced = tables.map((table): Task => ({ observe: table.announce(idsOf(table)) }));
    const tasks = [...announced, ...uploads];
    const followers = rounds > 1 ? [this.fileUploads(rounds - 1)] : [];
    if (this.sendsFilesLast) queue.append(tasks);
    else queue.insertInOrder([...tasks, { observe: defer(() => this.beforeUpload()) }, ...followers]);
  }

  /** Why the server has refused a file of the record with these keys. */
  protected whyFileRefused(keys: string[]): string | undefined {
    return this.outcome.ofFile((file) => this.belongsTo(file, keys));
  }

  /** Some businesses send the files last: their records have arrived, and are marked all the same. */
  protected async settleOutcome(): Promise<void> {
    for (const records of this.records) {
      const { ready } = await firstValueFrom(records.rows());
      for (const row of ready) this.outcome.hold(row.id, this.whyFileRefused(records.keysOf(row)));
    }
    await this.outcome.settle();
  }

  /** Whether a file is one of the records with these keys. */
  protected belongsTo({ group }: FileRecord, keys: string[]): boolean {
    return keys.some((key) => group?.includes(key));
  }

  protected holdings(): Observable<Holdings> {
    return this.recordedKeys();
  }

  private recordedKeys(): Observable<Holdings> {
    const isLeftOut = ({ id }: { id: RecordId }) => this.outcome.isLeftOut(id);
    const ofTable = (records: RecordedRows<any>) =>
      records.rows().pipe(
        map(({ ready, held }) => [ready.filter((row) => !isLeftOut(row)), [...held, ...ready.filter(isLeftOut)]]),
        map(([ready, held]) => ({
          hasReady: ready.length > 0,
          hasAside: held.length > 0,
          ready: ready.flatMap((row) => records.keysOf(row)),
          aside: held.flatMap((row) => records.keysOf(row)),
        })),
      );
    return this.records.length ? forkJoin(this.records.map(ofTable)).pipe(map(together)) : of(together([]));
  }

  /** Removes the rows that the server has with all their files. */
  protected async removeSent(awaitsFile: AwaitsFile): Promise<void> {
    for (const records of this.records)
      await firstValueFrom(records.removeSent((row) => awaitsFile(records.keysOf(row))));
  }

  protected async removeRecords(): Promise<void> {
    await Promise.all(this.records.map((records) => firstValueFrom(records.removeAll())));
    for (const path of await Tables.app.damaged(this.guardedKeys)) await Tables.app.files.remove(path);
  }

  private get fileKeys(): string[] {
    return this.fileTables.map(({ table }) => table);
  }

  /** After an upload with the keys of the records that have gone. */
  protected async removeFiles(test: (file: FileRecord) => unknown, _gone?: string[]): Promise<void> {
    for (const table of this.fileTables) await firstValueFrom(table.removeAll(test));
  }

  /** The same for files that go with what the user deletes, as do changes of it that the end of the app has cut off. */
  async retractFiles(test: (file: FileRecord) => unknown): Promise<void> {
    for (const table of this.fileTables) await firstValueFrom(table.retract(test));
    const isGone = (group: string) => test({ group } as FileRecord);
    await forgetForms(({ table, group }) => this.fileKeys.includes(table) && [group].flat().every(isGone));
  }

  /** The keys of what other businesses have recorded in the same tables. */
  protected async keysOfOthers(): Promise<string[]> {
    return [];
  }

  /** Tells the files that go up although no row that is sent has them by its keys. */
  protected goesAlone(): Observable<(file: FileRecord) => boolean> {
    return of(() => false);
  }

  /** The files that an upload would send. A photo that no record has yet waits for one. */
  private waitingFiles(): Observable<WaitingFile[]> {
    const unsent = (table: LocalFiles) =>
      table.local.findAll((file) => !isSent(file)).pipe(map((files) => files.map((file) => ({ table, file }))));
    return forkJoin(this.fileTables.map(unsent)).pipe(
      map((tables) => tables.flat()),
      concatMap((files) => {
        if (!files.length) return of([]);
        return forkJoin([this.holdings(), this.goesAlone()]).pipe(
          map(([{ ready, aside }, goesAlone]) =>
            files.filter(
              ({ file }) => this.belongsTo(file, ready) || (goesAlone(file) && !this.belongsTo(file, aside)),
            ),
          ),
        );
      }),
    );
  }
}

interface WaitingFile {
  table: LocalFiles;
  file: FileRecord;
}

export function together(parts: Holdings[]): Holdings {
  return {
    hasReady: parts.some(({ hasReady }) => hasReady),
    hasAside: parts.some(({ hasAside }) => hasAside),
    ready: parts.flatMap(({ ready }) => ready),
    aside: parts.flatMap(({ aside }) => aside),
  };
}
