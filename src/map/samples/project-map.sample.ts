/*
 * Loads the projects of the enterprise when the page starts and turns those with a readable
 * position into markers. The same array feeds a hidden list, which renders an element under the id
 * of its marker, and the map directive beside it. Selecting a marker changes the title, and a
 * click on a cluster appends its view to a list.
 */
import { Component, ViewChild, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { Api } from '@app/api/api';
import { Velmor } from '@app/core/velmor';
import { PageHeader } from '@app/widgets/page-header.component';
import { readLatLng } from '../coordinates/position-text';
import type { HomeMarker } from '../layout/home-marker.model';
import { MapLayout2Directive, type MapView } from '../layout/map-layout.directive';
import { MapRefDirective } from '../layout/map-ref.directive';

/** The projects of the sample site, clustered. */
@Component({
  selector: 'project-map-sample',
  imports: [IonButton, IonContent, MapLayout2Directive, MapRefDirective, PageHeader],
  template: `
    <page-header [title]="selected?.name ?? '项目地图'">
      <ion-button (click)="map.refresh()">刷新</ion-button>
    </page-header>
    <ion-content [scrollY]="false">
      <div hidden>
        @for (marker of markers; track marker.id) {
          <div class="progress-box" [mapRef]="marker.id">
            <div class="name">{{ marker.name }}</div>
          </div>
        }
      </div>
      <div map-layout2 [markers]="markers" (onSelected)="selected = $event" (clusterclick)="views.push($event)"></div>
    </ion-content>
  `,
})
export default class ProjectMapSample implements OnInit {
  markers: HomeMarker[] = [];
  selected: HomeMarker | null = null;
  readonly views: (MapView | null)[] = [];

  /**
   * Set once the view has been rendered, so it must not be read in `ngOnInit`; the refresh button
   * can use it.
   */
  @ViewChild(MapLayout2Directive) readonly map!: MapLayout2Directive;

  private readonly api = inject(Api);

  ngOnInit(): void {
    this.api.regions.projects(Velmor.enterpriseId, null, 'extends').subscribe((projects) => {
      this.markers = projects.flatMap(({ id, name, status, extend }) => {
        // A project without a readable position becomes an empty array, which `flatMap` drops. The
        // others stay in the list, but `show` is true for status 2 alone.
        const latlng = readLatLng(extend?.latitudeAndLongitude);
        return latlng ? [{ id, name, latlng, show: status === 2 }] : [];
      });
    });
  }
}
