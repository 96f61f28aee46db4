import { Component, inject } from '@angular/core';
import { Api } from '@app/api/api';
import { stageOf } from '@app/api/region-ids';
import { BatchType } from '@app/api/v2/batch.model';
import { LocalBiz1MeasurePackages } from '@app/core/local/modules/local-biz1-measure-packages';
import type { PackageRegion } from '@app/core/local/modules/package.model';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { entryPages } from '@app/widgets/offline/entry-pages';
import type { RecordedItem } from '@app/widgets/offline/recorded-items';
import { RegionRecords } from '@app/widgets/offline/region-records.component';

/** The targets measured in one region, and their upload. */
@Component({
  selector: 'offline-target-list',
  imports: [RegionRecords],
  template: `
    <region-records [region]="region" [title]="title" [locals]="locals" (selected)="open($event)" />
  `,
})
export default class OfflineTargetListPage {
  region!: PackageRegion;
  title?: string;
  /** The page answers with the tapped target and opens nothing. */
  isPop?: boolean;

  readonly locals = new LocalBiz1MeasurePackages(inject(Api), Velmor.enterpriseId);
  private readonly nav = inject(Navigator);

  open({ regionId = '', libraryId = '', id: targetId }: RecordedItem): void {
    const init = { regionId, libraryId, targetId };
    if (this.isPop) this.nav.close(init);
    else this.nav.push(entryPages[BatchType.Measurement], { region: { id: stageOf(regionId) }, init });
  }
}
