import { firstValueFrom, forkJoin, map, type Observable } from 'rxjs';
import type { DocumentServer } from '@app/api/station/document-server';
import { DocumentServers } from '@app/api/station/document-servers';
import {
  DocumentStatus,
  type DocumentProblemLog,
  type EnforcementDocument,
} from '@app/api/v2/safety/enforcement.model';
import { isSent } from '@app/core/local/local-files';
import { LocalBizModule, together, type Holdings } from '@app/core/local/modules/local-biz-module';
import type { Task } from '@app/core/local/task-queue';
import { askAbout } from '@app/core/local/transfer/shared-rows';
import { isRefusal } from '@app/core/local/transfer/upload-outcome';
import { Velmor } from '@app/core/velmor';
import { failureText } from '@app/widgets/sender';
import { plainSourceId } from '../delivery/confirmations';
import { DocumentClosureApi } from '../station/document-closure-api';
import { signatureGroup } from '../station/file-groups';
import { returnsIn } from './closure-rules';
import { documentFilesKey } from './local-document-files';

const { Returned, SuppliesToVerify, ToRectify, ToSignFor, ToSupply } = DocumentStatus;

export interface WaitingLog extends DocumentProblemLog {
  id: string;
  /** How often the station had returned the document when this was handed in. */
  knownReturns?: number;
}

/**
 * What a unit has handed in for the documents of one engineering, until its upload. Pages open it by the id of three
 * parts and the package list by the region's own id, which is the third: the tables are keyed by that.
 */
export class LocalDocumentOff extends LocalBizModule {
  readonly documentProblemLogSourceUp = this.recorded<WaitingLog>(
    `documentProblemLogSourceUp_${this.ownId}`,
    ([{ id, knownReturns, ...log }]) => this.station.postLog(log),
    {
      appends: 'one by one',
      hasArrived: (log) => this.isLatest(log),
      groups: ({ groupId, rectifyImageGroupId, documentId }) => [
        groupId,
        rectifyImageGroupId,
        signatureGroup(documentId),
      ],
    },
  );

  get ownId(): string {
    return this.regionId.split('|').at(-1)!;
  }

  /** Of the engineering, without the station's "GC". */
  get sourceId(): string {
    return this.regionId.split('|')[1];
  }

  get server(): DocumentServer {
    return new DocumentServers(this.api, Velmor).ofTenant(this.ownId);
  }

  private get station(): DocumentClosureApi {
    return new DocumentClosureApi(this.server, true);
  }

  /** A document has one waiting submission: another one takes its place. */
  saveSubmission(log: Omit<WaitingLog, 'id'>): Observable<unknown> {
    const row = { ...log, id: log.documentId };
    return this.documentProblemLogSourceUp.local.edit((rows) => [...rows.filter(({ id }) => id !== row.id), row]);
  }

  /**
   * A submission would throw a document back that has gone on meanwhile, and says nothing of a return that its author
   * hasn't seen. One that was withdrawn, or of which the station doesn't tell, holds up no other.
   */
  protected override async beforeUpload(): Promise<void> {
    /** With the number of its returns: one more is another matter. */
    const returned = new Map<string, number>();
    await this.leaveOut((log: WaitingLog) =>
      this.whyOver(log, returned).catch((failure) => {
        if (!isRefusal(failure)) throw failure;
        this.outcome.leaveOut(log.id, failureText(failure, '文书服务器未告知文书状态'));
        return undefined;
      }),
    );
    askAbout([...returned.keys()], (text) => returned.get(text));
  }

  /** Adds to `returned` what the user is asked about before the submission goes up. */
  private async whyOver(log: WaitingLog, returned: Map<string, number>): Promise<string | undefined> {
    const document = await firstValueFrom(this.station.document(log.documentId)).catch((failure) => {
      if (failure?.status !== 404) throw failure;
    });
    if (!document) return '文书已不存在';
    if (!(await this.awaits(log, document)))
      return (await firstValueFrom(this.isLatest(log))) ? undefined : `${document.code}已进入下一环节`;
    const { code, status } = document;
    if (status !== Returned && status !== ToSupply) return undefined;
    const returns = returnsIn(await firstValueFrom(this.station.log(log.id)));
    if (returns > (log.knownReturns ?? Infinity))
      returned.set(`“${code}”：该文书已退回${status === ToSupply ? '补充资料' : '整改'}`, returns);
    return undefined;
  }

  private async awaits({ status: handedIn }: WaitingLog, document: EnforcementDocument): Promise<boolean> {
    const { id, status, sourceId } = document;
    if (handedIn === SuppliesToVerify) return status === ToSupply;
    if (status !== Returned) return status === ToRectify || status === ToSignFor;
    // A document that has passed has the same code, but isn't on this list.
    const query = { EngSourceId: `GC${plainSourceId(sourceId)}`, Status: Returned };
    return (await firstValueFrom(this.station.documents(query))).some((returned) => returned.id === id);
  }

  /** Nothing follows a submission until the station has judged it, so another one like it has no sense. */
  private isLatest({ documentId, status, groupId, describeInfo }: WaitingLog): Observable<boolean> {
    return this.station
      .log(documentId)
      .pipe(
        map(
          ([latest]) =>
            latest?.status === status &&
            latest.groupId === groupId &&
            (latest.describeInfo ?? '') === (describeInfo ?? ''),
        ),
      );
  }

  /** Documents are always read from their server. */
  override getDownloadTasks(): Task[] {
    return [];
  }

  override async clear(): Promise<void> {
    await super.clear();
    await firstValueFrom(this.files.removeAll());
  }

  /** The photos of a problem that isn't reported yet, and a signature without a submission, wait for theirs. */
  protected override holdings(): Observable<Holdings> {
    return forkJoin([super.holdings(), this.files.findAll((file) => !isSent(file))]).pipe(
      map(([held, files]) => {
        const aside = files.map(({ group }) => group).filter((group) => !held.ready.includes(group));
        return together([held, { hasReady: false, ready: [], hasAside: aside.length > 0, aside }]);
      }),
    );
  }

  protected override filesKey(): string {
    return documentFilesKey(this.ownId);
  }

  protected override filesServer(): DocumentServer {
    return this.server;
  }

  protected override belongsTo({ group }: { group: string }, keys: string[]): boolean {
    return keys.includes(group);
  }
}
