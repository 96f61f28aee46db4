/*
 * Marks a single result on its drawing. `ngOnInit` sets the picture's address, and once the map
 * reports through `inited` that the drawing has loaded, the result's place becomes one pin. The
 * template renders that pin in a hidden element and hands it to the map through `added`. Without a
 * drawing or a place, the user sees a message instead.
 */
import { Component, ViewChild, inject, type OnInit } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { Api } from '@app/api/api';
import { PointResult, type TargetValuePoint } from '@app/api/v2/checks/batch.model';
import { Dialogs } from '@app/core/dialogs';
import { PageHeader } from '@app/widgets/page-header.component';
import { MapMarkerDirective } from '../markers/map-marker.directive';
import { MapMarkersDirective } from '../markers/map-markers.directive';
import { placeOf } from '../raster/drawing-plane';
import { DrawingPin, type Pin } from './drawing-pin.component';

type Result = Pick<TargetValuePoint, 'drawingId' | 'geomeryPointId' | 'lat' | 'lng' | 'dataType' | 'result' | 'id'>;

/** Shows where on its drawing a result was recorded. */
@Component({
  selector: 'in-situ-drawing',
  imports: [DrawingPin, IonContent, MapMarkerDirective, MapMarkersDirective, PageHeader],
  template: `
    <page-header title="原位标注图" />
    <ion-content [scrollY]="false">
      <div hidden>
        @for (marker of markers; track marker) {
          <drawing-pin
            [marker]="marker"
            [mapMarker]="marker"
            (added)="map.add($event)"
            (removed)="map.remove($event)"
          />
        }
      </div>
      <div map-markers [pic]="pic" [online]="true" (inited)="inited($event)"></div>
      @if (!pic) {
        <p>没有图纸</p>
      }
    </ion-content>
  `,
  styles: `
    p {
      position: absolute;
      inset: 40% 0 auto;
      margin: 0;
      text-align: center;
      pointer-events: none;
    }
  `,
})
export default class InSituDrawingPage implements OnInit {
  /**
   * Has to be set before `ngOnInit`, which reads it at once.
   */
  maps!: Result;
  pic = '';
  /**
   * Stays empty until the drawing has loaded, so no pin is handed to `map.add` before that.
   */
  markers: Pin[] = [];

  @ViewChild(MapMarkersDirective) readonly map!: MapMarkersDirective;

  private readonly api = inject(Api);
  private readonly dialogs = inject(Dialogs);

  ngOnInit(): void {
    const { drawingId } = this.maps;
    if (drawingId) this.pic = this.api.upload.thumb(drawingId);
  }

  inited(isLoaded: boolean): void {
    if (!isLoaded) return;
    const place = placeOf(this.maps);
    if (place) this.markers = [pinOf(this.maps, place)];
    else this.dialogs.toast('该记录没有标注位置');
  }
}

/**
 * The anchor is half the size, so the pin's centre lies on the place. Any result but a pass, even
 * a missing one, gets status 1.
 */
const pinOf = (result: Result, latlng: Pin['latlng']): Pin => ({
  id: result.geomeryPointId,
  latlng,
  iconSize: [30, 30],
  iconAnchor: [15, 15],
  dataType: result.dataType,
  tag: { type: 'task', status: result.result === PointResult.Pass ? 2 : 1, val: [result] },
  status: { selected: false, editing: false, current: false },
});
