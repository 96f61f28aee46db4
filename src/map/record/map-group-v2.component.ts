/*
 * Loads the shapes of one group on a drawing and hands them, with the drawing's address, to the
 * map view. The view calls back before it draws each record, which is when the stored shape is
 * turned into the feature that gets drawn. Once the view reports on the drawing, the map flies to
 * the whole of it.
 */
import { Component, EventEmitter, Input, Output, ViewChild, inject, type OnChanges } from '@angular/core';
import type { Subscription } from 'rxjs';
import { Api } from '@app/api/api';
import type { DrawingGeometry } from '@app/api/v2/files/drawing.model';
import { notLoaded } from '@app/widgets/loading/not-loaded';
import { readFeature } from '../home/project-shapes';
import type { SheetLoadEvent } from '../raster/drawing-map';
import { WHOLE_DRAWING } from '../raster/drawing-plane';
import type { MapRecord } from './map-record.model';
import { MapViewComponent } from './map-view.component';

export type GeometryMarker = DrawingGeometry & MapRecord;

/** A drawing of the server with the shapes of one group. */
@Component({
  selector: 'map-group-v2',
  imports: [MapViewComponent],
  template: `
    <map-view
      [pic]="pic"
      [markers]="markers"
      [online]="online"
      (onSelected)="onSelected.emit($any($event))"
      (onFilter)="filter($any($event))"
      (onPicLoad)="picLoad($event)"
    />
  `,
  styles: ':host { display: block; height: 100% }',
})
export class MapGroupV2Component implements OnChanges {
  /** The drawing's file. */
  @Input() uniqueId?: string;
  @Input() group?: string;
  @Input() online = false;
  @Output() readonly onSelected = new EventEmitter<GeometryMarker | null>();
  @Output() readonly onFilter = new EventEmitter<GeometryMarker>();
  @Output() readonly onPicLoad = new EventEmitter<SheetLoadEvent>();

  pic?: string;
  markers?: GeometryMarker[];

  @ViewChild(MapViewComponent) mapView?: MapViewComponent;

  private readonly api = inject(Api);
  private loading?: Subscription;

  ngOnChanges(): void {
    const { uniqueId, group } = this;
    // With either missing, the drawing and shapes shown before stay.
    if (!uniqueId || !group) return;
    this.pic = this.api.upload.thumb(uniqueId);
    // An answer for the earlier drawing or group must not replace the newer one.
    this.loading?.unsubscribe();
    this.loading = this.api.drawings.query(uniqueId, group).subscribe({
      next: (records) =>
        (this.markers = records.map((record) => ({ ...record, name: record.aliasName }) as GeometryMarker)),
      error: notLoaded(),
    });
  }

  /** The element's size has changed. */
  invilde(): void {
    this.mapView?.invalidateSize();
  }

  filter(record: GeometryMarker): void {
    // The record layer reads `geoData` right after this event, so it is set here, before listeners
    // can change it.
    record.geoData = readFeature(record);
    this.onFilter.emit(record);
  }

  picLoad(event: SheetLoadEvent): void {
    this.onPicLoad.emit(event);
    // The event comes from this view's own map, so both exist by now.
    this.mapView!.map!.map.flyToBounds(WHOLE_DRAWING);
  }
}
