import {
  catchError,
  concat,
  concatMap,
  EMPTY,
  ignoreElements,
  map,
  of,
  take,
  tap,
  throwError,
  type Observable,
} from 'rxjs';
import { throwIfRefused } from '../../api/refusal';
import { encodePairs, parseBody } from '../../platform/http';
import type { AppContext } from '../velmor';
import type { ApiConnection, HttpMethod, HttpOptions, HttpResponse, RequestProgress } from './api-connection';

/** The per-call options that every operation of a REST client takes last. */
export interface RequestOptions {
  /** The local table that the answer fills: its version is then reported as "request:uri". */
  id?: string;
  /** Yields when the answer's rows go into that table, where they have to wait: the version is not theirs before. */
  turn?: Observable<unknown>;
  /** The time limit of an attempt in milliseconds. */
  timeout?: number;
  /** False for calls that need no login. */
  token?: boolean;
  /** Sent in place of the connection's token. */
  bearer?: string;
  /** The server appends what it gets: an attempt whose answer may be lost is not repeated. */
  appends?: boolean;
  /** GET only: 1 answers from the cache and refreshes it, 2 asks the network and falls back to the cache. */
  cacheMode?: 1 | 2;
  callback?: (progress: RequestProgress) => void;
}

/** The local table that keeps the last answer of one address; it takes and hands out copies. */
export interface ResponseCache {
  findAll(): Observable<unknown[]>;
  set(records: unknown[]): Observable<unknown>;
}

/** The base class of every REST client. */
export class ApiClientBase {
  /** Opens the cache of an address; set at start-up, since the clients also run where there is no local store. */
  static openCache?: (key: string) => ResponseCache;

  constructor(
    readonly velmor: AppContext,
    readonly connection: ApiConnection,
  ) {}

  setToken(token: string | null | undefined): void {
    this.connection.setToken(token);
  }

  getDefaultHeaders(): Record<string, string> {
    return { 'Content-Type': 'application/json' };
  }

  checkParam(operation: string, parameter: string, value: unknown): void {
    if (this.checkParamEmpty(value)) throw new Error(`当请求${operation}参数时${parameter}为null或undefined`);
  }

  checkParamEmpty(value: unknown): value is null | undefined {
    return value === null || value === undefined;
  }

  /** Values go in as they are: a value that holds "/" adds path segments. */
  format(template: string, values?: Record<string, unknown>): string {
    return values ? template.replace(/\{(\w+)\}/g, (_, name) => String(values[name])) : template;
  }

  url(template: string, values?: Record<string, unknown>): string {
    return (this.velmor.nApi || this.velmor.api) + this.format(template, values);
  }

  /** Yields the answer as the value of its JSON, or as the text that it is. A refusal with status 200 is a failure. */
  request<T = unknown>(
    method: HttpMethod,
    url: string,
    httpOptions: HttpOptions,
    options?: RequestOptions,
    tips?: string,
  ): Observable<T> {
    const answer = this.connection.request(method, url, httpOptions, options, tips).pipe(
      map((response) => {
        const value = parseBody(response.body);
        // Some questions are rightly answered with no.
        if (value !== false) throwIfRefused(value);
        this.reportVersion(response, options);
        this.velmor.events.emit('request:answered');
        return value as T;
      }),
    );
    if (method !== 'GET' || !options?.cacheMode || !ApiClientBase.openCache) return answer;
    const cache = ApiClientBase.openCache(`${url}?${encodePairs(httpOptions.params ?? [])}`);
    return this.cached(answer, cache, options.cacheMode);
  }

  private reportVersion({ headers, url }: HttpResponse, { id, turn = of(true) }: RequestOptions = {}): void {
    const version = headers.get('version');
    const uri = url || headers.get('uri');
    if (version && id && uri)
      turn.pipe(take(1)).subscribe(() => this.velmor.events.emit('request:uri', { id, uri, version }));
  }

  /** A failure stays hidden only from a caller whom the cache can answer. */
  private cached<T>(answer: Observable<T>, cache: ResponseCache, mode: 1 | 2): Observable<T> {
    const { ok, error } = this.velmor;
    return cache.findAll().pipe(
      catchError(() => of([])),
      concatMap((records) => {
        const known = records.length ? of(records[0] as T) : EMPTY;
        const fallback = (failure: unknown) => (records.length ? known : throwError(() => failure));
        const refreshed = answer.pipe(tap((body) => cache.set([body]).subscribe(ok(), error())));
        return mode === 1
          ? concat(known, refreshed.pipe(catchError(fallback), ignoreElements()))
          : refreshed.pipe(catchError(fallback));
      }),
    );
  }
}
