import { Injectable } from '@angular/core';
import type DrawControl from '@mapbox/mapbox-gl-draw';
import type L from 'leaflet';
import type {
  LayerSpecification,
  Map as VectorMap,
  MapOptions,
  SourceSpecification,
  StyleSpecification,
} from 'maplibre-gl';
import { catchError, concatMap, defer, forkJoin, map, of, type Observable } from 'rxjs';
import { Velmor } from '@app/core/velmor';
import { settings } from '@app/settings';
import type { CoordType } from './coordinates/coord-type';
import { onlineTiles } from './online-tiles';
import { DrawingMap, type DrawingOptions } from './raster/drawing-map';
import { DRAWING_SQUARE } from './raster/drawing-plane';
import type { Raster } from './raster/raster';
import type { Vector } from './vector/vector';
import type { AddVectorMap } from './vector/vector-in-raster';
import { baseLayers, baseSource, mapStyle, projectLayers } from './vector/map-style';

/** The base map below a raster map; the first that is set counts. Without any it is the road map. */
export interface RasterMapOptions extends L.MapOptions {
  /** GCJ-02 road map. */
  gd?: boolean;
  /** BD-09 map. */
  tx?: boolean;
  /** GCJ-02 satellite images. */
  wx?: boolean;
  /** None, because a vector map lies below. */
  ignore?: boolean;
  /** Another number fetches the tiles anew. */
  t?: number;
}

export interface DrawingMapOptions extends L.MapOptions {
  /** Offers a smooth and a lossless quality for a drawing on the phone. */
  switch?: boolean;
}

const IDEOGRAPHS = '"Noto Sans", "Noto Sans CJK SC", sans-serif';

/** Makes every map of the app. The libraries load with the first map that needs them. */
@Injectable({ providedIn: 'root' })
export class MapService {
  readonly velmor = Velmor;
  /** The raster map library, once loaded: pages make their markers and layers with it. */
  raster?: Raster;
  /** The vector map library, once loaded. */
  vector?: Vector;
  /** Puts a vector map below a raster map, once both are loaded. */
  addVectorMap?: AddVectorMap;
  /** Makes the drawing tools of a vector map, once they are loaded. */
  drawControl?: () => DrawControl;

  /** Loads what raster maps and drawings need. */
  get(): Observable<true> {
    return this.load(async () => {
      this.raster ??= (await import('./raster/raster')).raster;
    });
  }

  /** Loads what vector maps need. */
  getGl(): Observable<true> {
    return this.load(async () => {
      this.vector ??= (await import('./vector/vector')).vector;
    });
  }

  /** Loads what vector maps need, with their tools for drawing. */
  getGlDraw(): Observable<true> {
    return this.getGl().pipe(
      concatMap(() =>
        this.load(async () => {
          this.drawControl ??= (await import('./vector/draw-control')).drawControl;
        }),
      ),
    );
  }

  /** Loads both, and what puts a vector map below a raster map. */
  getGl2(): Observable<true> {
    return forkJoin([this.get(), this.getGl()]).pipe(
      concatMap(() =>
        this.load(async () => {
          this.addVectorMap ??= (await import('./vector/vector-in-raster')).addVectorMap;
        }),
      ),
    );
  }

  /** Loads raster maps with their tools for lines and areas: `raster.Draw`, "draw:created". */
  getPM(): Observable<true> {
    return this.get().pipe(concatMap(() => this.load(() => import('./raster/shape-tools'))));
  }

  /** Loads a script unless the object that it defines is there already, and yields the object. */
  getJS<T = any>(path: string, name: string): Observable<T> {
    const find = () => name.split('.').reduce<any>((object, step) => object?.[step], globalThis);
    return defer(() => (find() === undefined ? Velmor.require(path, false).pipe(map(find)) : of(find())));
  }

  map(element: HTMLElement, { gd, tx, wx, ignore, t, ...options }: RasterMapOptions = {}): L.Map {
    const raster = this.raster!;
    const made = raster.map(element, {
      center: [22.631026, 114.111701],
      zoom: 8,
      zoomControl: false,
      attributionControl: false,
      preferCanvas: true,
      ...options,
    });
    followSize(made);
    stopWhenRemoved(made);
    const { gcj02Tiles, bd09Tiles } = settings.maps;
    const address =
      gd || !(tx || wx || ignore)
        ? onlineTiles.road(gcj02Tiles)
        : tx
          ? onlineTiles.labelled(bd09Tiles)
          : wx && onlineTiles.satellite(gcj02Tiles);
    if (address) raster.tileLayer(address + (t ? `&t=${t}` : ''), { subdomains: '1234' }).addTo(made);
    return made;
  }

  mapGlSource(type: CoordType = Velmor.config.get('coordType')!): SourceSpecification | undefined {
    return baseSource(type);
  }

  mapGlLayers(type: CoordType = Velmor.config.get('coordType')!): LayerSpecification[] {
    return baseLayers(type);
  }

  mapGlProject(): LayerSpecification[] {
    return projectLayers();
  }

  mapStyle(type: CoordType = Velmor.config.get('coordType')!): StyleSpecification {
    return mapStyle(type);
  }

  /** The options of a vector map that keeps its view in the page's address. */
  mapOptions(element: HTMLElement): MapOptions {
    return { ...this.vectorOptions(element), hash: 'map' };
  }

  /** The tile server's own style, or without the server a plain one. */
  serverStyle(): Observable<StyleSpecification> {
    const { tileServer } = settings.maps;
    if (!tileServer) return of(this.mapStyle());
    return defer(async () => {
      const response = await fetch(`${tileServer}/style/v1.json`, { signal: AbortSignal.timeout(10_000) });
      if (!response.ok) throw new Error(`${response.status} ${response.url}`);
      return (await response.json()) as StyleSpecification;
    }).pipe(
      catchError((failure) => {
        Velmor.error()(failure);
        return of(this.mapStyle());
      }),
    );
  }

  mapGl(element: HTMLElement, { style }: { style?: StyleSpecification } = {}, type?: CoordType): VectorMap {
    const options = this.vectorOptions(element, type);
    const made = new this.vector!.Map(style ? { ...options, style } : options);
    // Tiles that can't be fetched leave the ground bare, no more.
    made.on('error', ({ error }) => Velmor.error()(error));
    return made;
  }

  /** A drawing as a map. */
  pic(
    element: HTMLElement,
    address: string,
    { switch: hasQualities, ...options }: DrawingMapOptions = {},
    drawing: DrawingOptions = {},
  ): DrawingMap {
    const raster = this.raster!;
    const made = raster.map(element, {
      crs: raster.VelmorCRS,
      center: [0, 0],
      zoom: 2,
      zoomSnap: 0,
      zoomControl: false,
      attributionControl: false,
      closePopupOnClick: false,
      preferCanvas: true,
      // An iPhone tells of no long press, and in the shell the library doesn't take it for one.
      tapHold: raster.Browser.mobile && raster.Browser.webkit && !raster.Browser.chrome,
      minZoom: -2,
      maxZoom: 6,
      maxBounds: DRAWING_SQUARE,
      ...options,
    });
    followSize(made);
    stopWhenRemoved(made);
    const isLocal = hasQualities && !drawing.online;
    const result = new DrawingMap(made, raster, drawing, isLocal ? 'smooth' : 'lossless');
    if (isLocal) this.addQualityButton(result);
    result.pic(address);
    return result;
  }

  private addQualityButton(drawing: DrawingMap): void {
    const el = document.createElement('div');
    el.className = 'm-toolbar';
    const button = el.appendChild(document.createElement('button'));
    button.type = 'button';
    const nameQuality = () => (button.textContent = drawing.quality === 'smooth' ? '流畅' : '无损');
    nameQuality();
    button.onclick = () => {
      button.textContent = '加载中……';
      drawing.toggle(nameQuality);
    };
    drawing.map.on('sheet:load', nameQuality);
    drawing.raster.elementControl({ position: 'bottomleft', el }).addTo(drawing.map);
  }

  private vectorOptions(element: HTMLElement, type?: CoordType): MapOptions {
    return {
      container: element,
      style: this.mapStyle(type),
      attributionControl: false,
      localIdeographFontFamily: IDEOGRAPHS,
    };
  }

  private load(work: () => Promise<unknown>): Observable<true> {
    return defer(work).pipe(map(() => true as const));
  }
}

/** The library ends a zoom by a timer, which would look for the panes of a map that has gone. */
function stopWhenRemoved(map: L.Map): void {
  map.on('unload', () => Object.assign(map, { _animatingZoom: false }));
}

/** The map's element may get its size late, or another one when the phone is turned. */
function followSize(map: L.Map): void {
  const observer = new ResizeObserver(([{ contentRect }]) => {
    // Under another page it has no size, and would lose its view by fitting into none.
    if (contentRect.width && contentRect.height) map.invalidateSize({ animate: false });
  });
  observer.observe(map.getContainer());
  map.on('unload', () => observer.disconnect());
}
