import { CoreBatchTable } from './core-batch-table';

/** Kept up to date by the version sync, under a name of its own. */
export class LocalCoreBatchGx extends CoreBatchTable {}
