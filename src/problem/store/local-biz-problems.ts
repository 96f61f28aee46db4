import type { Api } from '@app/api/api';
import type { MatterRecord, TargetValuePoint } from '@app/api/v2/checks/batch.model';
import type { LibraryRecord, LibraryTarget } from '@app/api/v2/checks/library.model';
import type { Region } from '@app/api/v2/organisation/region.model';
import { LocalCacheTable } from '@app/core/local/local-cache-table';
import { LocalBatchsCache } from '@app/core/local/models/checks/local-batchs-cache';
import { Velmor } from '@app/core/velmor';
import { LocalBiz512 } from '@app/measure/store/local-biz512';

/** The check of a problem, with copies of what the user chose. */
export interface ProblemMatter extends MatterRecord {
  region?: Region;
  /** 1 for a common problem, 2 for an urgent one. */
  level?: number;
  _target?: LibraryTarget[];
  _library?: LibraryRecord[];
  /** The answers; the only ones of a problem that is put aside before its target is chosen. */
  _value?: Partial<TargetValuePoint>;
  /** It holds the problems at all pins of its region, and is edited on the drawing. */
  _pins?: boolean;
}

/** A new problem is put aside first, so users look for it in the upload. */
export const STASH_STAYS = '已暂存的问题需先打开并保存，才能上传';

/** Problems found on site. Each is a batch of its own with one check, waiting for its upload or put aside. */
export abstract class LocalBizProblems extends LocalBiz512 {
  readonly batchsEx = new LocalBatchsCache(this.batchs, this.stashBatchs);
  readonly mattersEx = new LocalCacheTable<ProblemMatter>(this.matters, this.stashMatters);

  override readonly nothingWaits = STASH_STAYS;

  constructor(api: Api, enterpriseId: string, regionId: string, type: number) {
    super(api, enterpriseId, regionId, type);
    this.config.constructionUser = true;
  }

  override getBatchId(): string {
    return Velmor.uuid();
  }
}
