/*
 * Adapts the local store of measurements to businesses that assign regions to people. It adds a
 * table of these members, shares it with the user lists, and sets which region types are public,
 * hidden or counted as buildings. It also keeps a matter from getting the same library twice for
 * one region.
 */
import type { Api } from '@app/api/api';
import type { LibraryValueRecord, MatterRecord } from '@app/api/v2/checks/batch.model';
import { PUBLIC_WORKS, RegionType, STAGE_WORKS } from '@app/api/v2/organisation/region.model';
import { LocalTable } from '@app/core/local/local-table';
import type { DivisionMember } from '@app/core/local/models/regions/local-partner-users';
import { LocalMeasure } from '@app/core/local/modules/local-measure';
import type { Place } from '@app/core/local/modules/measure-records';

const HIDDEN_REGIONS = 43006976;
const BUILDINGS = STAGE_WORKS | 65536 | RegionType.Anchor | RegionType.FoundationPit;

/** A business whose acceptance names the people to whom the units have given regions. */
export class LocalBiz extends LocalMeasure {
  /**
   * Named after the region, so each has its own table. The initializer runs after `super`, when
   * `regionId` is set.
   */
  readonly divideMembers = new LocalTable<DivisionMember>(`dividembs${this.regionId}`);

  constructor(
    api: Api,
    enterpriseId: string,
    regionId: string,
    libType: number,
    model: string,
    batchType: number,
    regionType: number,
    regionTypes?: number,
  ) {
    super(api, enterpriseId, regionId, libType, model, batchType, regionType, regionTypes);
    this.config.publicRegionType = PUBLIC_WORKS | RegionType.FoundationPit | RegionType.Municipal;
    this.regionCtrl.hiddenTypes = HIDDEN_REGIONS;
    this.libraryCategoryCtrl.buildingTypes = BUILDINGS;
    // Adds bits to those already set, and needs `publicRegionType` from above.
    this.remoteValues.partType |= this.config.publicRegionType;
    // One and the same table for both, so they read the same members.
    this.constructionUser.divideMembers = this.superUser.divideMembers = this.divideMembers;
  }

  override newLibraryValue(
    matter: MatterRecord,
    region: Place,
    libraryId: string,
    categoryId?: string,
  ): LibraryValueRecord {
    // An entry is reused only if library and region both match; the same library in another region
    // gets its own.
    const known = matter.libraries.find((one) => one.libraryId === libraryId && one.regionId === region.id);
    return known ?? super.newLibraryValue(matter, region, libraryId, categoryId, '');
  }
}
