import type L from 'leaflet';
import { nameLabel } from '../raster/name-label';
import type { Raster } from '../raster/raster';
import { Timers } from '../timers';
import type { MapRecord } from './map-record.model';
import { markFiles } from './mark-files';

export interface RecordLook {
  /** Records with files have an orange icon. */
  marksFiles?: boolean;
  /** A selected record is given its layer. */
  tagsRecords?: boolean;
  /** Lines take taps 10 pixels beside them. */
  widensLines?: boolean;
  /** Named points are circles with their name, in the colour of their class. */
  circles?: boolean;
  /** What else carries its name. */
  labels?: 'areas' | 'all';
  /** Classes of named points that are clustered, each by itself. Nothing else is shown then. */
  clusters?: string[];
}

interface RecordOutputs {
  select(record: MapRecord | null): void;
  /** The page may complete the record before it is drawn. */
  filter(record: MapRecord): void;
}

const TAP_TIME = 100;
const VIDEO_ICON: L.IconOptions = { iconUrl: 'shared/images/video.png', iconSize: [30, 30], iconAnchor: [15, 15] };

/** Draws records on a map and tells which one is tapped. */
export class RecordLayer {
  layer?: L.FeatureGroup;
  private readonly timers = new Timers();
  private isTapped = false;

  constructor(
    private readonly raster: Raster,
    private readonly map: L.Map,
    private readonly look: RecordLook,
    private readonly outputs: RecordOutputs,
  ) {
    map.on('click', () => this.tap(null));
    map.on('unload', () => this.timers.clear());
  }

  /** What lines and areas cover. Points don't count: the view would close in on a single one. */
  get bounds(): L.LatLngBounds {
    const bounds = this.raster.latLngBounds([]);
    this.layer?.eachLayer((layer) => {
      if ('getBounds' in layer) bounds.extend((layer as L.Polyline).getBounds());
    });
    return bounds;
  }

  /** Replaces what is drawn, and then tells which records have a shape. */
  draw(records: readonly MapRecord[], done: (drawn: MapRecord[]) => void = () => undefined): void {
    this.layer?.remove();
    this.timers.later(0, () => {
      this.layer?.remove();
      this.layer = this.raster.featureGroup().addTo(this.map);
      const clusters = new Map(
        (this.look.clusters ?? []).map((name) => [name, this.clusterLayer(name).addTo(this.layer!)]),
      );
      done(records.filter((record) => this.drawRecord(record, clusters)));
    });
  }

  /** A tap on a shape reaches the map too; the first of the two counts. */
  private tap(record: MapRecord | null, layer?: L.Layer): void {
    if (this.isTapped) return;
    this.isTapped = true;
    this.timers.later(TAP_TIME, () => {
      this.isTapped = false;
      if (record && this.look.tagsRecords) record.tag = layer;
      this.outputs.select(record);
    });
  }

  private drawRecord(record: MapRecord, clusters: Map<string, L.FeatureGroup>): boolean {
    this.outputs.filter(record);
    const { raster, look } = this;
    const { id, name, geoData } = record;
    const layer = geoData && raster.geometryLayer(geoData);
    if (!layer) return false;

    const isPoint = layer instanceof raster.Marker;
    const className = geoData.geometry.options?.className;
    if (isPoint && id === 'video') layer.setIcon(raster.icon(VIDEO_ICON));
    else if (isPoint && name && look.circles) layer.setIcon(this.circle(name, className));

    const group = look.clusters ? isPoint && name && clusters.get(className ?? '') : this.layer;
    if (!group) return true;
    group.addLayer(Object.assign(layer, { id }));
    if (record.file && look.marksFiles && isPoint) markFiles(layer);

    let target = layer;
    if (look.widensLines && geoData.geometry.type === 'LineString') {
      target = Object.assign(raster.geometryLayer(geoData, { opacity: 0, weight: 20 })!, { id });
      group.addLayer(target);
    }
    target.on('click', () => this.tap(record, target));

    const isLabelled = look.labels === 'all' ? 'getBounds' in layer : geoData.geometry.type === 'Polygon';
    if (name && look.labels && isLabelled) {
      const label = nameLabel(raster, name, (layer as L.Polygon).getBounds().getCenter());
      group.addLayer(label.on('click', () => this.outputs.select(record)));
    }
    return true;
  }

  private circle(name: string, className = 'iconDiv'): L.DivIcon {
    const html = document.createElement('span');
    html.textContent = name;
    return this.raster.divIcon({ html, className: `map-circle ${className}`, iconSize: [30, 30] });
  }

  private clusterLayer(className: string): L.FeatureGroup {
    return this.raster.clusterGroup(`_${className}`, { spiderfyOnMaxZoom: false });
  }
}
