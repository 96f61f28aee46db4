import type { AppConfig } from './app-config';
import { math } from './decimal-math';
import type { VelmorEvent } from './velmor-event';

/** The signed-in user as the pages know him: the profile in short, in the enterprise he works in now. */
export interface ContextUser {
  id: string | number;
  name: string;
  enterprise: ContextEnterprise;
  projects: unknown;
  permission: unknown;
}

export interface ContextEnterprise {
  id: string;
  name: string;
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
    callback?.(failure);
  },
  // randomUUID exists only on secure origins, and a site's own server may not be one.
  uuid: () =>
    Array.from(crypto.getRandomValues(new Uint8Array(16)), (byte) => byte.toString(16).padStart(2, '0')).join(''),
  copy,
  stringify: (value: unknown) => JSON.stringify(value),
  math,
} as AppContext;

function copy<T>(value: T, deep = false): T {
  if (typeof value !== 'object' || value === null) return value;
  if (deep) return structuredClone(value);
  return (Array.isArray(value) ? [...value] : { ...value }) as T;
}
