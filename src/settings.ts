import type { StartupOptions } from './core/startup-options';

/**
 * What a deployment sets. `settings.json` beside the page is read before the app starts; each part that it names
 * replaces the development value below as a whole. So one build serves every deployment.
 */
export interface Settings {
  /** Server addresses, tenant edition, version and title. */
  startup: StartupOptions;
  /** Configuration values in force until the server sends its own; "pubKey" encrypts the login password. */
  config: Record<string, unknown>;
  /** What the address of every production server contains, such as ".example.com". */
  productionDomains: string[];
  /** Shared with the REST server, which checks the digests of captcha codes with it. */
  signPrefix: string;
  /** Shared with the file servers: an AES key of 32 characters and an initialisation vector of 16. */
  fileSigning: { key: string; vector: string };
  /** Keeps the users of a test server apart in the push service, which serves all servers. */
  pushAliasPrefix: string;
  /** The video platform's code of a district, by the enterprise that supervises it. */
  videoDistricts: Record<string, string>;
  /** The tenant of the city's supervision authority. */
  city: string;
  /** The authority's stations: the tenant of each here, and its enterprise on its own document server. */
  stations: { tenant: string; enterprise: string }[];
  /** The project whose users may keep a batch from the supervision station. */
  ownerTypeProject: string;
}

export const settings: Settings = {
  startup: { api: globalThis.location?.origin, name: '工程管理', version: '1.0.0' },
  config: { name: '工程管理', 'auth:profile:refresh': true },
  productionDomains: [],
  signPrefix: 'gongdi#',
  fileSigning: { key: 'Gongdi/development/file/key/2026', vector: 'Gongdi2026vector' },
  pushAliasPrefix: 'wemba1_',
  videoDistricts: {},
  city: 'STUVK',
  stations: [
    { tenant: 'STUVK08001', enterprise: 'DAKUM01001' },
    { tenant: 'STUVK08002', enterprise: 'QORVE01001' },
  ],
  ownerTypeProject: '',
};

export async function loadSettings(): Promise<void> {
  const response = await fetch('settings.json', { cache: 'no-cache' });
  if (!response.ok) throw new Error(`settings.json: ${response.status}`);
  Object.assign(settings, await response.json());
}
