import type { Observable } from 'rxjs';
import type { ApiConnection, HttpOptions, HttpMethod } from './api-connection';
import type { AppContext } from './velmor';

/** The per-call options that every operation of a REST client takes last. */
export interface RequestOptions {
  /** The local table that the answer fills: its version is then reported as "request:uri". */
  id?: string;
  /** The time limit of an attempt in milliseconds. */
  timeout?: number;
  /** False for calls that need no login. */
  token?: boolean;
  /** GET only: 1 answers from the cache and refreshes it, 2 asks the network and falls back to the cache. */
  cacheMode?: 1 | 2;
  callback?: (status: unknown) => void;
}

export type ParameterPairs = [name: string, value: string][];

/** The base class of every REST client. */
export class ApiClientBase {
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

  request<T = unknown>(
    method: HttpMethod,
    url: string,
    httpOptions: HttpOptions,
    options?: RequestOptions,
    tips?: string,
  ): Observable<T> {
    throw new Error([method, url, httpOptions, options, tips].join());
  }
}
