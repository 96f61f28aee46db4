import { concat, lastValueFrom, tap, type Observable } from 'rxjs';
import type { Api } from '@app/api/api';
import { throwIfRefused } from '@app/api/refusal';
import type { DocumentServer } from '@app/api/station/document-server';
import type { DocumentServers } from '@app/api/station/document-servers';
import type { FileRecord } from '@app/api/v2/files/file.model';
import type { ApprovalItem } from '@app/api/v2/messages/approval.model';
import { isSent } from '@app/core/local/local-files';
import { LocalTable } from '@app/core/local/local-table';
import { Velmor } from '@app/core/velmor';
import { withReason, type Sender, type Step } from '@app/widgets/sender';
import type { Actor } from '../station/actor';
import { DocumentServerFileTable } from '../station/document-server-file-table';
import { keepSignature } from './keep-signature';
import type { Station } from './station-of';

export type Post = [path: string, body: object, query?: Record<string, string>];

/** How the sign-off of one kind of document differs from the others. */
export interface SignOffVariant<Paper> {
  station(servers: DocumentServers, item: ApprovalItem): Station;
  /** Begins the name of the table in which the signature waits. */
  table: string;
  group(paper: Paper, item: ApprovalItem): string;
  /** What records the sign-off, in order. */
  posts(paper: Paper, context: { item: ApprovalItem; server: DocumentServer; user: Actor }): Post[];
  /** They go before the signature, not after it. */
  postsFirst?: boolean;
  failed: string;
  /** Said when the server does not list the signature that it took. */
  notListed: string;
  /** The page closes after it. */
  closes?: boolean;
}

const NOT_LISTED = new Error('the signature is not on the server');

/**
 * Signs for a document (签收). The signature stays on the phone until the last step has got through, and the next try
 * goes on at the step that failed, also at a later visit.
 */
export class SignOff<Paper> {
  readonly local: DocumentServerFileTable;
  /** The posts that the server has taken, by their paths. */
  private readonly taken: LocalTable<{ id: string }>;

  constructor(
    api: Api,
    private readonly sending: Sender,
    private readonly variant: SignOffVariant<Paper>,
    private readonly item: ApprovalItem,
    private readonly station: Station,
    /** Whether the document counts as signed for: then the server has the step of which the answer was lost. */
    private readonly isHandled: () => Observable<boolean>,
  ) {
    const table = `${variant.table}-${station.key}`;
    this.local = new DocumentServerFileTable(api, Velmor.enterpriseId, table, station.fileServer);
    this.taken = new LocalTable(`${table}-taken`);
  }

  keep(group: string, drawing: string): Observable<unknown> {
    return keepSignature(this.local.files, group, drawing);
  }

  /** Then another signature would lie beside it on the server. */
  async hasArrived(group: string): Promise<boolean> {
    return (await this.signatures(group)).some(isSent);
  }

  /** The server has recorded the sign-off and may list the paper as handled, but its signature has not got through. */
  async owesSignature(): Promise<boolean> {
    return !!this.variant.postsFirst && (await lastValueFrom(this.taken.findAll())).length > 0;
  }

  /** Yields once when the document is signed for; says itself how it went. */
  send(paper: Paper, user: Actor): Observable<void> {
    const { variant } = this;
    const group = variant.group(paper, this.item);
    return this.sending.run(
      async (step) => {
        if (variant.postsFirst) await this.post(paper, user, step);
        await step('signature', () => this.deliver(group));
        if (!variant.postsFirst) await this.post(paper, user, step);
        // It is signed for, even if the phone cannot tidy up.
        await lastValueFrom(concat(this.taken.removeAll(), this.local.remove(group))).catch(Velmor.error());
      },
      {
        done: '签收成功！',
        failed: (failure) => (failure === NOT_LISTED ? variant.notListed : withReason(variant.failed, failure)),
      },
    );
  }

  private async deliver(group: string): Promise<void> {
    const uploads = await lastValueFrom(this.local.upload(group));
    if (!uploads.length) throw new Error('the signature is not on the phone');
    const listed = await lastValueFrom(this.station.server.files(group));
    if (listed?.[0]?.group) return;
    for (const { sent, ...unsent } of await this.signatures(group))
      await lastValueFrom(this.local.files.addOrUpdate(unsent));
    throw NOT_LISTED;
  }

  private async post(paper: Paper, user: Actor, step: Step): Promise<void> {
    const { server } = this.station;
    for (const [path, body, query] of this.variant.posts(paper, { item: this.item, server, user })) {
      if (await lastValueFrom(this.taken.get(path))) continue;
      await step<unknown>(path, () => server.post(path, body, query).pipe(tap(throwIfRefused)), this.isHandled);
      await lastValueFrom(this.taken.addOrUpdate({ id: path })).catch(Velmor.error());
    }
  }

  private signatures(group: string): Promise<FileRecord[]> {
    return lastValueFrom(this.local.files.query(group));
  }
}
