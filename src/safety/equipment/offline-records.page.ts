/*
 * Lists what was recorded in a region and opens a record again in the check page. A record's batch
 * and matter share one id, so the id of the tapped item finds both. Together with the library and
 * the region they make a check input like that of a new acceptance, and `init` marks it as a saved
 * one.
 */
import { Component, inject } from '@angular/core';
import { forkJoin } from 'rxjs';
import { Api } from '@app/api/api';
import type { PackageRegion } from '@app/core/local/packages/package.model';
import { Navigator } from '@app/core/navigator';
import { toast } from '@app/core/toast';
import { Velmor } from '@app/core/velmor';
import { findRegionPath, pathName, type RecordedItem } from '@app/widgets/offline/records/recorded-items';
import { RegionRecords } from '@app/widgets/offline/records/region-records.component';
import { checkInput } from './check-input';
import { LocalBiz524288Packages } from './store/local-biz524288-packages';

/**
 * Ids longer than this belong to a part below the stage: 25 characters name a part, exactly 20 the
 * stage itself.
 */
const STAGE_LENGTH = 20;

/** The equipment acceptances recorded in one region, by days. */
@Component({
  selector: 'offline-records',
  imports: [RegionRecords],
  template: `
    <region-records [region]="region" [locals]="locals" (selected)="open($event)" />
  `,
})
export default class OfflineRecordsPage {
  region!: PackageRegion;

  readonly locals = new LocalBiz524288Packages(inject(Api), Velmor.enterpriseId);
  private readonly nav = inject(Navigator);

  open({ id: batchId = '', libraryId }: RecordedItem): void {
    const local = this.locals.getItem(this.region.id);
    const records = [local.batchs.get(batchId), local.matters.get(batchId)] as const;
    forkJoin([...records, local.libraries.findAll(), local.regions.findAll()]).subscribe({
      next: ([batch, matter, libraries, regions]) => {
        // The library is looked up by the id in the matter. If the matter is missing or has no
        // library, nothing is found and the check below stops the opening.
        const library = libraries.find(({ id }) => id === matter?.libraries[0]?.libraryId);
        if (!batch || !matter || !library) return toast('记录或工序库不完整，无法打开');
        const isPart = batch.regionId.length > STAGE_LENGTH;
        const name = pathName(findRegionPath(batch.regionId, regions));
        const region = isPart ? { id: batch.regionId, name } : this.region;
        // `data` carries the part, but `region` stays that of the package, because the check page
        // opens its local tables by it.
        this.nav.push(() => import('./dangerous-new-device-check.page'), {
          data: checkInput(local, region, library, { batch, matter }),
          region: { id: this.region.id },
          init: { regionId: region.id, libraryId, batchId },
        });
      },
      error: Velmor.error(() => toast('加载失败')),
    });
  }
}
