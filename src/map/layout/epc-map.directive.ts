/*
 * Loads the server's style together with the map library, with the drawing tools if asked for, and
 * makes the map when both have arrived. After the map's own load event it adds the drawing control
 * and then emits `mapLoad`. Loading runs outside Angular's zone; the output is emitted inside it.
 */
import {
  Directive,
  ElementRef,
  EventEmitter,
  Input,
  NgZone,
  Output,
  inject,
  type AfterViewInit,
  type OnDestroy,
} from '@angular/core';
import type DrawControl from '@mapbox/mapbox-gl-draw';
import type { Map as VectorMap, StyleSpecification } from 'maplibre-gl';
import { forkJoin, type Subscription } from 'rxjs';
import { Velmor } from '@app/core/velmor';
import { MapService } from '../map-service';
import { drawStyles } from '../vector/draw-styles';

/** A vector map in the tile server's own style, on which points, lines and areas can be drawn. */
@Directive({ selector: '[epc-map]', exportAs: 'epcMap' })
export class EpcMapDirective implements AfterViewInit, OnDestroy {
  /**
   * Read when the library is chosen and again on load, so it has to be set from the start and stay
   * the same.
   */
  @Input() isDrawing = false;
  @Output() readonly mapLoad = new EventEmitter<true>();

  map?: VectorMap;
  /**
   * Set only in drawing mode, and not before the map has loaded.
   */
  draw?: DrawControl;
  readonly styles = drawStyles;

  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly rmap = inject(MapService);
  private readonly zone = inject(NgZone);
  private loading?: Subscription;

  ngAfterViewInit(): void {
    const library = this.isDrawing ? this.rmap.getGlDraw() : this.rmap.getGl();
    this.loading = this.zone.runOutsideAngular(() =>
      forkJoin([this.rmap.serverStyle(), library]).subscribe({
        next: ([style]) => this.start(style),
        error: Velmor.error(),
      }),
    );
  }

  ngOnDestroy(): void {
    this.loading?.unsubscribe();
    this.map?.remove();
  }

  /**
   * Needs the library from `getGlDraw`, which provides `drawControl`.
   */
  initDraw(map: VectorMap): void {
    this.draw = this.rmap.drawControl!();
    map.addControl(this.draw);
  }

  private start(style: StyleSpecification): void {
    const map = (this.map = this.rmap.mapGl(this.host, { style }));
    // The control comes before the event, so that listeners to `mapLoad` find `draw` set.
    map.on('load', () => {
      if (this.isDrawing) this.initDraw(map);
      this.zone.run(() => this.mapLoad.emit(true));
    });
  }
}
