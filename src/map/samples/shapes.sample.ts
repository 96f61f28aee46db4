/*
 * Shows two maps, one above the other. On the upper one the buttons start a tool that draws a line
 * or an area in red, and the finished shape stays on the map. The lower one gets two square
 * outlines and, once it reports that it is ready, a marker whose element is added to it and
 * removed from it through events.
 */
import { Component, ViewChild, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import type L from 'leaflet';
import { Api } from '@app/api/api';
import { PageHeader } from '@app/widgets/page-header.component';
import { MapService } from '../map-service';
import { MapMarkerDirective } from '../markers/map-marker.directive';
import type { IMapMarker } from '../markers/map-marker.model';
import { MapMarkersDirective, type OutlineFeature } from '../markers/map-markers.directive';

/**
 * The south-west corner is fixed and `size` is in degrees: 0.002 reaches to [114.112, 22.632].
 * `more` is spread last, so its keys land beside `geometry`, not in `properties`, and would
 * replace a key of the same name.
 */
const square = (size: number, more: object): OutlineFeature =>
  ({
    type: 'Feature',
    properties: { height: 30, base_height: 0 },
    geometry: {
      type: 'Polygon',
      coordinates: [
        [
          [114.11, 22.63],
          [114.11 + size, 22.63],
          [114.11 + size, 22.63 + size],
          [114.11, 22.63 + size],
          [114.11, 22.63],
        ],
      ],
    },
    ...more,
  }) as OutlineFeature;

/** Lines and areas drawn on a drawing, and the outlines of a region on the map with a marker. */
@Component({
  selector: 'shapes-sample',
  imports: [IonButton, IonContent, MapMarkerDirective, MapMarkersDirective, PageHeader],
  template: `
    <page-header title="图形">
      <ion-button (click)="draw('Polyline')">线</ion-button>
      <ion-button (click)="draw('Polygon')">面</ion-button>
    </page-header>
    <ion-content [scrollY]="false">
      <div class="half"><div #drawing="mapMarkers" map-markers [pic]="pic" [online]="true"></div></div>
      <div class="half">
        <div #world="mapMarkers" map-markers [isMap]="true" [geometry]="outlines" (inited)="markers = [marker]"></div>
      </div>
      <div hidden>
        @for (one of markers; track one.id) {
          <span [mapMarker]="one" (added)="world.add($event)" (removed)="world.remove($event)">点</span>
        }
      </div>
    </ion-content>
  `,
  styles: '.half { height: 50% }',
})
export default class ShapesSample {
  /**
   * Stays empty until the lower map emits `inited`. Filling it earlier would render the marker's
   * element, whose `added` event calls into that map, before the map is ready.
   */
  markers: IMapMarker[] = [];
  /**
   * Latitude comes first here, but longitude first in the coordinates of the outlines.
   */
  readonly marker: IMapMarker = { id: '1', latlng: [22.631, 114.111], tag: {} };
  readonly outlines = [square(0.002, { self: true }), square(0.003, {})];
  readonly pic = inject(Api).upload.thumb('site');

  @ViewChild('drawing') private readonly drawing!: MapMarkersDirective;
  private readonly rmap = inject(MapService);

  draw(tool: 'Polyline' | 'Polygon'): void {
    // `raster` and its drawing tools are read inside the callback, after `getPM` has emitted.
    this.rmap.getPM().subscribe(() => {
      const map = this.drawing.map!.map;
      new this.rmap.raster!.Draw[tool](map as L.DrawMap, { shapeOptions: { stroke: true, color: 'red' } }).enable();
      // The tool hands over the finished layer without adding it to the map, so the shape would
      // vanish without this. `once` ends the listening after one shape.
      map.once('draw:created', (event) => {
        (event as L.DrawEvents.Created).layer.addTo(map);
      });
    });
  }
}
