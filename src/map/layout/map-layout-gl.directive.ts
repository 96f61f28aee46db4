import {
  Directive,
  ElementRef,
  EventEmitter,
  Input,
  NgZone,
  Output,
  inject,
  type AfterViewInit,
  type OnChanges,
  type OnDestroy,
} from '@angular/core';
import type { Feature, FeatureCollection } from 'geojson';
import type { FitBoundsOptions, LngLatBounds, Map as VectorMap, MapLayerMouseEvent, Marker } from 'maplibre-gl';
import type { Subscription } from 'rxjs';
import { Velmor } from '@app/core/velmor';
import { CoordUtils } from '../coordinates/coord-utils';
import { MapService } from '../map-service';
import { Timers } from '../timers';
import { featureBounds } from '../vector/feature-bounds';
import type { HomeMarker } from './home-marker.model';
import { nameBox } from './name-box';

export type ProjectMarker = Marker & { id: string };

const TAPPED_LAYERS = [
  'project-area-layer2',
  'project-area-building-progress',
  'project-area-building',
  'project-building-line-click',
];

/** A vector map of projects, whose areas, buildings and building lines can be tapped. */
@Directive({ selector: '[map-layout-gl]', exportAs: 'mapLayoutGl' })
export class MapLayoutGlDirective implements AfterViewInit, OnChanges, OnDestroy {
  @Input() markers?: HomeMarker[];
  /** Milliseconds to wait before the map is made. */
  @Input() timeout?: number;
  /** A marker, or the tap on a project's shape with its `features`; null comes first for every tap on the map itself. */
  @Output() readonly onSelected = new EventEmitter<HomeMarker | MapLayerMouseEvent | null>();
  @Output() readonly zoomEnd = new EventEmitter<VectorMap>();
  @Output() readonly moveEnd = new EventEmitter<VectorMap>();
  @Output() readonly inited = new EventEmitter<VectorMap>();

  map?: VectorMap;
  layers: ProjectMarker[] = [];
  mapInited = false;

  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly rmap = inject(MapService);
  private readonly zone = inject(NgZone);
  private readonly coordinates = new CoordUtils();
  private readonly timers = new Timers();
  private loading?: Subscription;

  ngAfterViewInit(): void {
    this.refresh();
  }

  ngOnChanges(): void {
    for (const layer of this.layers) layer.remove();
    this.layers = [];
    this.randerMarkers();
  }

  ngOnDestroy(): void {
    this.loading?.unsubscribe();
    this.timers.clear();
    this.map?.remove();
  }

  /** Makes the map anew; `done` runs before it has loaded. */
  refresh(_t = 0, done?: () => void): void {
    this.loading?.unsubscribe();
    this.timers.clear();
    this.map?.remove();
    this.map = undefined;
    this.layers = [];
    this.mapInited = false;
    this.loading = this.zone.runOutsideAngular(() =>
      this.rmap.getGl().subscribe({
        next: () =>
          this.timers.later(this.timeout ?? 0, () => {
            this.start();
            if (done) this.zone.run(done);
          }),
        error: Velmor.error(),
      }),
    );
  }

  randerMarkers(): void {
    const { map, markers } = this;
    if (!map || !this.mapInited || !markers?.length) return;
    const bounds = new this.rmap.vector!.LngLatBounds();
    const layers = markers.map((record) => {
      const known = this.layers.find(({ id }) => id === record.id);
      const layer = known ?? this.buildEl(record);
      if (!known && record.show) layer.addTo(map);
      bounds.extend(layer.getLngLat());
      return layer;
    });
    for (const layer of this.layers) if (!layers.includes(layer)) layer.remove();
    this.layers = layers;
    if (markers.length > 1) map.fitBounds(bounds, { padding: 30 });
  }

  /** A marker of the vector map, not yet on it. */
  buildEl(
    record: HomeMarker,
    className = 'progress-box',
    onTap: (element: HTMLElement) => void = () => this.select(record),
    offset: [x: number, y: number] = [0, -29],
  ): ProjectMarker {
    const element = nameBox(record.name, className);
    if (record.innerHTML) element.innerHTML = record.innerHTML;
    element.onclick = (event) => {
      // The map would take it for a tap on itself.
      event.stopPropagation();
      this.zone.run(() => onTap(element));
    };
    const [latitude, longitude] = record.latlng;
    const marker = new this.rmap.vector!.Marker({ element, offset });
    marker.setLngLat(this.coordinates.transLngLat([longitude, latitude]) as [number, number]);
    return Object.assign(marker, { id: record.id });
  }

  /** Fits the view to the lines and polygons of a collection, if it has any. */
  fitBounds({ features }: FeatureCollection, options?: FitBoundsOptions): void {
    const bounds = featureBounds(this.rmap.vector!, features);
    if (!bounds.isEmpty()) this.map?.fitBounds(bounds, { padding: 30, ...options });
  }

  /** The bounds of a line or of a polygon's outer ring. */
  toBounds(feature: Feature): LngLatBounds {
    return featureBounds(this.rmap.vector!, [feature]);
  }

  /** A vector map follows its element. */
  invalidateSize(): void {}

  private start(): void {
    const map = (this.map = this.rmap.mapGl(this.host));
    const tell = (output: EventEmitter<VectorMap>) => this.zone.run(() => output.emit(map));
    map.on('load', () => {
      this.mapInited = true;
      this.randerMarkers();
      tell(this.inited);
    });
    map.on('click', () => this.select(null));
    for (const layer of TAPPED_LAYERS) map.on('click', layer, (event) => this.select(event));
    map.on('zoomend', () => tell(this.zoomEnd));
    map.on('moveend', () => tell(this.moveEnd));
  }

  private select(selection: HomeMarker | MapLayerMouseEvent | null): void {
    this.zone.run(() => this.onSelected.emit(selection));
  }
}
