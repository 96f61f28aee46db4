import type { PushEventName } from '../platform/push-plugin';
import type { Question } from './ask';
import type { WaitingRequest } from './connection/api-connection';
import type { NetworkService } from './connection/network-service';
import type { TaskFailure } from './local/task-queue';

interface Notice {
  message: string;
}

type PushEvents = { [Name in PushEventName as `jpush:${Name}`]: unknown };

/** Every event of the bus with what it carries; `void` where it may be nothing. */
export interface Events extends PushEvents {
  // Requests and sign-in

  /** A request waits for the stored token. */
  'auth:token': WaitingRequest;
  /** Without a token, or after a 401, it waits for a login. */
  'auth:autologin': WaitingRequest;
  /** The login is to open: for a request that waits, or after a sign-out. */
  'auth:loginpage': WaitingRequest | void;
  /** A request begins or ends; `len` are running. */
  'loading:http:progress': { len: number; action: 'begin' | 'complete'; tips?: string; method: string };
  /** A server has answered and not refused. */
  'request:answered': void;
  /** The answer that fills a local table has a version. */
  'request:uri': { id: string; uri: string; version: string };
  /** Another connection, or another mode that the user chose. */
  'network:changed': NetworkService;

  // Notices

  'message:toast': Notice;
  'toast:message': Notice;
  'error:toast': Notice;
  /** The listener puts the user's answer into it. */
  'app:question': Question;
  'error:request': { error?: { msg?: string; message?: string } };
  /** A table file could not be read; why. */
  'error:file': string;
  /** A part of the app could not be loaded. */
  'error:import': void;
  /** A listener may decide whether the queue goes on. */
  'task:run:error': TaskFailure;

  // The desktop

  /** Whatever is open goes, and the desktop comes anew with that tab. */
  'nav:root': { index: number };
  /** For the shell around the app: selects a tab, and hides the bar of tabs. */
  'nav:desktop': { index: number };
  'nav:hidden': boolean;
  /** For the shell: the home page reads its figures again. */
  back: void;
  /** Messages were read: their number is asked for anew. */
  'msg:readed': object | void;
  'msg-refresh-send': object | void;
  /** For the shell: a message was tapped. */
  'msg:item:click': { action: string; regionId: string };
  /** A problem of which a message told was answered. */
  'msg:callback': { type: 'problem'; id: string };

  // Records that have changed

  /** What waits on the phone or has been sent. */
  'offline:refresh': object | void;
  'three-level-inspection-offline:refresh': object | void;
  /** The tag of the page that asks for it. */
  'offline:changed:measure': { tag: unknown };
  'problemList:refresh': object | void;
  'reload-sign-list': void;
  homeinvilde: void;

  // Measuring

  /** A `BatchSelectEvent`. */
  batchsSelected: any;
  /** The matters of the open drawing were saved. */
  'map:save:matters': void;
  /** A drawing has saved its values. */
  'map:batch:check': void;
  /** The rate on the drawing is to be counted again. */
  'measure:batchs:map:rate': object | void;
  /** An upload waits until the open drawing has saved, and goes on when it calls. */
  'measure:batchs:upload': () => void;
  /** The point that is being entered is given up. */
  'remove:point': void;
  /** A record of a report is to be checked on the phone. */
  'measure:check:batch': { batchType: number; regionId: string };
  /** The values of a marked place. */
  'biz16384:set:ponit': any;

  // Answers of pages that were pushed: what was chosen, typed or filtered

  selectSupply: any;
  selectCheckMen: any;
  selectMaterial: any;
  selectProject: any;
  selectRegion: any;
  selectStage: any;
  slectStage: any;
  selectType: any;
  selectComplelted: any;
  selectResCompany: { resCompany: string };
  memberSupply: any;
  names: any;
  copylist: any;
  customtext: string;
  signature: any;
  getsignature: any;
  reworkwaitfor: any;
  filterData: any;
  filtered: any;
  filtersss: any;
  'select:ca': any;

  // Trees

  /** The nodes of the tree that `select-tree-modal` shows. */
  'selectTreeModal:init': any;
  /** For the shell: picks an item of an open tree. */
  'select-item:select': any;
  'select-new-item:select': { id?: string } | void;
}

export type EventName = keyof Events;
export type Payload<Name extends EventName> = void extends Events[Name]
  ? [payload?: Events[Name]]
  : [payload: Events[Name]];
