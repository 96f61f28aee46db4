import type { Api } from '@app/api/api';
import type { MatterRecord, TargetValuePoint } from '@app/api/v2/batch.model';
import type { LibraryRecord, LibraryTarget } from '@app/api/v2/library.model';
import type { Region } from '@app/api/v2/region.model';
import { Velmor } from '../../velmor';
import { LocalCacheTable } from '../local-cache-table';
import { LocalBatchsCache } from '../models/local-batchs-cache';
import { LocalBiz512 } from './local-biz512';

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

/** Problems found on site. Each is a batch of its own with one check, waiting for its upload or put aside. */
export abstract class LocalBizProblems extends LocalBiz512 {
  readonly batchsEx = new LocalBatchsCache(this.batchs, this.stashBatchs);
  readonly mattersEx = new LocalCacheTable<ProblemMatter>(this.matters, this.stashMatters);

  constructor(api: Api, enterpriseId: string, regionId: string, type: number) {
    super(api, enterpriseId, regionId, type);
    this.config.constructionUser = true;
  }

  override getBatchId(): string {
    return Velmor.uuid();
  }

  /** A problem without a target has its photos with its answers. */
  protected override idsOf(matter: ProblemMatter): string[] {
    return [...super.idsOf(matter), matter._value?.groupId ?? ''].filter(Boolean);
  }
}
