import type { Api } from '@app/api/api';
import { BatchType, type LibraryValueRecord, type TargetValueRecord } from '@app/api/v2/checks/batch.model';
import type { Place } from '@app/core/local/modules/measure-records';
import { LocalSafetyCheck } from '../check-items/local-safety-check';

/** The monthly dust-control check (扬尘治理月检) of one region. */
export class LocalSixPercent extends LocalSafetyCheck {
  constructor(api: Api, enterpriseId: string, regionId: string) {
    super(api, enterpriseId, regionId, BatchType.SixPercentCheck, `biz${BatchType.SixPercentCheck}`);
  }

  /** A library value has one entry for a target, whatever its region. */
  override newTargetValue(
    library: LibraryValueRecord,
    region: Place,
    targetId: string,
    unitId?: string,
    unitName?: string,
  ): TargetValueRecord {
    const known = library.targets.find((one) => one.targetId === targetId);
    return known ?? super.newTargetValue(library, region, targetId, unitId, unitName);
  }
}
