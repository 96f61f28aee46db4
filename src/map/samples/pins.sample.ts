/*
 * Tries out many pins on one drawing. When the map reports through `inited` that the drawing has
 * loaded or failed, the pins are made; Angular renders their elements in a hidden block, and what
 * each one emits goes to the map directive through `added` and is taken back through `removed`.
 * The page title shows the outcome of loading and then the latest operation on a pin.
 */
import { Component, ViewChild, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { Api } from '@app/api/api';
import { PageHeader } from '@app/widgets/page-header.component';
import { MapMarkerDirective } from '../markers/map-marker.directive';
import type { IMapMarker, MapOperateEvent } from '../markers/map-marker.model';
import { MapMarkersDirective } from '../markers/map-markers.directive';

/** A drawing with many pins. */
@Component({
  selector: 'pins-sample',
  imports: [IonButton, IonContent, MapMarkerDirective, MapMarkersDirective, PageHeader],
  template: `
    <page-header [title]="last">
      <ion-button [disabled]="!markers.length" (click)="toggle()">移动</ion-button>
    </page-header>
    <ion-content [scrollY]="false">
      <div hidden>
        @for (marker of markers; track marker.id) {
          <div class="pin" [mapMarker]="marker" (added)="map.add($event)" (removed)="map.remove($event)">
            {{ marker.id }}
          </div>
        }
      </div>
      <div map-markers [pic]="pic" [online]="true" (inited)="place($event)" (operate)="operate($event)"></div>
    </ion-content>
  `,
  styles: `
    .pin {
      width: 30px;
      border-radius: 50%;
      background: var(--green);
      color: #fff;
      font-size: 14px;
      line-height: 30px;
      text-align: center;
    }
  `,
})
export default class PinsSample {
  drawing = 'floor';
  count = 500;
  markers: IMapMarker[] = [];
  last = '图纸点位';

  @ViewChild(MapMarkersDirective) readonly map!: MapMarkersDirective;

  private readonly api = inject(Api);

  get pic(): string {
    return this.api.upload.thumb(this.drawing);
  }

  place(isLoaded: boolean): void {
    this.last = isLoaded ? '图纸点位' : '加载图纸失败';
    // Rows of 25: index 27 lies in row 1, column 2, at latitude -10 - 12 = -22 and longitude 8 +
    // 20 = 28.
    this.markers = Array.from({ length: this.count }, (_, index) => ({
      id: String(index + 1),
      latlng: [-10 - Math.floor(index / 25) * 12, 8 + (index % 25) * 10],
      tag: {},
      // Only the first can be moved.
      layer: index ? 'green' : undefined,
    }));
  }

  toggle(): void {
    // The button is disabled while there are no pins, so the first one exists.
    this.map.edit(this.markers[0]);
  }

  operate({ cmd, marker }: MapOperateEvent): void {
    // The joined numbers read like -22.0,28.0.
    this.last = `${cmd} ${marker.id ?? ''} ${marker.latlng.map((degrees) => degrees.toFixed(1))}`;
  }
}
