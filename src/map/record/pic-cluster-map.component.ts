import { Component } from '@angular/core';
import { DrawingRecords } from './drawing-records';
import type { RecordLook } from './record-layer';

/** Named points of four kinds on a drawing of the server, each kind clustered by itself. */
@Component({ selector: 'pic-cluster-map', template: '', styles: ':host { display: block; height: 100% }' })
export class PicClusterMapComponent extends DrawingRecords {
  protected readonly look: RecordLook = { circles: true, clusters: ['wcs', 'jl', 'zb', 'zj'] };
}
