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
  private sheet?: L.Layer;

  constructor(
    readonly map: L.Map,
    readonly raster: Raster,
    private readonly options: DrawingOptions = {},
    private quality: Quality = 'lossless',
  ) {}

  /** Shows another drawing, or none. */
  pic(address: string): void {
    this.uri = address;
    this.sheet?.remove();
    this.sheet = undefined;
    if (address) void this.show(address, true);
  }

  /** Changes between the smooth and the lossless drawing. */
  toggle(done: () => void): void {
    this.quality = this.quality === 'smooth' ? 'lossless' : 'smooth';
    void this.show(this.uri, false).then(done);
  }

  private async show(address: string, isNew: boolean): Promise<void> {
    const { quality } = this;
    const notice = Velmor.config.get('pdf:loading') === false ? undefined : this.map.getContainer();
    const isWanted = () => this.uri === address && this.quality === quality && !!this.map.getPane('mapPane');
    try {
      const { element, width, height } = await loadPicture(address, quality);
      if (!isWanted()) return;
      const bounds = drawingBounds(width, height);
      // It takes any element.
      const sheet = this.raster.svgOverlay(element as unknown as SVGElement, bounds).addTo(this.map);
      this.sheet?.remove();
      this.sheet = sheet;
      if (isNew && this.options.loadedToBound !== false) this.map.fitBounds(bounds, { animate: false });
    } catch (error) {
      if (!isWanted()) return;
      Velmor.error()(error);
      if (isNew) this.map.fire('sheet:load', { isLoaded: false });
      return;
    }
    if (isNew) this.map.fire('sheet:load', { isLoaded: true });
  }
}
