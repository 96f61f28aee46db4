/*
 * Draws a pile's sheet in the host element and marks the pile on it. When the map library has
 * arrived, `draw` makes the map, then picks one mark: the pile's stored shape with a label at its
 * centre, or else a ring at its coordinates, or nothing when it has neither. A changed input
 * repeats the whole drawing. The map work runs outside Angular's zone, and only the failure
 * message is brought back into it.
 */
import {
  Directive,
  ElementRef,
  Input,
  NgZone,
  inject,
  type AfterViewInit,
  type OnChanges,
  type OnDestroy,
} from '@angular/core';
import type L from 'leaflet';
import type { Subscription } from 'rxjs';
import { Api } from '@app/api/api';
import type { Pile } from '@app/api/v2/checks/pile.model';
import { Dialogs } from '@app/core/dialogs';
import { readJson } from '@app/core/values/read-json';
import { Velmor } from '@app/core/velmor';
import { MapService } from '../map-service';
import type { SheetLoadEvent } from '../raster/drawing-map';
import { placeOf } from '../raster/drawing-plane';
import type { StyledFeature } from '../raster/geometry-layer';
import type { Raster } from '../raster/raster';

/** Turns its element into the drawing of a pile, on which the pile is marked. */
@Directive({ selector: '[pile-drawing]' })
export class PileDrawingDirective implements AfterViewInit, OnChanges, OnDestroy {
  @Input({ required: true, alias: 'pile-drawing' }) pile!: Pile;

  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly rmap = inject(MapService);
  private readonly api = inject(Api);
  private readonly dialogs = inject(Dialogs);
  private readonly zone = inject(NgZone);
  private loading?: Subscription;
  private map?: L.Map;

  ngAfterViewInit(): void {
    this.loading = this.zone.runOutsideAngular(() =>
      this.rmap.get().subscribe({ next: () => this.draw(), error: Velmor.error() }),
    );
  }

  /**
   * The first call comes before `ngAfterViewInit`, when there is no map yet; the pending load then
   * draws whatever pile is current.
   */
  ngOnChanges(): void {
    if (this.map) this.zone.runOutsideAngular(() => this.draw());
  }

  ngOnDestroy(): void {
    // Unsubscribing first keeps a late library from drawing into an element that is gone.
    this.loading?.unsubscribe();
    this.map?.remove();
  }

  private draw(): void {
    // Leaflet refuses an element that still holds a map, so the old one has to go first.
    this.map?.remove();
    const address = this.api.upload.thumb(this.pile.drawingId);
    const { map, raster } = this.rmap.pic(this.host, address, { switch: true }, { online: true });
    this.map = map;
    map.on('sheet:load', (event) => {
      if (!(event as SheetLoadEvent).isLoaded) this.zone.run(() => this.dialogs.toast('加载图纸失败'));
    });

    const shape = readShape(this.pile.geoData);
    const layer = shape && (raster.geometryLayer(shape) as L.Polyline | undefined);
    const place = placeOf(this.pile);
    if (layer) this.label(raster, layer.addTo(map).getBounds().getCenter());
    else if (place) this.ring(raster, place);
  }

  private label(raster: Raster, place: L.LatLng): void {
    const { name, targetTotal, targetNumber1 } = this.pile;
    const html = document.createElement('span');
    // Zero and missing numbers are left blank: 0 of 4 for "A1" reads "A1 /4".
    html.textContent = `${name ?? ''} ${targetTotal || ''}/${targetNumber1 || ''}`;
    const icon = raster.divIcon({ html, className: 'marker-layer', iconSize: [40, 20], iconAnchor: [20, 10] });
    raster.marker(place, { icon }).addTo(this.map!);
  }

  private ring(raster: Raster, place: L.LatLngTuple): void {
    const { name, targetTotal, targetNumber1 } = this.pile;
    const html = document.createElement('div');
    html.className = 'pile-ring';
    // The share runs from 0 to 1 for counts that aren't negative: 3 of 4 gives 0.75, 5 of 4 is
    // capped at 1. A missing or zero target counts as 1, which avoids a division by zero.
    html.style.setProperty('--share', String(Math.min((targetTotal || 0) / (targetNumber1 || 1), 1)));
    html.append(name ?? '');
    raster.marker(place, { icon: raster.divIcon({ html, className: '', iconSize: [44, 44] }) }).addTo(this.map!);
  }
}

/**
 * Other geometries, such as a point, give undefined, so that `draw` falls back to the ring.
 */
function readShape(text?: string | null): StyledFeature | undefined {
  const feature = readJson(text);
  return ['Polygon', 'LineString'].includes(feature?.geometry?.type) ? feature : undefined;
}
