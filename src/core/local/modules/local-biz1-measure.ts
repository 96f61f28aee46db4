/*
 * Configures the inherited measuring module for one batch type with project regions, its own
 * prompts and the full-check flag.
 */
import type { Api } from '@app/api/api';
import { BatchType } from '@app/api/v2/batch.model';
import { RegionType } from '@app/api/v2/region.model';
import { LocalMeasure } from './local-measure';

/** The actual measurement (实测实量) of buildings. */
export class LocalBiz1Measure extends LocalMeasure {
  constructor(api: Api, enterpriseId: string, regionId: string) {
    const type = BatchType.Measurement;
    super(api, enterpriseId, regionId, type, 'biz1', type, RegionType.Project);
    // The base constructor has to run first, as `libraries` comes from it.
    this.libraries.name = '请选择指标';
    this.libraries.categories.name = '请选择分项';
    this.checkfull = true;
  }
}
