import { LocalPackages } from '@app/core/local/packages/local-packages';
import type { LocalBiz } from './local-biz';

/** The packages of a business whose acceptance names people. */
export abstract class LocalBizPackages<Module extends LocalBiz = LocalBiz> extends LocalPackages<Module> {}
