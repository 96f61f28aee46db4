/*
 * Configures the shared mosaic page with tabs for processes and floor stack, where the first batch
 * of a place is judged alone and a building without a progress report gets no mosaic.
 */
import { Component } from '@angular/core';
import { parentOf } from '@app/api/region-ids';
import { RegionType } from '@app/api/v2/organisation/region.model';
import { FloorMosaicPage, floorMosaicParts, standardTabs, type Edition } from './floor-mosaic-page';
import { firstBatch } from './floor-mosaics';

/** The client edition's progress of a building: processes and floor stack, no measurements. */
@Component({
  selector: 'jx-mosaic-report',
  imports: floorMosaicParts,
  templateUrl: './floor-mosaic-page.html',
  styleUrl: './floor-mosaic-page.css',
})
export default class JxMosaicReportComponent extends FloorMosaicPage {
  readonly types = standardTabs;

  /**
   * `isStacked` is left out, so the stack shows all floors. A saved empty choice doesn't open the
   * filter again.
   */
  protected readonly edition: Edition = {
    stageOf: parentOf,
    buildingTypes: RegionType.Building,
    floorTypes: RegionType.Floor | RegionType.Room,
    rule: firstBatch,
    needsProgress: true,
    needsProcesses: false,
  };
}
