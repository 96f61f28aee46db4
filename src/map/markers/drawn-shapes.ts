import type L from 'leaflet';
import type { IMapMarker } from './map-marker.model';
import type { StyledFeature } from '../raster/geometry-layer';
import type { Raster } from '../raster/raster';

type Place = IMapMarker['latlng'];

/** A line or an area on a drawing. */
export type DrawnShape = L.Polyline;

export interface ShapeTag {
  /** The area that the point stands for, drawn beneath it. */
  mask?: StyledFeature;
  /** A shape that has yet to become `layer`. */
  geometry?: StyledFeature;
  /** It is shown in place of the marker's element. */
  layer?: DrawnShape;
}

type ShapeMarker = IMapMarker<ShapeTag>;

export function centreOf(layer: DrawnShape): Place {
  const { lat, lng } = layer.getBounds().getCenter();
  return [lat, lng];
}

/** What lies on a drawing besides its points: lines and areas with their labels and tools, masks, names. */
export class DrawnShapes {
  private readonly group: L.FeatureGroup;
  /** The labels of lines and areas. */
  private readonly reate: L.FeatureGroup;
  private readonly names: L.FeatureGroup;
  private readonly masks = new Map<ShapeMarker, DrawnShape>();
  private tools: Record<string, L.Draw.Polyline> = {};
  private handle?: L.Marker;

  constructor(
    private readonly map: L.Map,
    private readonly raster: Raster,
  ) {
    [this.group, this.reate, this.names] = [1, 2, 3].map(() => raster.featureGroup().addTo(map));
  }

  /** Needs the drawing plug-in. `ended` is told when a tool has finished its shape or was put away. */
  addTools(drawn: (layer: DrawnShape) => void, ended: (tool: string) => void): void {
    const map = this.map as L.DrawMap;
    const options = { shapeOptions: { stroke: true, color: 'red' } };
    const { Polyline, Polygon } = this.raster.Draw;
    this.tools = { line: new Polyline(map, options), polygon: new Polygon(map, options) };
    for (const [name, tool] of Object.entries(this.tools))
      (tool as unknown as L.Evented).on('disabled', () => ended(name));
    map.on('draw:created', ({ layer }) => drawn(layer));
  }

  /** Any other name puts both tools away. */
  useTool(name: string): void {
    for (const [key, tool] of Object.entries(this.tools)) if (key !== name) tool.disable();
    this.tools[name]?.enable();
  }

  /** Draws the marker's line or area and answers it, or else its mask. */
  add(marker: ShapeMarker): DrawnShape | undefined {
    const { tag } = marker;
    if (tag.geometry) tag.layer = this.raster.geometryLayer(tag.geometry) as DrawnShape | undefined;
    delete tag.geometry;
    if (tag.layer) return tag.layer.addTo(this.group);

    const mask = tag.mask && this.raster.geometryLayer(tag.mask, { fillColor: '#ff0000', fillOpacity: 0.1 });
    if (mask) this.masks.set(marker, mask.addTo(this.group) as DrawnShape);
    return undefined;
  }

  remove(marker: ShapeMarker): void {
    const shape = this.shapeOf(marker);
    if (shape) this.group.removeLayer(shape);
  }

  clear(): void {
    for (const group of [this.group, this.reate, this.names]) group.clearLayers();
    this.masks.clear();
  }

  /** Moves the marker's shape along with it, and answers it as GeoJSON text. */
  shift(marker: ShapeMarker, from: Place): string | undefined {
    const shape = this.shapeOf(marker);
    if (!shape) return undefined;
    const [north, east] = [marker.latlng[0] - from[0], marker.latlng[1] - from[1]];
    const shifted = (part: any): any => (Array.isArray(part) ? part.map(shifted) : [part.lat + north, part.lng + east]);
    return JSON.stringify(shape.setLatLngs(shifted(shape.getLatLngs())).toGeoJSON());
  }

  /** A line or area is dragged by a pin at its centre. */
  offerHandle({ latlng }: ShapeMarker, putDown: (place: Place) => void): void {
    this.removeHandle();
    const handle = (this.handle = this.raster.marker(latlng, { draggable: true }).addTo(this.group));
    handle.on('dragend', () => putDown([handle.getLatLng().lat, handle.getLatLng().lng]));
  }

  removeHandle(): void {
    if (this.handle) this.group.removeLayer(this.handle);
    this.handle = undefined;
  }

  label<Marker extends ShapeMarker>(
    labels: { marker: Marker; text: string }[],
    tapped: (marker: Marker) => void,
  ): void {
    this.reate.clearLayers();
    for (const { marker, text } of labels) {
      const html = document.createElement('span');
      html.textContent = text;
      const icon = this.raster.divIcon({ html, className: 'marker-rate marker-layer', iconSize: [40, 20] });
      const label = Object.assign(this.raster.marker(centreOf(marker.tag.layer!), { icon }), { id: marker.id });
      label.on('click', () => tapped(marker)).addTo(this.reate);
    }
  }

  addName(html: HTMLElement, place: Place): void {
    const icon = this.raster.divIcon({ html, className: '', iconSize: [0, 20] });
    this.raster.marker(place, { icon, interactive: false, keyboard: false }).addTo(this.names);
  }

  private shapeOf(marker: ShapeMarker): DrawnShape | undefined {
    return marker.tag.layer ?? this.masks.get(marker);
  }
}
