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
  type SimpleChanges,
} from '@angular/core';
import type L from 'leaflet';
import type { Subscription } from 'rxjs';
import { Velmor } from '@app/core/velmor';
import { MapService } from '../map-service';
import type { StyledFeature } from '../raster/geometry-layer';
import { nameLabel } from '../raster/name-label';
import { Timers } from '../timers';

/** A position as its pages hand it over: read from a text that begins with the longitude, which is in `latitude`. */
export interface CurrentPosition {
  latitude: string;
  longitude: string;
}

/** A map around one position. */
@Directive({ selector: '[map-layout3]', exportAs: 'mapLayout3' })
export class MapLayout3Directive implements AfterViewInit, OnChanges, OnDestroy {
  @Input() current?: CurrentPosition;
  @Input() point = true;
  @Input() markers?: { name?: string; geoData?: StyledFeature }[];
  @Output() readonly changed = new EventEmitter<never>();

  map?: L.Map;

  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly rmap = inject(MapService);
  private readonly zone = inject(NgZone);
  private readonly timers = new Timers();
  private loading?: Subscription;
  private layer?: L.LayerGroup;

  ngAfterViewInit(): void {
    this.refresh();
  }

  ngOnChanges({ current }: SimpleChanges): void {
    if (current && !current.firstChange) this.refresh();
  }

  ngOnDestroy(): void {
    this.loading?.unsubscribe();
    this.timers.clear();
    this.map?.remove();
  }

  refresh(t = 0): void {
    this.loading?.unsubscribe();
    this.loading = this.zone.runOutsideAngular(() =>
      this.rmap.get().subscribe({ next: () => this.start(t), error: Velmor.error() }),
    );
  }

  invalidateSize(): void {
    this.map?.invalidateSize();
  }

  /** Draws the outlines of `markers`. */
  randerMarkers(): void {
    const { map } = this;
    this.layer?.remove();
    this.timers.later(0, () => {
      if (!map || map !== this.map) return;
      const raster = this.rmap.raster!;
      const group = (this.layer = raster.layerGroup().addTo(map));
      for (const { name, geoData } of this.markers ?? []) {
        const style = { weight: 2, fill: true, dashArray: '5,5', color: 'red', fillOpacity: 0.2 };
        const layer = geoData && raster.geometryLayer(geoData, style);
        if (!layer) continue;
        group.addLayer(layer);
        if (name && geoData.geometry.type === 'Polygon')
          group.addLayer(nameLabel(raster, name, (layer as L.Polygon).getBounds().getCenter()));
      }
    });
  }

  private start(t: number): void {
    this.map?.remove();
    this.layer = undefined;
    const position = this.current && ([Number(this.current.longitude), Number(this.current.latitude)] as L.LatLngTuple);
    const isKnown = position?.every(Number.isFinite);
    this.map = this.rmap.map(this.host, {
      t,
      zoom: 18,
      gd: true,
      preferCanvas: false,
      ...(isKnown && { center: position }),
    });
    if (isKnown) this.rmap.raster!.marker(position!).addTo(this.map);
  }
}
