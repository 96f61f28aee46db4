import type { StartupOptions } from './core/startup-options';
import type { Switches } from './core/switches';

/**
 * What a deployment sets. `settings.json` beside the page is read before the app starts; each part that it names
 * replaces the development value below as a whole. So one build serves every deployment.
 */
export interface Settings {
  /** Server addresses, tenant edition, version and title. */
  startup: StartupOptions;
  /** The switches of `src/core/switches.ts`, in force until the server sends its own. */
  config: Partial<Switches>;
  /** Where a phone gets the app; the app's QR code leads there. */
  downloadPage: string;
  /** What the address of every production server contains, such as ".example.com". */
  productionDomains: string[];
  /** Shared with the REST server, which checks the digests of captcha codes with it. */
  signPrefix: string;
  /** Shared with the file servers: an AES key of 32 characters and an initialisation vector of 16. */
  fileSigning: { key: string; vector: string };
  /** Keeps the users of a test server apart in the push service, which serves all servers. */
  pushAliasPrefix: string;
  maps: MapSettings;
  /** The video platform's code of a district, by the enterprise that supervises it. */
  videoDistricts: Record<string, string>;
  cameras: CameraSettings;
  /** In which order a user's sites are listed, by their codes; others come first. */
  siteOrder: string[];
  /** The tenant of the city's supervision authority. */
  city: string;
  /** The districts whose users see the approvals that wait for them, besides the city's, by their tenants. */
  approvalDistricts: string[];
  /** The mobile number of an account that may start every approval matter, whatever its posts. */
  approvalManager: string;
  /** The enterprise under which all important instructions are kept. */
  commandCentre: string;
  /** Projects of the city whose people read the important instructions. */
  instructionProjects: string[];
  /** The tenant that patrols hazard sources and closes inspections here, and the project whose people patrol. */
  hazardPatrol: { tenant: string; project: string };
  /** The authority's stations: the tenant of each here, and its enterprise on its own document server. */
  stations: { tenant: string; enterprise: string }[];
  /** Witness tests: under which enterprise every station converts the addresses of reports, and the libraries whose samples carry a QR code. */
  witness: { reportEnterprise: string; taggedLibraries: string[] };
  /** A site whose code holds this letter closes its documents at the city. */
  citySiteLetter: string;
  /** The enterprise, on its document server, of the station that draws up the daily-supervision plans. */
  dailySupervisionEnterprise: string;
  /** The address of the supervision's own web app, which draws the diagram of hidden dangers. */
  supervisionWebApp: string;
  /** The project whose users may keep a batch from the supervision station. */
  ownerTypeProject: string;
  /** The tenant whose acceptance batches are copied to the supervisors of their place. */
  copiesToSupervisors: string;
  /** The package on which the safety measurement opens when it is given none. */
  safetyMeasureRegion: string;
}

/** The gateway through which the phone's player reaches the monitoring cameras. */
export interface CameraSettings {
  /** The IoT service that the player asks. */
  iotServer: string;
  /** The signatures of the gateway's operations. */
  signatures: { preview: string; ptz: string; capture: string };
  /** The index codes that stand for all cameras of a platform: of provider 2, and of every other one. */
  indexCodes: { second: string; others: string };
}

/** The services behind the maps. Without an address a map goes without what the service would bring. */
export interface MapSettings {
  /** Our own vector tiles with their style document and sprite. */
  tileServer: string;
  /** Fonts for the labels of vector maps. Without it the phone's own fonts draw them. */
  fontServer: string;
  /** Online tiles in GCJ-02 and in BD-09, and a road map that fits GCJ-02; "{s}" stands for a digit from 1 to 4. */
  gcj02Tiles: string;
  bd09Tiles: string;
  roadTiles: string;
  /** Finds places by name and addresses by position; each of the two has a key of its own. */
  geocoding: { address: string; tipsKey: string; addressKey: string };
}

const origin = globalThis.location?.origin;

export const settings: Settings = {
  startup: { api: origin, name: '工程管理', version: '1.0.0' },
  config: { name: '工程管理', 'auth:profile:refresh': true },
  downloadPage: globalThis.document?.baseURI,
  productionDomains: [],
  signPrefix: 'gongdi#',
  fileSigning: { key: 'Gongdi/development/file/key/2026', vector: 'Gongdi2026vector' },
  pushAliasPrefix: 'wemba1_',
  maps: {
    tileServer: origin,
    fontServer: '',
    gcj02Tiles: origin,
    bd09Tiles: origin,
    roadTiles: origin,
    geocoding: { address: origin, tipsKey: '', addressKey: '' },
  },
  videoDistricts: {},
  cameras: {
    iotServer: origin,
    signatures: { preview: '', ptz: '', capture: '' },
    indexCodes: { second: '', others: '' },
  },
  siteOrder: ['STUVK', 'MIRNA'],
  city: 'STUVK',
  approvalDistricts: [],
  approvalManager: '',
  commandCentre: 'STUVK08002',
  instructionProjects: ['STUVK0100100001'],
  hazardPatrol: { tenant: 'MIRNA', project: 'MIRNA0100100001' },
  stations: [
    { tenant: 'STUVK08001', enterprise: 'DAKUM01001' },
    { tenant: 'STUVK08002', enterprise: 'QORVE01001' },
  ],
  witness: {
    reportEnterprise: 'QORVE01001',
    taggedLibraries: ['QORVE01001000800001000020000E', 'QORVE01001000800001000020000F'],
  },
  citySiteLetter: 'H',
  dailySupervisionEnterprise: 'PELTO01001',
  supervisionWebApp: '',
  ownerTypeProject: '',
  copiesToSupervisors: 'TELVA',
  safetyMeasureRegion: 'VANTR0Y0010000100001',
};

export async function loadSettings(): Promise<void> {
  const response = await fetch('settings.json', { cache: 'no-cache' });
  if (!response.ok) throw new Error(`settings.json: ${response.status}`);
  const deployed: Partial<Settings> = await response.json();
  Object.assign(settings, deployed, { config: { ...settings.config, ...deployed.config } });
}
