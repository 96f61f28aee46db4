import { Directive, EventEmitter, HostAttributeToken, Input, Output, inject, type OnChanges } from '@angular/core';
import type L from 'leaflet';
import { PinyinService } from '@app/widgets/search/pinyin.service';
import { RasterMapHost } from '../raster-map-host';
import { showAboveCentre } from '../raster/show-above-centre';
import { ElementCacheService } from './element-cache.service';
import type { HomeMarker } from './home-marker.model';
import { nameBox } from './name-box';
import { PlaceSearch, type FoundPlace } from './place-search';

/** A view to which the page can lead back. */
export interface MapView {
  latlng: L.LatLng;
  zoom: number;
}

type RecordMarker = L.Marker & { record: HomeMarker };

/**
 * A map of projects and companies with a search box. As `map-layout2` it joins markers that lie close together; a tap
 * on such a cluster zooms into it.
 */
@Directive({ selector: '[map-layout], [map-layout2]', exportAs: 'mapLayout' })
export class MapLayoutDirective extends RasterMapHost implements OnChanges {
  @Input() markers?: HomeMarker[];
  /** The tapped or found marker; null for a tap beside all markers. */
  @Output() readonly onSelected = new EventEmitter<HomeMarker | null>();
  /** The view that the map is about to leave, for a cluster or a search result; null once markers are drawn. */
  @Output() readonly clusterclick = new EventEmitter<MapView | null>();

  layer?: L.LayerGroup;
  controlSearch?: L.Control;
  /** By the markers' ids: two names may be cut to the same badge. */
  sourcesData = new Map<string, FoundPlace>();

  private readonly elements = inject(ElementCacheService);
  private readonly pinyin = inject(PinyinService);
  private readonly isClustered = inject(new HostAttributeToken('map-layout2'), { optional: true }) !== null;
  private isDeaf = false;

  ngOnChanges(): void {
    this.randerMarkers();
  }

  /** Draws the markers anew. With "false" the view stays where it is. */
  randerMarkers(isFitted: boolean | string = true): void {
    const { map } = this;
    if (!map) return;
    this.zone.runOutsideAngular(() => {
      this.layer?.remove();
      this.controlSearch?.remove();
      this.timers.later(0, () => {
        if (map === this.map) this.draw(map, String(isFitted) !== 'false');
      });
    });
  }

  buildEl(record: HomeMarker): L.Marker {
    const raster = this.rmap.raster!;
    const icon = raster.divIcon({
      className: 'progress-icon',
      iconSize: [50, 50],
      iconAnchor: [25, 52],
      html: this.elements.getEl(record.id) ?? nameBox(record.name),
    });
    const marker = raster.marker(record.latlng, { title: record.name, icon });
    marker.on('click', () => {
      this.whileDrawn(300, () => record.show && showAboveCentre(this.map!, record.latlng));
      this.select(record);
    });
    return Object.assign(marker, { record });
  }

  protected override start(t: number): void {
    this.layer = this.controlSearch = undefined;
    const map = (this.map = this.rmap.map(this.host, { t }));
    map.on('click', () => this.select(null));
    map.on('zoomstart', () => {
      for (const marker of (this.layer?.getLayers() ?? []) as RecordMarker[])
        if (!marker.record.show) this.layer!.removeLayer(marker);
    });
    this.randerMarkers();
  }

  private draw(map: L.Map, isFitted: boolean): void {
    const raster = this.rmap.raster!;
    this.layer?.remove();
    this.controlSearch?.remove();
    // Names are wider than icons.
    this.layer = this.isClustered
      ? raster.clusterGroup('marker-cluster-projects', { maxClusterRadius: 70 })
      : raster.layerGroup();
    this.layer.on('clusterclick', () => this.tellView());
    if (!this.markers?.length) return;

    this.sourcesData = new Map();
    const positions: L.LatLngExpression[] = [];
    for (const record of this.markers) {
      const layer = this.buildEl(record);
      if (record.show) {
        this.layer.addLayer(layer);
        positions.push(record.latlng);
      }
      const [lat, lng] = record.latlng;
      this.sourcesData.set(record.id, { title: record.fullName ?? record.name, layer, lat, lng });
    }
    // Joins them all at once.
    this.layer.addTo(map);
    if (isFitted && positions.length > 1)
      map.fitBounds(raster.latLngBounds(positions as L.LatLngTuple[]), { padding: [50, 50] });
    else if (isFitted && positions.length) map.setView(positions[0], 13);

    const search: PlaceSearch = new PlaceSearch(
      '公司/项目搜索',
      (text) => this.filter(text),
      (place) => this.goTo(place, search),
    );
    this.controlSearch = raster.elementControl({ position: 'topright', el: search.element }).addTo(map);
    this.zone.run(() => this.clusterclick.emit(null));
  }

  private filter(text: string): FoundPlace[] {
    if (this.isDeaf) return [];
    this.select(null);
    const places = [...this.sourcesData.values()];
    const words = text.replace(/\s/g, '');
    const names = ({ title, layer }: FoundPlace) => [title, (layer as RecordMarker).record.name];
    return words ? places.filter((place) => names(place).some((name) => this.pinyin.matches(name, words))) : places;
  }

  private goTo(place: FoundPlace, search: PlaceSearch): void {
    const map = this.map!;
    const { record } = place.layer as RecordMarker;
    this.tellView();
    // At once: while a zoom runs, the map takes no other view, such as that of a company's projects.
    map.setView([place.lat, place.lng], 12, { animate: false });
    this.whileDrawn(300, () => showAboveCentre(map, [place.lat, place.lng]));
    this.whileDrawn(100, () => record.show || this.layer?.addLayer(place.layer));
    this.select(record);
    this.isDeaf = true;
    this.timers.later(500, () => (this.isDeaf = false));
    search.clear();
  }

  /** Unless a company has been opened, whose projects the map shows instead. */
  private whileDrawn(delay: number, job: () => unknown): void {
    const { layer } = this;
    this.timers.later(delay, () => layer === this.layer && job());
  }

  private tellView(): void {
    const map = this.map!;
    const view = { latlng: map.getCenter(), zoom: map.getZoom() };
    this.zone.run(() => this.clusterclick.emit(view));
  }

  private select(record: HomeMarker | null): void {
    this.zone.run(() => this.onSelected.emit(record));
  }
}

export { MapLayoutDirective as MapLayout2Directive };
