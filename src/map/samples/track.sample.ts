/*
 * Draws a path of 40 computed points, which arrives half a second after the page was constructed,
 * so the map starts with an empty path and is given a new array later.
 */
import { Component } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { PageHeader } from '@app/widgets/page-header.component';
import { WebMapComponent, type TrackPoint } from '../position/web-map.component';

/** A recorded walk around a site. */
@Component({
  selector: 'track-sample',
  imports: [IonContent, PageHeader, WebMapComponent],
  template: `
    <page-header title="轨迹" />
    <ion-content><div appBaiduMap class="map" [path]="path"></div></ion-content>
  `,
  styles: '.map { height: 500px }',
})
export default class TrackSample {
  path: TrackPoint[] = [];

  constructor() {
    // The angle runs from 0 to 39 / 7, about 5.57, which is less than a full turn, so the oval
    // stays open.
    setTimeout(
      () =>
        (this.path = Array.from({ length: 40 }, (_, index) => ({
          lng: 114.1067 + 0.002 * Math.cos(index / 7),
          lat: 22.6339 + 0.0015 * Math.sin(index / 7),
        }))),
      500,
    );
  }
}
