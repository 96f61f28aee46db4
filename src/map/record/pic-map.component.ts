import { Component } from '@angular/core';
import { DrawingRecords } from './drawing-records';
import type { RecordLayer, RecordLook } from './record-layer';

/** Records on a drawing of the server, named points as labelled circles. */
@Component({ selector: 'pic-map', template: '', styles: ':host { display: block; height: 100% }' })
export class PicMapComponent extends DrawingRecords {
  protected readonly look: RecordLook = { circles: true, labels: 'all' };

  protected override show({ bounds }: RecordLayer): void {
    if (bounds.isValid()) this.map!.map.fitBounds(bounds, { padding: [15, 15] });
  }
}
