/*
 * Puts the working table and its stash behind one object. `observe` and `callback` have no storage
 * here: both are read from and written to `local`, so setting them on this object changes what the
 * next `upload` sends and reports.
 */
import type { BatchRecord } from '@app/api/v2/checks/batch.model';
import { LocalCacheTable } from '../../local-cache-table';
import type { LocalBatchs } from './local-batchs';

/** The batches with their stash; only the working table is uploaded. */
export class LocalBatchsCache extends LocalCacheTable<BatchRecord> {
  constructor(
    override readonly local: LocalBatchs,
    cache: LocalBatchs,
  ) {
    super(local, cache);
  }

  get observe() {
    return this.local.observe;
  }
  set observe(rows) {
    this.local.observe = rows;
  }

  get callback() {
    return this.local.callback;
  }
  set callback(callback) {
    this.local.callback = callback;
  }

  upload(...how: Parameters<LocalBatchs['upload']>) {
    return this.local.upload(...how);
  }
}
