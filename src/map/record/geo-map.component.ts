/*
 * Draws records on a geographic map centred on a project's position. The base class has `start`
 * make the map once the library is there; `start` then makes a record layer for it and draws what
 * `markers` holds by then, while later changes of `markers` redraw on the same map. The record
 * layer calls back outside Angular's zone, so both outputs enter it again before they emit.
 */
import { Component, EventEmitter, Input, Output, type OnChanges, type SimpleChanges } from '@angular/core';
import type { Project } from '@app/api/v2/organisation/region.model';
import { readLatLng } from '../coordinates/position-text';
import { RasterMapHost } from '../raster-map-host';
import type { MapRecord } from './map-record.model';
import { RecordLayer } from './record-layer';

/** Records on a map around a project. */
@Component({ selector: 'geo-map', template: '', styles: ':host { display: block; height: 100% }' })
export class GeoMapComponent extends RasterMapHost implements OnChanges {
  @Input() project?: Pick<Project, 'extend'>;
  @Input() markers?: MapRecord[] | null;
  @Output() readonly onSelected = new EventEmitter<MapRecord | null>();
  /** Each record before it is drawn. */
  @Output() readonly onFilter = new EventEmitter<MapRecord>();

  private records?: RecordLayer;

  ngOnChanges({ markers }: SimpleChanges): void {
    if (markers && this.markers) this.randerMarkers();
  }

  randerMarkers(): void {
    const { map, records } = this;
    // Before `start` has run there is nothing to draw on; `start` calls this again at its end.
    if (!map || !records) return;
    this.zone.runOutsideAngular(() =>
      records.draw(this.markers ?? [], (drawn) => {
        const geometry = drawn[0]?.geoData!.geometry;
        // Only a lone point moves the view. GeoJSON puts longitude first and Leaflet latitude, so
        // [116, 39] flies to [39, 116].
        if (drawn.length !== 1 || geometry?.type !== 'Point') return;
        const [longitude, latitude] = geometry.coordinates;
        map.flyTo([latitude, longitude], 12);
      }),
    );
  }

  protected override start(): void {
    const center = readLatLng(this.project?.extend?.latitudeAndLongitude);
    this.map = this.rmap.map(this.host, { zoom: 12, ...(center && { center }) });
    this.records = new RecordLayer(
      this.rmap.raster!,
      this.map,
      { marksFiles: true, tagsRecords: true, labels: 'areas' },
      {
        select: (record) => this.zone.run(() => this.onSelected.emit(record)),
        filter: (record) => this.zone.run(() => this.onFilter.emit(record)),
      },
    );
    this.randerMarkers();
  }
}
