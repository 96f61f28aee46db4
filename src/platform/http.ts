import { Observable } from 'rxjs';

export type HttpMethod = 'GET' | 'POST' | 'PUT' | 'PATCH' | 'DELETE' | 'HEAD';

export type ParameterPairs = [name: string, value: string][];

export interface HttpOptions {
  headers?: Record<string, string>;
  /** The query. */
  params?: ParameterPairs;
  /** A record travels as JSON, or form-encoded when it is a list of pairs under the form's content type. */
  body?: unknown;
  responseType?: 'text' | 'json';
}

export interface HttpResponse<Body = string> {
  status: number;
  headers: Headers;
  url: string;
  body: Body;
}

export interface HttpFailure {
  /** 0 when nothing answered. */
  status: number;
  statusText: string;
  /** Without the query: it may hold passwords and codes. */
  url: string;
  /** The text of the answer. */
  error: string | null;
}

/** Sends one request and yields the full response; unsubscribing aborts it. */
export class Http {
  request<Body = string>(method: HttpMethod, url: string, options: HttpOptions = {}): Observable<HttpResponse<Body>> {
    return new Observable((subscriber) => {
      const abort = new AbortController();
      exchange<Body>(method, url, options, abort.signal).then(
        (response) => {
          subscriber.next(response);
          subscriber.complete();
        },
        (failure) => subscriber.error(failure),
      );
      return () => abort.abort();
    });
  }
}

/** Encodes a query or a form. "+" must be encoded, since servers read a bare one as a space. */
export function encodePairs(pairs: ParameterPairs): string {
  return pairs.map(([name, value]) => `${encode(name)}=${encode(value)}`).join('&');
}

function encode(text: string): string {
  return encodeURIComponent(text).replace(/%(40|3A|24|2C|3B|3D|3F|2F)/g, decodeURIComponent);
}

async function exchange<Body>(
  method: HttpMethod,
  url: string,
  options: HttpOptions,
  signal: AbortSignal,
): Promise<HttpResponse<Body>> {
  const headers = new Headers(options.headers);
  const body = serialize(options.body, headers);
  const query = options.params?.length ? (url.includes('?') ? '&' : '?') + encodePairs(options.params) : '';
  const failed = (status: number, statusText: string, error: string | null): HttpFailure => ({
    status,
    statusText,
    url: url.split('?')[0],
    error,
  });

  let response: Response;
  let text: string;
  try {
    response = await fetch(url + query, { method, headers, body, signal });
    // `response.text()` takes the page four times the work: it reads a large answer in thousands of pieces.
    text = await (await response.blob()).text();
  } catch (error) {
    throw failed(0, error instanceof Error ? error.message : String(error), null);
  }
  if (!response.ok) throw failed(response.status, response.statusText, text);
  return {
    status: response.status,
    headers: response.headers,
    url: response.url,
    body: (options.responseType === 'json' ? parseBody(text) : text) as Body,
  };
}

/** What a body says: its JSON value, or the text itself when it is none. */
export function parseBody(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return text;
  }
}

function serialize(body: unknown, headers: Headers): BodyInit | undefined {
  if (body === null || body === undefined) return undefined;
  if (body instanceof FormData) {
    // Only the browser knows the boundary that belongs into this header.
    headers.delete('Content-Type');
    return body;
  }
  if (typeof body === 'string' || body instanceof Blob || body instanceof ArrayBuffer) return body;
  if (headers.get('Content-Type')?.startsWith('application/x-www-form-urlencoded'))
    return encodePairs(body as ParameterPairs);
  if (!headers.has('Content-Type')) headers.set('Content-Type', 'application/json');
  return JSON.stringify(body);
}
