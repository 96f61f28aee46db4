import type { Api } from '@app/api/api';
import { BatchType, type LibraryValueRecord, type MatterRecord, type TargetValueRecord } from '@app/api/v2/batch.model';
import { RegionType } from '@app/api/v2/region.model';
import { LocalMeasure } from './local-measure';
import type { Place } from './measure-records';

/** The acceptance of site equipment, a road of the safety acceptance (安全验收). A check has the id of its batch. */
export class LocalBiz524288 extends LocalMeasure {
  constructor(api: Api, enterpriseId: string, regionId: string) {
    const type = BatchType.SafetyAcceptance;
    super(api, enterpriseId, regionId, type, `biz${type}`, type, RegionType.Project);
    Object.assign(this.config, { constructionUser: true, saveBatchsAndMatter: false });
  }

  /** A check has one entry for a library, whatever its region. */
  getLibraryValue(region: Place, matter: MatterRecord, libraryId: string, categoryId?: string): LibraryValueRecord {
    const known = matter.libraries.find((one) => one.libraryId === libraryId);
    return known ?? this.newLibraryValue(matter, region, libraryId, categoryId, '');
  }

  getTargetValue(library: LibraryValueRecord, region: Place, targetId: string): TargetValueRecord {
    return library.targets.find((one) => one.targetId === targetId) ?? this.newTargetValue(library, region, targetId);
  }
}
