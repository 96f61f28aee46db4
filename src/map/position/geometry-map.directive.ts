/*
 * Draws one marker and a set of styled shapes on a raster map, and turns a tap into a position
 * text. start() creates the map and draws the inputs that are there by then; later changes come
 * through ngOnChanges, which does nothing while there is no map. A tap only emits: the marker
 * moves once the parent hands the new text back through latLng.
 */
import { Directive, EventEmitter, Input, Output, type OnChanges, type SimpleChanges } from '@angular/core';
import type L from 'leaflet';
import { readLatLng } from '../coordinates/position-text';
import { RasterMapHost } from '../raster-map-host';
import type { StyledFeature } from '../raster/geometry-layer';

/** A map with one position, which a tap proposes to move. */
@Directive({ selector: '[geometry-map]', exportAs: 'geometryMap' })
export class GeometryMapDirective extends RasterMapHost implements OnChanges {
  /** In degrees, the longitude first: "114.05,22.54". */
  @Input() latLng?: string;
  /** How near the map at least comes to the position; without it the map keeps its own zoom. */
  @Input() z?: number;
  @Input() disable = false;
  @Input() geometries?: StyledFeature[];
  @Output() readonly latLngChange = new EventEmitter<string>();
  @Output() readonly ready = new EventEmitter<string>();

  private marker?: L.Marker;
  private shapes?: L.FeatureGroup;

  ngOnChanges({ geometries }: SimpleChanges): void {
    if (!this.map) return;
    this.showPosition();
    // A moved position alone must not fit the view to the shapes again.
    if (geometries) this.showGeometries();
  }

  protected override start(): void {
    // These belong to an earlier map if start() runs again; showPosition would move the old marker
    // instead of adding one to the new map.
    this.marker = this.shapes = undefined;
    this.map = this.rmap.map(this.host);
    this.map.on('click', ({ latlng: { lat, lng } }) => {
      const position = `${lng.toFixed(6)},${lat.toFixed(6)}`;
      if (!this.disable) this.zone.run(() => this.latLngChange.emit(position));
    });
    this.showPosition();
    // Comes after the position, so that shapes with valid bounds decide the first view.
    this.showGeometries();
    this.zone.run(() => this.ready.emit(''));
  }

  private showPosition(): void {
    const position = readLatLng(this.latLng);
    if (!position) return;
    const map = this.map!;
    this.marker = (this.marker ?? this.rmap.raster!.marker(position).addTo(map)).setLatLng(position);
    // A z of 16 raises zoom 12 to 16 but leaves zoom 18 as it is.
    map.setView(position, Math.max(this.z ?? 0, map.getZoom()));
  }

  private showGeometries(): void {
    this.shapes?.remove();
    if (!this.geometries?.length) return;
    const raster = this.rmap.raster!;
    const layers = this.geometries.flatMap((feature) => raster.geometryLayer(feature) ?? []);
    this.shapes = raster.featureGroup(layers).addTo(this.map!);
    const bounds = this.shapes.getBounds();
    // A group without layers has no valid bounds, and fitBounds throws on those.
    if (bounds.isValid()) this.map!.fitBounds(bounds);
  }
}
