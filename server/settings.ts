import type { Settings } from '../src/settings';
import type { Call } from './call';
import { passwordKeys } from './secrets';
import { sites } from './site/base/organisation';
import { SUPERVISION_WEB_APP } from './site/station/hazard-diagram';

/** What the app reads before it starts. Its own defaults hold for everything that is not named here. */
export const settings = ({ site, origin }: Call): Partial<Settings> => ({
  startup: { api: origin, nApi: origin, file: origin, enterpriseId: sites[0].code, version: '1.0.0', name: '工程管理' },
  maps: {
    tileServer: origin,
    fontServer: '',
    gcj02Tiles: origin,
    bd09Tiles: origin,
    roadTiles: origin,
    geocoding: {
      address: origin,
      tipsKey: '2f6c1f0b7c6e4b0f9a5d3e8c7b1a4d60',
      addressKey: '8d0e5a7b3c9f4e21b6a8c5d7e9f01324',
    },
  },
  supervisionWebApp: origin + SUPERVISION_WEB_APP,
  config: {
    name: '工程管理',
    pubKey: site.get(passwordKeys).publicKey,
    'auth:profile:refresh': true,
    sitesName: Object.fromEntries(sites.map(({ code, name }) => [code, name])),
  },
});
