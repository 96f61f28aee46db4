import { Component, Input } from '@angular/core';
import { DrawingRecords } from './drawing-records';
import type { RecordLayer, RecordLook } from './record-layer';

/** Records on a drawing of the server or of the phone. */
@Component({ selector: 'map-view', template: '', styles: ':host { display: block; height: 100% }' })
export class MapViewComponent extends DrawingRecords {
  /** Offers a smooth and a lossless quality for a drawing of the phone. */
  @Input() switch = false;
  @Input() online = false;

  protected readonly look: RecordLook = { marksFiles: true, tagsRecords: true, widensLines: true, labels: 'areas' };

  protected override options() {
    return { map: { switch: this.switch }, drawing: { online: this.online } };
  }

  protected override show({ layer, bounds }: RecordLayer): void {
    layer!.setStyle({ fillOpacity: 0.2 });
    setTimeout(() => {
      if (this.map!.map.hasLayer(layer!) && bounds.isValid()) this.map!.map.fitBounds(bounds, { padding: [15, 15] });
    }, 500);
  }
}
