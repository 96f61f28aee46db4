import {
  catchError,
  concatMap,
  defer,
  finalize,
  Observable,
  of,
  retry,
  take,
  tap,
  throwError,
  timeout,
  timer,
  type Observer,
} from 'rxjs';
import type { Http, HttpFailure, HttpMethod, HttpOptions, HttpResponse } from '../../platform/http';
import { asSameUser, isOtherUser } from '../user/same-user';
import { hashStr } from '../values/hash-str';
import { Velmor } from '../velmor';
import type { RequestOptions } from './api-client-base';

export type { HttpMethod, HttpOptions, HttpResponse } from '../../platform/http';

export enum RequestStatus {
  Loading = 1,
  Success = 2,
}

/** What a request's callback is told: before every attempt, and once it has succeeded. */
export type RequestProgress =
  | { status: RequestStatus.Loading; arg: HttpOptions; id?: string }
  | { status: RequestStatus.Success; arg: HttpOptions; data: HttpResponse };

/** What "auth:token" and "auth:autologin" carry: it yields once, and the waiting request goes on. */
export type WaitingRequest = Observer<unknown>;

const REPEATS = 2;
const REPEAT_DELAY = 50;
/** Of a request that names none, in milliseconds: a large table on a slow line meets it, a silent connection ends. */
const TIME_LIMIT = 300_000;
const OUT_OF_TIME = { status: 0, statusText: 'Timeout', error: null };

/** The app's one connection to the REST servers: token, login, repeats and the progress of running requests. */
export class ApiConnection {
  static token?: string;
  /** The ids of the running requests, in the order they began. */
  static readonly loading: string[] = [];

  constructor(
    private readonly http: Http,
    private readonly signPrefix = '',
  ) {}

  setToken(token?: string | null): void {
    ApiConnection.token = token || undefined;
  }

  request<Body = string>(
    method: HttpMethod,
    url: string,
    httpOptions: HttpOptions = {},
    options?: RequestOptions,
    tips?: string,
  ): Observable<HttpResponse<Body>> {
    return defer(() => {
      const running = runningRequest(method, tips);
      // What one user has recorded is never sent as another's, who has signed in meanwhile.
      const asSender = asSameUser<HttpResponse<Body>>();

      let sentToken: string | undefined;
      const attempt = defer(() => {
        options?.callback?.({ status: RequestStatus.Loading, arg: httpOptions, id: options.id });
        running.begin();
        sentToken = options?.bearer ?? ApiConnection.token;
        const response = this.http.request<Body>(method, url, authorized(httpOptions, sentToken));
        const limit = options?.timeout || TIME_LIMIT;
        return response.pipe(timeout({ first: limit, with: () => throwError(() => OUT_OF_TIME) }));
      });
      const delay = (failure: HttpFailure) => beforeRepeat(failure, sentToken, options);

      const ready = options?.token === false || ApiConnection.token ? of(true) : answerTo('auth:token');
      return ready.pipe(
        concatMap(() => attempt.pipe(asSender, retry({ count: REPEATS, delay }))),
        asSender,
        tap((response) => {
          running.end();
          options?.callback?.({ status: RequestStatus.Success, data: response as HttpResponse, arg: httpOptions });
        }),
        catchError((failure) => {
          running.end();
          return throwError(() => ({ ...errorRecord(failure), tips, method, uri: url }));
        }),
        finalize(running.end),
      );
    });
  }

  get(url: string, headers?: Record<string, string>, token = true, timeout?: number) {
    return this.json('GET', url, { headers }, { token, timeout });
  }

  post(url: string, body: unknown = {}, headers?: Record<string, string>, token = true, timeout?: number) {
    return this.json('POST', url, { headers, body }, { token, timeout });
  }

  put(url: string, body: unknown, token = true, timeout?: number) {
    return this.json('PUT', url, { body }, { token, timeout });
  }

  patch(url: string, body: unknown, token = true, timeout?: number) {
    return this.json('PATCH', url, { body }, { token, timeout });
  }

  delete(url: string, token = true, timeout?: number) {
    return this.json('DELETE', url, {}, { token, timeout });
  }

  /** The digest that proves to the server that a captcha code and a login come from this app. */
  sign(text: string): string {
    return hashStr(this.signPrefix + hashStr(text));
  }

  private json(method: HttpMethod, url: string, httpOptions: HttpOptions, options: RequestOptions) {
    return this.request<any>(method, url, { ...httpOptions, responseType: 'json' }, options);
  }
}

/** Lists a request among the running ones, from its first attempt to its end. */
function runningRequest(method: HttpMethod, tips?: string) {
  const { loading } = ApiConnection;
  const id = Velmor.uuid();
  const announce = (action: 'begin' | 'complete') =>
    Velmor.events.emit('loading:http:progress', { len: loading.length, action, tips, method });
  return {
    begin: () => {
      if (!loading.includes(id)) loading.push(id);
      announce('begin');
    },
    end: () => {
      if (!loading.includes(id)) return;
      loading.splice(loading.indexOf(id), 1);
      announce('complete');
    },
  };
}

/** Yields when a failed request may be sent again, or fails with what will not change. */
function beforeRepeat(failure: HttpFailure, sentToken?: string, options?: RequestOptions): Observable<unknown> {
  if (isOtherUser(failure)) return throwError(() => failure);
  if (failure.status === 401 && options?.token !== false)
    // Another request's login may have renewed the token while this one was on its way.
    return ApiConnection.token && ApiConnection.token !== sentToken ? of(true) : answerTo('auth:autologin');
  const isRepeated = failure !== OUT_OF_TIME && !options?.appends;
  return isRepeated && (failure.status === 0 || failure.status >= 500)
    ? timer(REPEAT_DELAY)
    : throwError(() => failure);
}

function authorized(options: HttpOptions, token?: string): HttpOptions {
  return token ? { ...options, headers: { ...options.headers, Authorization: `Bearer ${token}` } } : options;
}

/** Asks for a token or a login and yields when it has come; until then the request waits. */
function answerTo(event: 'auth:token' | 'auth:autologin'): Observable<unknown> {
  return new Observable((waiting) => Velmor.events.emit(event, waiting)).pipe(take(1));
}

/** The server's own error record when it sent one, with the status under which it came, else the failure of the transport. */
function errorRecord(failure: unknown): object {
  if (!isRecord(failure)) return { error: failure };
  if (typeof failure['error'] !== 'string') return failure;
  try {
    const answer: unknown = JSON.parse(failure['error']);
    return isRecord(answer) ? { ...answer, status: failure['status'] } : failure;
  } catch {
    return failure;
  }
}

function isRecord(value: unknown): value is Record<string, unknown> {
  return typeof value === 'object' && value !== null && !Array.isArray(value);
}
