/*
 * Draws one extruded building on a vector map and frames it. The map arrives through the layout
 * directive's `inited` event and is kept, so that a later change of the input can run the same
 * drawing again. Both ways end in `inited`, which colours two layers from the feature's own
 * properties, fills the `project-building` source and fits the view to the same converted shape.
 */
import { Component, inject, Input, ViewChild, type OnChanges } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import type { Feature, FeatureCollection } from 'geojson';
import type { GeoJSONSource, Map as VectorMap } from 'maplibre-gl';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { CoordUtils } from '@app/map/coordinates/coord-utils';
import { MapLayoutGlDirective } from '@app/map/layout/map-layout-gl.directive';
import { PageHeader } from '@app/widgets/page-header.component';

/** A building as a volume on the vector map, with the part that is built inside it. */
@Component({
  selector: 'building-map-modal',
  imports: [IonContent, MapLayoutGlDirective, PageHeader],
  template: `
    <page-header [title]="title" (back)="dismiss()" />
    <ion-content [scrollY]="false"><div map-layout-gl [timeout]="300" (inited)="inited($event)"></div></ion-content>
  `,
  styles: `
    [map-layout-gl] {
      height: 100%;
      background: #a3ccff;
    }
  `,
})
export default class BuildingMapModalComponent implements OnChanges {
  /** With `color`, `height` and `base_height`, and for the built part `color1` and `progress`. */
  @Input() geoJSON?: Feature;
  title = '';

  @ViewChild(MapLayoutGlDirective) private readonly mapLayout!: MapLayoutGlDirective;

  private readonly nav = inject(Navigator);
  private map?: VectorMap;

  ngOnChanges(): void {
    // Until the layout has handed over its map there is nothing to draw on; its event then draws
    // whatever the input holds by that time.
    if (this.geoJSON && this.map) this.inited(this.map);
  }

  inited(map: VectorMap): void {
    this.map = map;
    map.setPaintProperty('project-area-building', 'fill-extrusion-color', ['get', 'color']);
    map.setPaintProperty('project-area-building-progress', 'fill-extrusion-color', ['get', 'color1']);
    // The same input can be drawn more than once, so the conversion gets a copy and each run
    // starts from the unconverted coordinates. Without a feature the collection is empty.
    const features = this.geoJSON ? [new CoordUtils().trans(Velmor.copy(this.geoJSON, true))] : [];
    const building: FeatureCollection = { type: 'FeatureCollection', features };
    map.getSource<GeoJSONSource>('project-building')?.setData(building);
    this.mapLayout.fitBounds(building, { padding: 120, animate: false });
  }

  dismiss(): void {
    this.nav.close();
  }
}
