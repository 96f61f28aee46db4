import type { LocalBiz } from './local-biz';
import { LocalPackages } from './local-packages';

/** The packages of a business whose acceptance names people. */
export abstract class LocalBizPackages<Module extends LocalBiz = LocalBiz> extends LocalPackages<Module> {}
