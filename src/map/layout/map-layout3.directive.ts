/*
 * Shows a map around one position, with a marker on it when both coordinates are numbers. `start`
 * makes the map from `current`, and a later `current` refreshes it. The page asks for the outlines
 * of `markers` itself; they share one layer group, so that the next drawing can take the last one
 * away.
 */
import { Directive, EventEmitter, Input, Output, type OnChanges, type SimpleChanges } from '@angular/core';
import type L from 'leaflet';
import { RasterMapHost } from '../raster-map-host';
import type { StyledFeature } from '../raster/geometry-layer';
import { nameLabel } from '../raster/name-label';

/** A position as its pages hand it over: read from a text that begins with the longitude, which is in `latitude`. */
export interface CurrentPosition {
  latitude: string;
  longitude: string;
}

/** A map around one position. */
@Directive({ selector: '[map-layout3]', exportAs: 'mapLayout3' })
export class MapLayout3Directive extends RasterMapHost implements OnChanges {
  @Input() current?: CurrentPosition;
  @Input() point = true;
  @Input() markers?: { name?: string; geoData?: StyledFeature }[];
  @Output() readonly changed = new EventEmitter<never>();

  private layer?: L.LayerGroup;

  ngOnChanges({ current }: SimpleChanges): void {
    // `start` reads the first value itself.
    if (current && !current.firstChange) this.refresh();
  }

  /** Draws the outlines of `markers`. */
  randerMarkers(): void {
    const { map } = this;
    this.layer?.remove();
    this.timers.later(0, () => {
      // The map may have been replaced or dropped since the call; outlines meant for it must not
      // land on its successor.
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

  protected override start(t: number): void {
    this.layer = undefined;
    // This undoes the swapped names: '114.11,22.63' arrives as latitude '114.11' and longitude
    // '22.63', and becomes [22.63, 114.11], latitude first as Leaflet wants it.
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
