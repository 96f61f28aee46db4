/*
 * Draws a building's outline as one line per face and lets the user choose faces on the map or by
 * chips. `actives` is the state that both show: it is derived from the outline on init, and every
 * change to it is followed by setData(), which writes the faces to the map's source again. The map
 * reports itself through inited(), which adds the labels and draws for the first time.
 */
import { Component, NgZone, ViewChild, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import type { Feature, Polygon } from 'geojson';
import type { GeoJSONSource, Map as VectorMap, MapLayerMouseEvent } from 'maplibre-gl';
import type { DrawingGeometry } from '@app/api/v2/files/drawing.model';
import { Navigator } from '@app/core/navigator';
import { toast } from '@app/core/toast';
import { CoordUtils } from '@app/map/coordinates/coord-utils';
import type { HomeMarker } from '@app/map/layout/home-marker.model';
import { MapLayoutGlDirective } from '@app/map/layout/map-layout-gl.directive';
import { ChoiceMark } from '@app/widgets/form/choice-mark.component';
import { EmptyState } from '@app/widgets/loading/empty-state.component';
import { PageHeader } from '@app/widgets/page-header.component';
import { chosenParts, facesOf, type Face } from './building-faces';

const SOURCE = 'project-building-line';

/** Asks which faces of a building a batch covers, and answers with them or with the whole floor. */
@Component({
  selector: 'measure-batchs-faces',
  imports: [ChoiceMark, EmptyState, IonButton, IonContent, MapLayoutGlDirective, PageHeader],
  template: `
    <page-header title="验收部位" (back)="back()"><ion-button (click)="ok()">确定</ion-button></page-header>
    <ion-content class="plain" [scrollY]="false">
      @if (actives.length) {
        <div class="map" map-layout-gl (inited)="inited($event)" (onSelected)="onSelected($event)"></div>
        <div class="chips">
          <button class="chip" role="checkbox" [attr.aria-checked]="isAllActive()" (click)="toggleAllActive()">
            <choice-mark [checked]="isAllActive()" [several]="true" />
            整层{{ isLJ() ? '(临街)' : '' }}
          </button>
          @for (face of actives; track face.id) {
            <button
              class="chip"
              role="checkbox"
              [class.selected]="face.active"
              [attr.aria-checked]="face.active"
              (click)="toggle($index)"
            >
              <choice-mark [checked]="face.active" [several]="true" />
              {{ face.name }}
            </button>
          }
        </div>
      } @else {
        <empty-state text="此楼栋未画部位" />
      }
    </ion-content>
  `,
  styles: `
    .map {
      height: 60%;
    }
    .chips {
      max-height: 40%;
      overflow-y: auto;
    }
  `,
})
export default class MeasureBatchsFacesComponent implements OnInit {
  /** The building's outline. */
  geo!: Pick<DrawingGeometry, 'geometry'>;
  /** The parts that the batch has so far. */
  checked?: string[];

  /**
   * The order matters: face `id` stands at index `id - 1`, and that index is also the corner at
   * which its edge starts. Filtering or sorting this list would tie faces to the wrong lines.
   */
  actives: Face[] = [];

  @ViewChild(MapLayoutGlDirective) private readonly layout!: MapLayoutGlDirective;
  private readonly nav = inject(Navigator);
  private readonly zone = inject(NgZone);
  private outline!: Feature<Polygon>;
  private map?: VectorMap;

  ngOnInit(): void {
    try {
      // A missing geometry becomes an empty string, on which JSON.parse throws. `actives` then
      // stays empty, so the template creates no map and inited() never meets an undefined outline.
      this.outline = new CoordUtils().trans(JSON.parse(this.geo.geometry ?? ''));
      this.actives = facesOf(this.outline, this.checked);
    } catch {
      // The page says that the building has no outline.
    }
  }

  inited(map: VectorMap): void {
    // Kept before anything is drawn, because setData() looks up the source through this field.
    this.map = map;
    // Outside the zone, the map's own events and frames do not set off Angular's change detection.
    this.zone.runOutsideAngular(() => {
      map.addLayer({
        id: `${SOURCE}-symbol`,
        type: 'symbol',
        source: SOURCE,
        layout: { 'text-field': '{name}', 'symbol-placement': 'line-center', 'text-size': 16 },
        paint: {
          'text-color': 'rgba(250,107,65,1)',
          'text-halo-color': '#fff',
          'text-halo-width': 1,
          'text-halo-blur': 1,
        },
      });
      this.setData();
      map.fitBounds(this.layout.toBounds(this.outline), { padding: 20, animate: false });
    });
  }

  setData(): void {
    const { geometry, properties } = this.outline;
    // An edge runs between two neighbouring corners. Of four faces, face 4 has index 3 and takes
    // corners 3 and 4, the latter being the repeated first point that closes the ring. The face's
    // fields are spread last, so its `name` reaches the label and its `id` reaches onSelected().
    const features = this.actives.map((face, index): Feature => ({
      type: 'Feature',
      properties: { ...properties, ...face },
      geometry: { type: 'LineString', coordinates: geometry.coordinates[0].slice(index, index + 2) },
    }));
    // A chip can be toggled before the map is ready. Nothing is drawn then, and inited() catches
    // up with the current state.
    const source = this.map?.getSource<GeoJSONSource>(SOURCE);
    this.zone.runOutsideAngular(() => source?.setData({ type: 'FeatureCollection', features }));
  }

  onSelected(event: HomeMarker | MapLayerMouseEvent | null): void {
    // An event without features, null included, selects nothing. Of several features under the tap
    // the first one counts.
    const [line] = (event as MapLayerMouseEvent | null)?.features ?? [];
    if (line) this.toggle(line.properties['id'] - 1);
  }

  toggle(index: number): void {
    const face = this.actives[index];
    if (face) face.active = !face.active;
    this.setData();
  }

  isAllActive(): boolean {
    return this.actives.every(({ active }) => active);
  }

  toggleAllActive(): void {
    // Settled before the loop, since the first change would already alter the answer. With three
    // of four faces active all become active; with four of four all are cleared.
    const active = !this.isAllActive();
    for (const face of this.actives) face.active = active;
    this.setData();
  }

  /** Some face looks onto a street. */
  isLJ(): boolean {
    return this.actives.some(({ lj }) => lj);
  }

  ok(): void {
    // If all faces are active this is a single part for the whole floor: four faces give one part
    // with id 30. With none active the list is empty, and the page stays open with a message.
    const parts = chosenParts(this.actives);
    if (parts.length) this.nav.close(parts);
    else toast('必须选择验收部位');
  }

  back(): void {
    this.nav.close();
  }
}
