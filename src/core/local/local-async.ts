import dayjs from 'dayjs';
import 'dayjs/locale/zh-cn';
import relativeTime from 'dayjs/plugin/relativeTime';
import { BehaviorSubject, concatMap, firstValueFrom, from, lastValueFrom, tap } from 'rxjs';
import type { Api } from '@app/api/api';
import type { VersionRecord } from '@app/api/v2/system/version.model';
import { remember } from '../values/remember';
import { Velmor } from '../velmor';
import { LocalFileStore } from './storage/local-file-store';
import { LocalStoreSettings } from './storage/local-store-settings';
import { Tables } from './storage/tables';
import { TaskQueue, type Task } from './task-queue';

/** A table that can fill itself from the server, wholly or for one of its regions. */
export interface DownloadModel {
  download(subKey?: string): Task;
}

export interface ModelType {
  name: string;
  type: new (api: Api, ...scope: any[]) => DownloadModel;
}

/** How a downloaded table can be built again. */
export interface ModelRecord {
  id: string;
  name: string;
  args: unknown[];
}

export enum SyncStatus {
  None = 0,
  Running = 1,
  Idle = 2,
  CheckFailed = 3,
  DownloadFailed = 4,
}

export interface SyncInfo {
  status: SyncStatus;
  tips: string;
  lastTime: Date;
}

/** How long a failure shows, and how often the idle status tells its time anew, in milliseconds. */
const FAILURE_TIME = 1000;
const REPUBLISH_TIME = 60_000;

/** Separates a table id from the region of the table that a version belongs to. */
const SUB_KEY = '$$';

/** Keeps the downloaded tables as new as the server's data: one registry for the whole app. */
export class LocalAsync {
  static readonly _types: ModelType[] = [];
  static local?: LocalFileStore<ModelRecord>;
  static version: LocalFileStore<VersionRecord>;
  static status: SyncInfo = { status: SyncStatus.Idle, tips: '', lastTime: new Date() };
  static readonly info = new BehaviorSubject<SyncInfo>({ ...LocalAsync.status, status: SyncStatus.None });
  static readonly callbacks: (() => void)[] = [];
  private static readonly newModels: ModelRecord[] = [];

  /** When the last sync was completed. */
  static get lastTime(): Date {
    const stored = localStorage.getItem('lastAsync');
    return stored ? new Date(stored) : new Date();
  }

  static set lastTime(time: Date) {
    remember('lastAsync', time.toISOString());
  }

  /** The first registration of a name wins. */
  static register(types: ModelType[]): void {
    for (const entry of types) if (!this.toType(entry.name)) this._types.push(entry);
  }

  static init(): LocalFileStore<ModelRecord> {
    if (this.local) return this.local;
    dayjs.extend(relativeTime);
    dayjs.locale('zh-cn');
    this.version = new LocalFileStore(new LocalStoreSettings('local_version'));
    Velmor.events.on('request:uri', (answer) => this.recordVersion(answer), this);
    setInterval(() => this.status.status === SyncStatus.Idle && this.info.next(this.status), REPUBLISH_TIME);
    return (this.local = new LocalFileStore(new LocalStoreSettings('local_async')));
  }

  /** Keeps how a table is built. Businesses build their tables by the dozen: one write takes them all. */
  static remember(model: ModelRecord): void {
    if (this.newModels.push(model) > 1) return;
    queueMicrotask(() => this.init().append(this.newModels.splice(0)).subscribe({ error: Velmor.error() }));
  }

  static toName(model: object): string | undefined {
    return this._types.find(({ type }) => model instanceof type)?.name;
  }

  static toType(name: string): ModelType['type'] | undefined {
    return this._types.find((entry) => entry.name === name)?.type;
  }

  static setStatus(status: SyncStatus, tips: string): void {
    this.status = { status, tips, lastTime: this.lastTime };
    this.info.next(this.status);
    if (status === SyncStatus.Idle || status === SyncStatus.DownloadFailed)
      for (const callback of this.callbacks.splice(0)) callback();
  }

  /** Downloads the tables again that the server calls stale, and tells whether it did; not while it is already at it. */
  static async run(api: Api): Promise<boolean> {
    return this.status.status === SyncStatus.Idle && this.sync(api);
  }

  /** The function is told when the sync ends, also one that is running already. */
  static runCallback(api: Api, callback: () => void): void {
    this.callbacks.push(callback);
    void this.run(api);
  }

  private static async sync(api: Api): Promise<boolean> {
    const queue = new TaskQueue();
    try {
      this.setStatus(SyncStatus.Running, '开始检查');
      this.init();
      const versions = await firstValueFrom(this.version.findAll());
      this.setStatus(SyncStatus.Running, '检查服务器');
      const answer = api.version.allMethodKey(Velmor.enterpriseId, versions);
      // Where nothing is stale, it may answer nothing.
      const stale = (await firstValueFrom(answer, { defaultValue: null })) || [];
      if (!Array.isArray(stale)) throw stale;
      if (stale.length) queue.append(await this.downloads(api, stale));
    } catch (error) {
      return this.fail(SyncStatus.CheckFailed, '检查失败', error);
    }
    try {
      const progress = queue
        .create()
        .pipe(tap(({ index, length }) => this.setStatus(SyncStatus.Running, `${index}/${length}`)));
      await lastValueFrom(progress, { defaultValue: undefined });
    } catch (error) {
      return this.fail(SyncStatus.DownloadFailed, '下载失败', error);
    }
    this.lastTime = new Date();
    this.rest();
    return true;
  }

  /** Tables whose model is not known any more are passed over. */
  private static async downloads(api: Api, stale: Pick<VersionRecord, 'key'>[]): Promise<Task[]> {
    const models = await firstValueFrom(this.init().findAll());
    return stale.flatMap(({ key }) => {
      const model = models.find(({ id }) => key === id) ?? models.find(({ id }) => key.startsWith(id + SUB_KEY));
      const type = model && this.toType(model.name);
      if (!type) return [];
      const subKey = key.slice(model.id.length).replaceAll('$', '');
      return new type(api, ...model.args).download(subKey || undefined);
    });
  }

  private static fail(status: SyncStatus, tips: string, error: unknown): false {
    Velmor.error()(error);
    this.setStatus(status, tips);
    setTimeout(() => this.rest(), FAILURE_TIME);
    return false;
  }

  private static rest(): void {
    this.setStatus(SyncStatus.Idle, dayjs(this.lastTime).fromNow());
  }

  /** A table has one version, that of its latest answer, and only once the answer's rows are on the disk. */
  private static recordVersion({ id, uri, version }: { id: string; uri: string; version?: string }): void {
    if (!version) return;
    const address = uri.slice((Velmor.nApi || Velmor.api).length);
    setTimeout(() =>
      from(Tables.app.settled())
        .pipe(concatMap(() => this.version.exchange(({ key }) => key === id, [{ id: address, key: id, version }])))
        .subscribe({ error: Velmor.error() }),
    );
  }
}
