/*
 * Keeps a Leaflet map in the directive's element for as long as the element lives. Each refresh
 * waits for the map service, removes the previous map and has the subclass build the next one in
 * `start`. This runs outside Angular's zone, so map events cause no change detection unless a
 * subclass enters the zone again.
 */
import { Directive, ElementRef, NgZone, inject, type AfterViewInit, type OnDestroy } from '@angular/core';
import type L from 'leaflet';
import type { Subscription } from 'rxjs';
import { Velmor } from '@app/core/velmor';
import { MapService } from './map-service';
import { Timers } from './timers';

/** What turns its element into a raster map. */
@Directive()
export abstract class RasterMapHost implements AfterViewInit, OnDestroy {
  map?: L.Map;

  protected readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  protected readonly rmap = inject(MapService);
  protected readonly zone = inject(NgZone);
  protected readonly timers = new Timers();
  private loading?: Subscription;

  ngAfterViewInit(): void {
    this.refresh();
  }

  ngOnDestroy(): void {
    this.loading?.unsubscribe();
    this.timers.clear();
    this.map?.remove();
  }

  /** Makes the map anew; another `t` fetches its tiles again. */
  refresh(t = 0): void {
    // A call still waiting is dropped, so its `t` never reaches `start`.
    this.loading?.unsubscribe();
    this.loading = this.zone.runOutsideAngular(() =>
      this.rmap.get().subscribe({
        next: () => {
          this.map?.remove();
          this.start(t);
        },
        error: Velmor.error(),
      }),
    );
  }

  invalidateSize(): void {
    this.map?.invalidateSize();
  }

  /** Sets `map`. */
  protected abstract start(t: number): void;
}
