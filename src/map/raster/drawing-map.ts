import type L from 'leaflet';
import { Velmor } from '@app/core/velmor';
import { loadPicture, type Quality } from './drawing-picture';
import { drawingBounds } from './drawing-plane';
import type { Raster } from './raster';

export interface DrawingOptions {
  /** The drawing is a file of the server, not of the phone. */
  online?: boolean;
  /** False leaves the view as it is when the drawing has loaded. */
  loadedToBound?: boolean;
}

/** What the map tells with "sheet:load" when a drawing has loaded or could not be. */
export interface SheetLoadEvent extends L.LeafletEvent {
  isLoaded: boolean;
}

/** A drawing as a map that can be moved and zoomed. */
export class DrawingMap {
  /** The address of the drawing that is shown. */
  uri = '';
  quality: Quality;
  private sheet?: L.Layer;
  private bounds?: L.LatLngBounds;
  /** The zoom at which the whole drawing fills the view. */
  private wholeZoom?: number;
  private retry?: HTMLElement;

  constructor(
    readonly map: L.Map,
    readonly raster: Raster,
    private readonly options: DrawingOptions = {},
    private readonly firstQuality: Quality = 'lossless',
  ) {
    this.quality = firstQuality;
    // Whoever sees the whole drawing also does after turning the phone.
    map.on('resize', () => {
      if (map.getZoom() === this.wholeZoom) this.showWhole();
    });
  }

  /** Shows another drawing, or none. */
  pic(address: string): void {
    this.uri = address;
    this.quality = this.firstQuality;
    this.sheet?.remove();
    this.sheet = this.bounds = undefined;
    this.notice('');
    if (address) void this.show().then((bounds) => this.tell(bounds));
  }

  /** Whether a place lies on the drawing that is shown, not beside it. */
  contains(place: L.LatLngExpression): boolean {
    return !!this.bounds?.contains(place as L.LatLngTuple);
  }

  /** Changes between the smooth and the lossless drawing, which stays as it is when that fails. */
  toggle(done: () => void): void {
    const before = this.quality;
    this.quality = before === 'smooth' ? 'lossless' : 'smooth';
    void this.show().then((bounds) => {
      if (bounds === null) this.quality = before;
      done();
    });
  }

  /** As it is shown first. */
  showWhole(): void {
    if (!this.bounds) return;
    this.map.fitBounds(this.bounds, { animate: false });
    this.wholeZoom = this.map.getZoom();
  }

  private tell(bounds?: L.LatLngBoundsLiteral | null): void {
    if (bounds === undefined) return;
    if (bounds && this.options.loadedToBound !== false) this.showWhole();
    this.map.fire('sheet:load', { isLoaded: !!bounds });
  }

  /** Answers the bounds of the drawing, null when it can't be loaded, nothing when another one is wanted by then. */
  private async show(): Promise<L.LatLngBoundsLiteral | null | undefined> {
    const { uri, quality } = this;
    const isWanted = () => this.uri === uri && this.quality === quality && !!this.map.getPane('mapPane');
    this.notice(Velmor.config.get('pdf:loading') === false ? '' : '图纸加载中……');
    try {
      const { element, width, height } = await loadPicture(uri, quality);
      if (!isWanted()) return undefined;
      const bounds = drawingBounds(width, height);
      // It takes any element.
      const sheet = this.raster.svgOverlay(element as unknown as SVGElement, bounds).addTo(this.map);
      this.sheet?.remove();
      this.sheet = sheet;
      this.bounds = this.raster.latLngBounds(bounds);
      this.notice('');
      return bounds;
    } catch (error) {
      if (!isWanted()) return undefined;
      Velmor.error()(error);
      if (this.sheet) this.notice('');
      else this.offerRetry();
      return null;
    }
  }

  /** In the middle of the map. */
  private notice(text: string): void {
    this.map.getContainer().dataset['notice'] = text;
    this.retry?.remove();
  }

  private offerRetry(): void {
    this.notice('加载图纸失败');
    const button = (this.retry = document.createElement('button'));
    button.className = 'map-retry';
    button.textContent = '重试';
    button.onclick = () => this.pic(this.uri);
    this.raster.DomEvent.disableClickPropagation(button);
    this.map.getContainer().append(button);
  }
}
