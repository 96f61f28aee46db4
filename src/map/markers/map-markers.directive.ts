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
import type { Feature, FeatureCollection } from 'geojson';
import type L from 'leaflet';
import type { GeoJSONSource, Map as VectorMap } from 'maplibre-gl';
import { Velmor } from '@app/core/velmor';
import { CoordUtils } from '../coordinates/coord-utils';
import { MapService } from '../map-service';
import type { DrawingMap, SheetLoadEvent } from '../raster/drawing-map';
import { WHOLE_DRAWING } from '../raster/drawing-plane';
import type { DrawSavingEvent } from '../raster/edit-marker';
import type { ElementControlOptions } from '../raster/element-control';
import type { StyledFeature } from '../raster/geometry-layer';
import { onceShown } from '../raster/once-shown';
import { Timers } from '../timers';
import { flatten, flattenAtRest } from './flat-markers';
import type { IMapMarker, MapOperateEvent, MapPlace } from './map-marker.model';

/** An outline on a map. `type` "marker" is a label, which the page draws itself. */
export interface OutlineFeature extends StyledFeature {
  /** Where a label stands. */
  coordinates?: IMapMarker['latlng'];
  /** On a geographic map: the outline of the page's own region. */
  self?: boolean;
  /** On a geographic map: not drawn, only the view is fitted to it. */
  _bound?: boolean;
}

type MarkerLayer = L.LayerGroup;
type Markers = Record<'layer' | 'green' | 'yellow' | 'red', MarkerLayer>;

/** A marker answers taps only after this time, or the tap that made it would also choose it. */
const DEAF_TIME = 310;
/** A popup stays below the tools that pages lay over the top of the drawing. */
const TOOLS_HEIGHT = 56;

/**
 * Turns its element into a drawing, or with `isMap` into a geographic map, that carries the page's markers and the
 * outlines of areas. The page adds markers after `inited`.
 */
@Directive({ selector: '[map-markers]', exportAs: 'mapMarkers' })
export class MapMarkersDirective implements AfterViewInit, OnChanges, OnDestroy {
  /** The address of the drawing. */
  @Input() pic?: string;
  /** The drawing is a file of the server. */
  @Input() online?: boolean;
  /** The view is fitted to them. When they go, it is again as it opened. */
  @Input() geometry?: OutlineFeature[] | null;
  /** The pixels that a popup needs below its marker. */
  @Input() minHeight = 0;
  @Input() isMap = false;
  /** What to fly to instead of the outlines. */
  @Input() center?: L.LatLngExpression | null;
  /** Whether the drawing could be loaded; on a geographic map true at once. */
  @Output() readonly inited = new EventEmitter<boolean>();
  @Output() readonly operate = new EventEmitter<MapOperateEvent>();

  map?: Pick<DrawingMap, 'uri' | 'map' | 'raster' | 'pic' | 'contains' | 'showWhole'>;
  layers?: Markers;
  regionLayer?: L.FeatureGroup;
  glMap?: VectorMap;
  picLoaded = false;

  private opening?: L.Popup;
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly rmap = inject(MapService);
  private readonly zone = inject(NgZone);
  private readonly coordinates = new CoordUtils();
  private readonly timers = new Timers();
  private isDestroyed = false;
  /** The map's own files haven't come down. */
  private isMissing = false;
  private isFramed = false;
  /** Where the finger or the mouse came down last. */
  private pressed?: Pick<MouseEvent, 'clientX' | 'clientY'>;
  private limits?: L.LatLngBounds;

  ngAfterViewInit(): void {
    this.load();
  }

  ngOnChanges({ pic, geometry }: SimpleChanges): void {
    if (pic && this.isMissing) this.load();
    if (!this.map) return;
    this.zone.runOutsideAngular(() => {
      if (pic) {
        this.regionLayer?.clearLayers();
        this.picLoaded = false;
        this.map!.pic(this.pic ?? '');
      }
      if (geometry) this.renderGeo();
    });
  }

  ngOnDestroy(): void {
    this.isDestroyed = true;
    this.timers.clear();
    this.map?.map.remove();
    // A pan that has cut into another one outlives the map, and would report its end to it.
    (this.map?.map as { _panAnim?: L.Evented } | undefined)?._panAnim?.off();
  }

  /** Asks once more for a drawing that could not be loaded. */
  retry(): void {
    if (this.isMissing) this.load();
    else this.zone.runOutsideAngular(() => this.map?.pic(this.pic ?? ''));
  }

  add(marker: IMapMarker): void {
    const { raster } = this.map!;
    const position = marker.latlng.some(isNaN) ? ([0, 0] as [number, number]) : marker.latlng;
    const icon = raster.divIcon({
      className: 'qv-marker',
      iconSize: marker.iconSize ?? [30, 30],
      iconAnchor: marker.iconAnchor ?? [15, 15],
      html: marker.el,
    });
    this.zone.runOutsideAngular(() => {
      const mk = Object.assign(raster.marker(position, { icon }), { id: marker.id });
      const since = Date.now();
      mk.on('click', () => {
        if (Date.now() - since >= DEAF_TIME) this.tell({ cmd: 'click', marker, beside: this.besideOf(mk, icon) });
      });
      mk.on('add', () => flatten(mk.getElement()!));
      marker.tag.mk = mk;
      this.getLayer(marker).addLayer(mk);
    });
  }

  /** From whatever layer it has been switched to. */
  remove({ tag: { mk } }: IMapMarker): void {
    for (const layer of Object.values(this.layers ?? {})) if (mk && layer.hasLayer(mk)) layer.removeLayer(mk);
  }

  /** Opens the element as a popup at the marker, after the map has made room for it. */
  popup(marker: IMapMarker, content: HTMLElement): L.Popup {
    const { map, raster } = this.map!;
    return this.zone.runOutsideAngular(() => {
      const popup = raster
        .popup({ autoClose: false, offset: [0, 0], autoPanPaddingTopLeft: [5, TOOLS_HEIGHT] })
        .setLatLng(marker.latlng)
        .setContent(content);
      const size = map.getSize();
      const missing = this.minHeight - (size.y - map.latLngToContainerPoint(marker.latlng).y);
      if (missing > 0) {
        map.panTo(map.containerPointToLatLng([size.x / 2, size.y / 2 + missing]));
        this.opening = popup;
        this.timers.later(260, () => {
          if (this.opening === popup) popup.openOn(map);
        });
      } else popup.openOn(map);
      return popup;
    });
  }

  /** Moves the view where the marker is out of sight, or has less than `minHeight` below it. */
  showClear({ latlng }: IMapMarker): void {
    const { map } = this.map!;
    const padding = { paddingTopLeft: [20, 20], paddingBottomRight: [20, this.minHeight] } as L.PanInsideOptions;
    this.zone.runOutsideAngular(() => map.panInside(latlng, padding));
  }

  /** Also one that waits for the map to make room. */
  closePopup(popup: L.Popup): void {
    if (this.opening === popup) this.opening = undefined;
    popup.remove();
  }

  /** Lets a marker of the plain layer be dragged. */
  edit(marker: IMapMarker): void {
    this.setEditing(marker, true);
  }

  cancelEdit(marker: IMapMarker): void {
    this.setEditing(marker, false);
  }

  getLayer(marker: IMapMarker): MarkerLayer {
    return this.getLayerByName(marker.layer);
  }

  getLayerByName(name?: string): MarkerLayer {
    return this.layers![name as keyof Markers] ?? this.layers!.layer;
  }

  switchLayer(from: string | undefined, to: string | undefined, { tag }: IMapMarker): void {
    if (!tag.mk || !this.layers || this.getLayerByName(from) === this.getLayerByName(to)) return;
    this.getLayerByName(from).removeLayer(tag.mk);
    this.getLayerByName(to).addLayer(tag.mk);
  }

  clearLayers(): void {
    for (const layer of Object.values(this.layers ?? {})) layer.clearLayers();
  }

  addControl(options: ElementControlOptions): void {
    const { map, raster } = this.map!;
    raster.elementControl(options).addTo(map);
  }

  renderGeo(): void {
    if (this.isMap) this.renderOnMap();
    else if (this.picLoaded) this.renderOnDrawing();
  }

  /** Keeps the view within bounds, or within those given before, and a thumb's width around them; below, `minHeight`. */
  fixBounds(bounds?: L.LatLngBoundsExpression): void {
    const { map, raster } = this.map!;
    if (bounds) this.limits = raster.latLngBounds(bounds as L.LatLngBoundsLiteral);
    if (!this.limits) return;
    const corner = this.limits.getNorthEast();
    const below = map.unproject(map.project(corner).add([0, 160]));
    const margin = Math.abs(below.lat - corner.lat);
    if (!margin) return;
    const { lat, lng } = this.limits.getSouthWest();
    map.setMaxBounds([
      [corner.lat + margin, corner.lng + margin],
      [lat - margin * (1 + this.minHeight / 160), lng - margin],
    ]);
  }

  /** A raster map on a vector map. */
  initGl(element: HTMLElement): L.Map {
    const map = this.rmap.map(element, { ignore: true, maxZoom: 22 });
    this.timers.later(50, () => {
      const glMap = this.rmap.addVectorMap!(map, this.rmap.mapOptions(element));
      glMap.on('error', ({ error }) => Velmor.error()(error));
      glMap.on('load', () => {
        this.glMap = glMap;
        this.renderGeo();
      });
    });
    return map;
  }

  private load(): void {
    this.isMissing = false;
    this.zone.runOutsideAngular(() =>
      this.timers.later(0, () =>
        (this.isMap ? this.rmap.getGl2() : this.rmap.get()).subscribe({
          next: () => {
            if (!this.isDestroyed) this.start();
          },
          error: Velmor.error(() => {
            if (this.isDestroyed) return;
            this.isMissing = true;
            this.zone.run(() => this.inited.emit(false));
          }),
        }),
      ),
    );
  }

  private start(): void {
    const raster = this.rmap.raster!;
    this.map = this.isMap
      ? { uri: '', map: this.initGl(this.host), raster, pic: () => 0, contains: () => true, showWhole: () => 0 }
      : this.rmap.pic(this.host, this.pic ?? '', { switch: true, preferCanvas: false }, { online: this.online });
    const { map } = this.map;

    const layer = raster.layerGroup().addTo(map);
    // Only clusters tell the colours apart; without them a marker keeps its element when it changes its layer.
    const [green, yellow, red] = ['green', 'yellow', 'red'].map((colour) =>
      Velmor.config.get('map:marker:merge') ? raster.clusterGroup(`marker-cluster-${colour}`).addTo(map) : layer,
    );
    this.layers = { layer, green, yellow, red };
    flattenAtRest(map);
    // Browsers move a touch onto what it nearly hit, in each of its events but the second of these.
    const press = (event: Event) => (this.pressed = (event as TouchEvent).touches?.[0] ?? event);
    for (const type of ['pointerdown', 'touchstart'])
      this.host.addEventListener(type, press, { capture: true, passive: true });
    map.on('sheet:load', (event) => {
      this.zone.run(() => this.inited.emit((event as SheetLoadEvent).isLoaded));
      this.timers.later(300, () => {
        this.picLoaded = true;
        this.renderGeo();
      });
    });
    map.on('zoomend', () => this.fixBounds());
    map.on('click', ({ latlng: { lat, lng }, originalEvent }) => {
      // The second half of a double tap zooms; it is no place of its own.
      if (originalEvent.detail < 2) this.tell({ cmd: 'click', marker: { latlng: [lat, lng], status: {} } });
    });
    map.on('draw:saving', (event) => {
      const { layer } = event as DrawSavingEvent;
      const { lat, lng } = layer.getLatLng();
      this.tell({ cmd: 'move', marker: { latlng: [lat, lng], id: layer.id, status: {} } });
    });
    if (this.isMap) this.zone.run(() => this.inited.emit(true));
  }

  private renderOnMap(): void {
    if (!this.glMap) return;
    const features = this.geometry ?? [];
    const drawn = features.filter(({ _bound }) => !_bound);
    this.fill(
      'project-building',
      drawn.filter(({ self }) => self),
    );
    this.fill(
      'project-map',
      drawn.filter(({ self }) => !self),
    );
    const bounds = features.filter(({ _bound }) => _bound);
    this.frame(this.rmap.raster!.geoJSON((bounds.length ? bounds : features) as Feature[]).getBounds());
  }

  private fill(source: string, features: OutlineFeature[]): void {
    const data = this.coordinates.trans(
      Velmor.copy({ type: 'FeatureCollection', features } as FeatureCollection, true),
    );
    (this.glMap!.getSource(source) as GeoJSONSource | undefined)?.setData(data);
  }

  private renderOnDrawing(): void {
    const { map, raster } = this.map!;
    const group = (this.regionLayer ??= raster.featureGroup().addTo(map)).clearLayers();
    for (const feature of this.geometry ?? []) {
      if (feature.type === 'marker') continue;
      const isStyled = feature.geometry?.options?.show;
      const layer = raster.geometryLayer(feature, isStyled ? {} : { fillOpacity: 0, weight: 4, dashArray: '10,10' });
      if (layer) group.addLayer(layer);
    }
    this.timers.later(150, () => {
      this.fixBounds(WHOLE_DRAWING);
      this.frame(group.getBounds());
    });
  }

  /** Flies to `center` or to the bounds. */
  private frame(bounds: L.LatLngBounds): void {
    const { map } = this.map!;
    const { center } = this;
    // From the whole country it would be a long flight.
    const animate = !this.isMap || this.isFramed;
    if (center) onceShown(map, () => map.flyTo(center, undefined, { animate }));
    else if (bounds.isValid()) onceShown(map, () => map.flyToBounds(bounds, { padding: [50, 50], animate }));
    else if (this.isFramed) return this.map!.showWhole();
    else return;
    this.isFramed = true;
  }

  private setEditing(marker: IMapMarker, isOn: boolean): void {
    const mk = this.layers && this.find(marker, this.layers.layer);
    if (!mk) return;
    this.tell({ cmd: isOn ? 'editing' : 'edited', marker });
    this.zone.runOutsideAngular(() => this.map!.raster.editMarker(mk, isOn));
  }

  private find({ id }: IMapMarker, layer: MarkerLayer): L.Marker | undefined {
    return layer.getLayers().find((mk) => (mk as { id?: string }).id === id) as L.Marker | undefined;
  }

  private besideOf(mk: L.Marker, { options }: L.DivIcon): MapPlace | undefined {
    const { map } = this.map!;
    const event = this.pressed as MouseEvent | undefined;
    const [width] = options.iconSize as L.PointTuple;
    if (
      !event ||
      map.mouseEventToContainerPoint(event).distanceTo(map.latLngToContainerPoint(mk.getLatLng())) <= width / 2
    )
      return undefined;
    const { lat, lng } = map.mouseEventToLatLng(event);
    return { latlng: [lat, lng], status: {} };
  }

  private tell(event: MapOperateEvent): void {
    this.zone.run(() => this.operate.emit(event));
  }
}

export { MapMarkersDirective as MapMarkersV2Directive };
