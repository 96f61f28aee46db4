import type { LocalMeasure } from '../modules/local-measure';
import { LocalPackages } from './local-packages';

/** The packages of a business whose records are batches. */
export abstract class LocalMeasurePackages<Module extends LocalMeasure = LocalMeasure> extends LocalPackages<Module> {}
