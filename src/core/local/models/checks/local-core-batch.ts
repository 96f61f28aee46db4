import { CoreBatchTable } from './core-batch-table';

/** Kept up to date by the version sync. */
export class LocalCoreBatch extends CoreBatchTable {}
