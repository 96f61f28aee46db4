/*
 * Puts four map components side by side in a grid, feeds them records made up in the class, and
 * shows the name of the last one selected as the title. Two small builders make the records. Three
 * of the maps share one picture and take positions on it, while the fourth takes longitude and
 * latitude.
 */
import { Component, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { Api } from '@app/api/api';
import { PageHeader } from '@app/widgets/page-header.component';
import type { MapRecord } from '../record/map-record.model';
import { GeoMapComponent } from '../record/geo-map.component';
import { MapViewComponent } from '../record/map-view.component';
import { PicClusterMapComponent } from '../record/pic-cluster-map.component';
import { PicMapComponent } from '../record/pic-map.component';

/**
 * The cast hides that this is a bare GeoJSON feature, with `options` inside the geometry and not
 * among the properties.
 */
const shape = (id: string, name: string, type: string, coordinates: unknown, options = {}): MapRecord =>
  ({ id, name, geoData: { type: 'Feature', properties: {}, geometry: { type, coordinates, options } } }) as MapRecord;

/**
 * A closed rectangle, 60 wide and 40 high, in one ring. The vertical axis is negated because
 * positions on the picture run downwards from 0: `area(40, 60)` reaches from [40, -60] to [100,
 * -100] and ends where it began.
 */
const area = (left: number, top: number) => [
  [
    [left, -top],
    [left + 60, -top],
    [left + 60, -top - 40],
    [left, -top - 40],
    [left, -top],
  ],
];

/** The maps that draw their records themselves. */
@Component({
  selector: 'records-sample',
  imports: [IonContent, GeoMapComponent, MapViewComponent, PageHeader, PicClusterMapComponent, PicMapComponent],
  template: `
    <page-header [title]="selected?.name ?? '记录地图'" />
    <ion-content [scrollY]="false">
      <div class="maps">
        <map-view [pic]="pic" [switch]="true" [markers]="shapes" (onSelected)="selected = $event" />
        <pic-map [pic]="pic" [markers]="points" (onSelected)="selected = $event" />
        <pic-cluster-map [pic]="pic" [markers]="points" (onSelected)="selected = $event" />
        <geo-map [project]="project" [markers]="places" (onSelected)="selected = $event" />
      </div>
    </ion-content>
  `,
  styles: `
    .maps {
      display: grid;
      grid: 1fr 1fr / 1fr 1fr;
      gap: 4px;
      height: 100%;
    }
  `,
})
export default class RecordsSample {
  selected: MapRecord | null = null;
  /**
   * `inject` works here because field initialisers run while Angular constructs the component.
   */
  readonly pic = inject(Api).upload.thumb('site');
  readonly project = { extend: { latitudeAndLongitude: '114.1117,22.631' } };

  readonly shapes = [
    shape('a', '<b>堆场</b>', 'Polygon', area(40, 60)),
    shape('b', '便道', 'LineString', [
      [30, -140],
      [220, -150],
    ]),
    { ...shape('c', '大门', 'Point', [200, -60]), file: true },
    shape('video', '监控', 'Point', [150, -200]),
  ];
  /**
   * Five columns of three points, 50 apart across and 20 apart down. Class 'zb' is column 2, so
   * its row 1 has the id 'zb1', the name '21' and the place [130, -80].
   */
  readonly points = ['wcs', 'jl', 'zb', 'zj', 'iconDiv'].flatMap((className, column) =>
    [0, 1, 2].map((row) =>
      shape(`${className}${row}`, `${column}${row}`, 'Point', [30 + column * 50, -60 - row * 20], { className }),
    ),
  );
  /**
   * Longitude comes first. The ring encloses the position of `project`, 114.1117 by 22.631.
   */
  readonly places = [
    shape('g', '工地', 'Polygon', [
      [
        [114.1, 22.62],
        [114.12, 22.62],
        [114.12, 22.64],
        [114.1, 22.64],
        [114.1, 22.62],
      ],
    ]),
  ];
}
