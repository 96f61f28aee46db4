/*
 * Gives the shapes of an HTTP request and its answer, and the connection that REST clients hold to
 * send them.
 */
import type { Observable } from 'rxjs';
import type { ParameterPairs, RequestOptions } from './api-client-base';

export type HttpMethod = 'GET' | 'POST' | 'PUT' | 'PATCH' | 'DELETE' | 'HEAD';

export interface HttpOptions {
  headers?: Record<string, string>;
  /**
   * Pairs keep their order and let a name occur twice, which a record could not.
   */
  params?: ParameterPairs;
  body?: unknown;
  responseType?: 'text' | 'json';
}

export interface HttpResponse<T = string> {
  status: number;
  headers: Headers;
  url: string;
  body: T;
}

export class ApiConnection {
  setToken(token?: string | null): void {
    throw new Error(String(token));
  }

  request(
    method: HttpMethod,
    url: string,
    httpOptions?: HttpOptions,
    options?: RequestOptions,
    tips?: string,
  ): Observable<HttpResponse> {
    throw new Error([method, url, httpOptions, options, tips].join());
  }
}
