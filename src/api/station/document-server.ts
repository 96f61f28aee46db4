import { defer, type Observable } from 'rxjs';
import type { RequestOptions } from '../../core/connection/api-client-base';
import { isProductionServer } from '../../core/connection/production-server';
import { UrlEncryption } from '../../core/connection/url-encryption';
import type { AppContext } from '../../core/velmor';
import type { Api } from '../api';
import type { FileRecord } from '../v2/files/file.model';

/** An entry of the configuration list "documentAPI"; the relay knows it by its position. */
export interface DocumentApiEntry {
  /** Begins the tenant code of the station that the server belongs to. */
  label: string;
  /** The server's own address in production and in test; the list "documentAPI2" has other test addresses. */
  value: string;
  testValue: string;
  /** The enterprise on the server. */
  redirectUrl: string;
  divide?: string;
}

export const NOT_CONFIGURED = '未配置文书服务器，请联系管理员';

type Query = Record<string, string | number | boolean | null | undefined>;

/**
 * The server of a supervision station or of another outside system. Its REST API answers through the relay, its files
 * lie at its own address. A server that is not configured fails when it is used.
 */
export class DocumentServer {
  constructor(
    private readonly api: Api,
    private readonly velmor: AppContext,
    /** The position in "documentAPI", -1 when the server is not configured. */
    readonly index: number,
    private readonly configured: DocumentApiEntry | undefined,
  ) {}

  get address(): string {
    const { value, testValue } = this.entry;
    return isProductionServer() ? value : this.velmor.config.get('documentAPI2')?.[this.index] || testValue;
  }

  /** The enterprise on the server. */
  get enterpriseId(): string {
    return this.entry.redirectUrl;
  }

  /** A path without a leading "/" lies below the server's enterprise. Null and missing query values are left out. */
  get<Answer>(path: string, query?: Query): Observable<Answer> {
    return this.relay(() => this.target(path, query));
  }

  /** Asks with a body. */
  query<Answer>(path: string, body: object): Observable<Answer> {
    return this.relay(() => this.target(path), body);
  }

  /** The stations append what they get, send messages and go on in a flow: it goes once, whatever becomes of the answer. */
  post<Answer>(path: string, body: object, query?: Query): Observable<Answer> {
    return this.relay(() => this.target(path, query), body, { appends: true });
  }

  /** The files of a group, or with `startWith` of every group that begins so. */
  files(group: string, startWith?: boolean): Observable<FileRecord[]> {
    return this.relay(() => UrlEncryption.encryption(this.target('/api/v2/files', { group, startWith })));
  }

  file(id: string): Observable<FileRecord> {
    return this.relay(() => UrlEncryption.encryption(this.target(`/api/v2/files/${id}`)));
  }

  deleteFile(id: string): Observable<unknown> {
    return this.relay(() => UrlEncryption.encryption(this.target(`/api/v2/files/${id}`)), {});
  }

  /** Signed; `encoded` as a whole where it becomes part of another address. */
  contentAddress(uniqueId: string, encoded = false): string {
    return UrlEncryption.encryption(`${this.address}/api/v2/files/${uniqueId}/content`, encoded);
  }

  uploadAddress(): string {
    return UrlEncryption.encryption(`${this.address}/api/v2/files`);
  }

  private get entry(): DocumentApiEntry {
    if (!this.configured) throw new Error(NOT_CONFIGURED);
    return this.configured;
  }

  private target(path: string, query: Query = {}): string {
    const { redirectUrl } = this.entry;
    const pairs = Object.entries(query)
      .filter(([, value]) => value !== null && value !== undefined)
      .map(([name, value]) => `${name}=${encodeURIComponent(value!)}`);
    const address = path.startsWith('/') ? path : `/api/v2/enterprise/${redirectUrl}/${path}`;
    return pairs.length ? `${address}?${pairs.join('&')}` : address;
  }

  private relay(makeTarget: () => string, body?: object, options?: RequestOptions): Observable<any> {
    return defer(() => {
      const target = makeTarget();
      // The relay takes a target plain or encoded; of a plain one it could undo the escapes of single values.
      const safe = target.includes('%') ? encodeURIComponent(target) : target;
      const { redirect } = this.api;
      return body
        ? redirect.post(this.velmor.enterpriseId, safe, body, this.index, options)
        : redirect.get(this.velmor.enterpriseId, safe, this.index);
    });
  }
}
