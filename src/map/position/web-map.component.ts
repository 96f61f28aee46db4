/*
 * Shows a vector map around the phone, or around mapCenter when there is no fix, and lets a
 * recorded track grow on it. The map's load event and Angular's checks both lead to ngDoCheck,
 * which draws the track once the map is loaded and path has points, whichever comes last. The work
 * runs outside Angular's zone, so that timers and map events don't set off change detection.
 * ngOnDestroy ends the timers and the map.
 */
import { Directive, ElementRef, Input, NgZone, inject, type DoCheck, type OnDestroy, type OnInit } from '@angular/core';
import { Geolocation } from '@capacitor/geolocation';
import type { Feature, LineString } from 'geojson';
import type { GeoJSONSource, Map as VectorMap } from 'maplibre-gl';
import { firstValueFrom } from 'rxjs';
import { CoordTransform } from '../coordinates/coord-transform';
import { CoordUtils } from '../coordinates/coord-utils';
import { MapService } from '../map-service';
import { Timers } from '../timers';

/**
 * In degrees. Points of path are converted from WGS-84, while mapCenter skips that step and is
 * taken as GCJ-02.
 */
export interface TrackPoint {
  lng: number;
  lat: number;
}

/**
 * Times in milliseconds, the tilt in degrees.
 */
const ANIMATION = { pause: 3000, delay: 300, duration: 500, tilt: 30 };

/** Shows where the phone is, and on the same map a recorded track once there is one. */
@Directive({ selector: '[appBaiduMap]' })
export class WebMapComponent implements OnInit, DoCheck, OnDestroy {
  /** Shown when the phone's position is unknown. */
  @Input() mapCenter: TrackPoint = { lng: 114.0579, lat: 22.5431 };
  @Input() mapZoom = 15;
  /** As the satellites give it (WGS-84). */
  @Input() path: TrackPoint[] = [];

  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly rmap = inject(MapService);
  private readonly zone = inject(NgZone);
  private readonly transform = new CoordTransform();
  private readonly coordinates = new CoordUtils();
  private readonly timers = new Timers();
  private map?: VectorMap;
  private isReady = false;
  private isDrawn = false;
  private isDestroyed = false;

  ngOnInit(): void {
    void this.zone.runOutsideAngular(() => this.start().catch((error) => console.warn('地图初始化失败:', error)));
  }

  /** The page may fill its list in place. */
  ngDoCheck(): void {
    if (!this.isReady || this.isDrawn || !this.path.length) return;
    // Set before drawing, since a second run would add the source "track" again, which MapLibre
    // refuses. Points that arrive later are not drawn.
    this.isDrawn = true;
    this.zone.runOutsideAngular(() => this.drawTrack(this.path.map((point) => this.onMap(point))));
  }

  ngOnDestroy(): void {
    this.isDestroyed = true;
    this.timers.clear();
    this.map?.remove();
  }

  private async start(): Promise<void> {
    const [center] = await Promise.all([this.findCenter(), firstValueFrom(this.rmap.getGl())]);
    // The page may have closed during the wait; ngOnDestroy has then already run and would not
    // remove a map created now.
    if (this.isDestroyed) return;
    const map = (this.map = this.rmap.mapGl(this.host));
    map.jumpTo({ center, zoom: this.mapZoom });
    new this.rmap.vector!.Marker().setLngLat(center).addTo(map);
    map.on('load', () => {
      this.isReady = true;
      // The path may have been filled before the map loaded, and this event outside the zone
      // brings no check of its own.
      this.ngDoCheck();
    });
  }

  private async findCenter(): Promise<[number, number]> {
    try {
      const options = { enableHighAccuracy: true, timeout: 5000, maximumAge: 0 };
      const { longitude: lng, latitude: lat } = (await Geolocation.getCurrentPosition(options)).coords;
      return this.onMap({ lng, lat });
    } catch (error) {
      console.warn('获取当前位置失败:', error);
      return this.coordinates.transLngLat([this.mapCenter.lng, this.mapCenter.lat]) as [number, number];
    }
  }

  private drawTrack(track: [number, number][]): void {
    const map = this.map!;
    const line = (coordinates: [number, number][]): Feature<LineString> => ({
      type: 'Feature',
      properties: {},
      geometry: { type: 'LineString', coordinates },
    });
    map.addSource('track', { type: 'geojson', data: line(track) });
    map.addLayer({
      id: 'track',
      type: 'line',
      source: 'track',
      layout: { 'line-cap': 'round', 'line-join': 'round' },
      paint: { 'line-color': 'blue', 'line-width': 6, 'line-opacity': 0.5 },
    });

    const source = map.getSource<GeoJSONSource>('track')!;
    const bounds = new this.rmap.vector!.LngLatBounds();
    for (const point of track) bounds.extend(point);
    // The whole line is visible during the pause; then the view jumps to its bounds, and after the
    // delay the line starts again from two points.
    this.timers.later(ANIMATION.pause, () => {
      map.fitBounds(bounds, { padding: 40, pitch: ANIMATION.tilt, maxZoom: 18, linear: true, animate: false });
      this.timers.later(ANIMATION.delay, () => {
        const began = performance.now();
        const grow = () => {
          const share = Math.min((performance.now() - began) / ANIMATION.duration, 1);
          // With 10 points, half the duration gives ceil(0.5 × 10) = 5 of them. At the start the
          // share gives 0, but a line needs two positions. A share of 1 gives the whole track and
          // ends the loop.
          source.setData(line(track.slice(0, Math.max(2, Math.ceil(share * track.length)))));
          // Goes through timers like the other steps, so ngOnDestroy also stops a half-grown line
          // before the map is removed.
          if (share < 1) this.timers.later(16, grow);
        };
        grow();
      });
    });
  }

  private onMap({ lng, lat }: TrackPoint): [number, number] {
    return this.coordinates.transLngLat(this.transform.wgs84togcj02(lng, lat)) as [number, number];
  }
}
