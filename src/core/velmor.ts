import type { AppConfig } from './app-config';
import type { Observable } from 'rxjs';
import { isFailedImport } from './failed-import';
import { loadScript } from './load-script';
import { math } from './values/decimal-math';
import type { VelmorEvent } from './velmor-event';

/** The signed-in user as the pages know him: the profile in short, in the enterprise he works in now. */
export interface ContextUser {
  id: string | number;
  /** With which he signs in. */
  name: string;
  /** By which people know him. */
  displayName: string;
  enterprise: ContextEnterprise;
  projects: unknown;
  permission: unknown;
  /** `SUBCONTRACTOR` where the user works as one, set once a region has been looked at. */
  roleType?: number | null;
}

export interface ContextEnterprise {
  id: string;
  name: string;
  /** The user's id as its member. */
  mid?: string;
  type: number;
  partyId: string;
}

/** The app context: one object, alive for the whole run, that every part of the app reads. */
export interface AppContext {
  api: string;
  nApi: string;
  file: string;
  identity: string;
  enterpriseId: string;
  version: string;
  homeTitle: string;
  mobile: boolean;
  config: AppConfig;
  events: VelmorEvent;
  user?: ContextUser;
  Storage?: Storage;
  File?: unknown;
  Network?: unknown;

  /** Result callback for a stream whose value nobody needs. */
  ok(): (value?: unknown) => void;
  /** Failure callback for a stream: logs the failure, then tells the callback, if there is one. */
  error(callback?: (failure: any) => void): (failure?: unknown) => void;
  /** A new id without "-". */
  uuid(): string;
  copy<T>(value: T, deep?: boolean): T;
  stringify(value: unknown): string;
  math: typeof math;
  /** Loads and runs a script of the app's files; `isResource` is false for a plain script file. */
  require(path: string, isResource?: boolean): Observable<void>;
}

export const Velmor = {
  api: '',
  nApi: '',
  file: '',
  identity: '',
  enterpriseId: '',
  version: '',
  homeTitle: '',
  mobile: false,

  ok: () => () => undefined,
  error: (callback?: (failure: any) => void) => (failure?: unknown) => {
    console.warn('failed:', failure);
    if (isFailedImport(failure)) Velmor.events.emit('error:import');
    callback?.(failure);
  },
  // randomUUID exists only on secure origins, and a site's own server may not be one.
  uuid: () =>
    Array.from(crypto.getRandomValues(new Uint8Array(16)), (byte) => byte.toString(16).padStart(2, '0')).join(''),
  copy,
  stringify: (value: unknown) => JSON.stringify(value),
  math,
  require: loadScript,
} as AppContext;

/** Lists and plain records are copied; a deep copy shares only what is neither, such as functions and files. */
function copy<T>(value: T, deep = false): T {
  return duplicate(value, deep, new Map()) as T;
}

function duplicate(value: unknown, deep: boolean, copies: Map<unknown, unknown>): unknown {
  if (!Array.isArray(value) && !isPlainRecord(value)) return value;
  if (copies.has(value)) return copies.get(value);
  const result: Record<string, unknown> | unknown[] = Array.isArray(value) ? [...value] : { ...value };
  copies.set(value, result);
  if (deep)
    for (const [key, item] of Object.entries(result))
      (result as Record<string, unknown>)[key] = duplicate(item, true, copies);
  return result;
}

function isPlainRecord(value: unknown): value is Record<string, unknown> {
  if (typeof value !== 'object' || value === null) return false;
  const prototype = Object.getPrototypeOf(value);
  return prototype === Object.prototype || prototype === null;
}
