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

  constructor(
    readonly map: L.Map,
    readonly raster: Raster,
    private readonly options: DrawingOptions = {},
    private readonly firstQuality: Quality = 'lossless',
  ) {
    this.quality = firstQuality;
  }

  /** Shows another drawing, or none. */
  pic(address: string): void {
    this.uri = address;
    this.quality = this.firstQuality;
    this.sheet?.remove();
    this.sheet = undefined;
    if (address) void this.show().then((bounds) => this.tell(bounds));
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

  private tell(bounds?: L.LatLngBoundsLiteral | null): void {
    if (bounds === undefined) return;
    if (bounds && this.options.loadedToBound !== false) this.map.fitBounds(bounds, { animate: false });
    this.map.fire('sheet:load', { isLoaded: !!bounds });
  }

  /** Answers the bounds of the drawing, null when it can't be loaded, nothing when another one is wanted by then. */
  private async show(): Promise<L.LatLngBoundsLiteral | null | undefined> {
    const { uri, quality } = this;
    const isWanted = () => this.uri === uri && this.quality === quality && !!this.map.getPane('mapPane');
    this.showLoading(true);
    try {
      const { element, width, height } = await loadPicture(uri, quality);
      if (!isWanted()) return undefined;
      const bounds = drawingBounds(width, height);
      // It takes any element.
      const sheet = this.raster.svgOverlay(element as unknown as SVGElement, bounds).addTo(this.map);
      this.sheet?.remove();
      this.sheet = sheet;
      return bounds;
    } catch (error) {
      if (!isWanted()) return undefined;
      Velmor.error()(error);
      return null;
    } finally {
      if (isWanted()) this.showLoading(false);
    }
  }

  private showLoading(isLoading: boolean): void {
    const hasNotice = isLoading && Velmor.config.get('pdf:loading') !== false;
    this.map.getContainer().classList.toggle('drawing-loading', hasNotice);
  }
}
