/*
 * Shows the recorded targets of one region in the shared records component, which also gets the
 * package store. A tapped target is turned into the start of a selection. As a modal the page
 * answers with it, and the measurement page behind goes there; otherwise it opens that page
 * itself.
 */
import { Component, inject } from '@angular/core';
import { Api } from '@app/api/api';
import { stageOf } from '@app/api/region-ids';
import type { PackageRegion } from '@app/core/local/packages/package.model';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import type { RecordedItem } from '@app/widgets/offline/records/recorded-items';
import { RegionRecords } from '@app/widgets/offline/records/region-records.component';
import { LocalBiz1MeasurePackages } from '../store/local-biz1-measure-packages';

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
  /**
   * Left out when the records of another package are listed from the package list.
   */
  title?: string;
  /** The page answers with the tapped target and opens nothing. */
  isPop?: boolean;

  readonly locals = new LocalBiz1MeasurePackages(inject(Api), Velmor.enterpriseId);
  private readonly nav = inject(Navigator);

  /**
   * Missing ids become empty strings, so the selection has all three fields.
   */
  open({ regionId = '', libraryId = '', id: targetId }: RecordedItem): void {
    const init = { regionId, libraryId, targetId };
    // The record may lie in a region deep inside the package, so the page is opened with the
    // stage, while init keeps the exact region.
    if (this.isPop) this.nav.close(init);
    else this.nav.push(() => import('./measure-offline-region.page'), { region: { id: stageOf(regionId) }, init });
  }
}
