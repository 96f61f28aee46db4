/*
 * Sets up a measuring store that offers only libraries with a target tagged 日常检查, with its own
 * prompts and shared checks.
 */
import type { Api } from '@app/api/api';
import { BatchType } from '@app/api/v2/checks/batch.model';
import { RegionType } from '@app/api/v2/organisation/region.model';
import { LocalMeasure } from '@app/core/local/modules/local-measure';
import { SharedChecks } from '@app/core/local/modules/shared-checks';

/** The daily check: it records among the measurements, on the libraries that have targets for it. */
export class LocalDailyCheck extends LocalMeasure {
  readonly targetTag = '日常检查';

  constructor(
    api: Api,
    enterpriseId: string,
    regionId: string,
    model = 'biz1',
    batchType: number = BatchType.Measurement,
  ) {
    super(api, enterpriseId, regionId, BatchType.Measurement, model, batchType, RegionType.Project);
    this.libraries.name = '请选择指标';
    this.libraries.categories.name = '请选择分项';
    this.matters.shared = new SharedChecks(this);
    // Missing targets or tags give undefined, which leaves the library out. The caller's own test
    // runs only on libraries that have the tag, so it can narrow the choice but not widen it.
    this.libraries.filter = (test) => (library, index, libraries) =>
      library.targets?.some(({ tags }) => tags?.includes(this.targetTag)) && (!test || test(library, index, libraries));
  }
}
