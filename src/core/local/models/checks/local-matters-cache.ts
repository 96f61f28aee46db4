/*
 * Joins the working table of checks with its stash and forwards `observe` and `upload` to the
 * former. `workingFields` and `shared` are not forwarded, so they have to be set on `local`
 * itself.
 */
import type { MatterRecord } from '@app/api/v2/checks/batch.model';
import { LocalCacheTable } from '../../local-cache-table';
import type { LocalMatters } from './local-matters';

/** The checks with their stash; only the working table is uploaded. */
export class LocalMattersCache extends LocalCacheTable<MatterRecord> {
  constructor(
    override readonly local: LocalMatters,
    cache: LocalMatters,
  ) {
    super(local, cache);
  }

  get observe() {
    return this.local.observe;
  }
  set observe(rows) {
    this.local.observe = rows;
  }

  upload(...how: Parameters<LocalMatters['upload']>) {
    return this.local.upload(...how);
  }
}
