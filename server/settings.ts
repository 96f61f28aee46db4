import type { Settings } from '../src/settings';
import type { Call } from './call';
import { passwordKeys } from './secrets';
import { sites } from './site/organisation';

/** What the app reads before it starts. Its own defaults hold for everything that is not named here. */
export const settings = ({ site, origin }: Call): Partial<Settings> => ({
  startup: { api: origin, nApi: origin, file: origin, enterpriseId: sites[0].code, version: '1.0.0', name: '工程管理' },
  config: {
    name: '工程管理',
    pubKey: site.get(passwordKeys).publicKey,
    'auth:profile:refresh': true,
    sitesName: Object.fromEntries(sites.map(({ code, name }) => [code, name])),
  },
});
