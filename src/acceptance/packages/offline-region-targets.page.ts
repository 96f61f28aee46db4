import { Component, inject } from '@angular/core';
import { Api } from '@app/api/api';
import { parentOf, stageOf } from '@app/api/region-ids';
import { RegionType } from '@app/api/v2/organisation/region.model';
import type { PackageRegion } from '@app/core/local/packages/package.model';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import type { RecordedItem } from '@app/widgets/offline/records/recorded-items';
import { RegionRecords } from '@app/widgets/offline/records/region-records.component';
import { LocalBiz16384Packages } from '../store/local-biz16384-packages';

/** The works whose parts are picked on a map: a batch there opens at the region above its own. */
const MAPPED_WORKS = RegionType.Anchor | RegionType.Pile | RegionType.Outdoor | RegionType.Basement;

/** The batches recorded in one region, and their upload. */
@Component({
  selector: 'offline-region-targets',
  imports: [RegionRecords],
  template: `
    <region-records [region]="region" [title]="title" [locals]="locals" (selected)="open($event)" />
  `,
})
export default class OfflineRegionTargetsPage {
  region!: PackageRegion;
  title?: string;
  /** The page answers with the tapped batch and opens nothing. */
  isPop?: boolean;

  readonly locals = new LocalBiz16384Packages(inject(Api), Velmor.enterpriseId);
  private readonly nav = inject(Navigator);

  open({ regionId: real = '', libraryId = '', regionType }: RecordedItem): void {
    const regionId = (regionType ?? 0) & MAPPED_WORKS ? parentOf(real) : real;
    const init = { regionId, libraryId, regionType, real };
    if (this.isPop) this.nav.close(init);
    else this.nav.push(() => import('../entry/acceptance-batch-entry.page'), { region: { id: stageOf(real) }, init });
  }
}
