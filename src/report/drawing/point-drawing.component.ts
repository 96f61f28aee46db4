/*
 * Splits points between markers on a sheet and a list below it. `place` does so from the inputs
 * and from `state`, which leaves 'loading' for 'drawn' or 'failed' once the sheet reports through
 * `inited`. Markers wait for 'drawn', while a failed or absent sheet sends all points to the list.
 * Taps on markers and on list rows both end in `tap`, which closes the popup before it emits.
 */
import {
  Component,
  EventEmitter,
  Input,
  Output,
  ViewChild,
  type OnChanges,
  type OnDestroy,
  type SimpleChanges,
} from '@angular/core';
import { MapMarkerDirective } from '@app/map/markers/map-marker.directive';
import type { IMapMarker, MapOperateEvent } from '@app/map/markers/map-marker.model';
import { MapMarkersDirective, type OutlineFeature } from '@app/map/markers/map-markers.directive';
import { Timers } from '@app/map/timers';
import { PointFace } from '@app/measure/editor/drawing/point-face.component';
import type { DrawnPoint } from './drawn-point.model';

/** A popup waits for the map to come to rest. */
const PAN_TIME = 300;

/**
 * The points of a report on their drawing, or on the geographic map. Those that can't stand there, for want of a place
 * or of a drawing, are listed below it. The kind of map is fixed when it first shows.
 */
@Component({
  selector: 'point-drawing',
  imports: [MapMarkerDirective, MapMarkersDirective, PointFace],
  template: `
    @if (pic || isMap) {
      <div class="sheet-area">
        <div hidden>
          @for (marker of markers; track marker) {
            @let point = marker.tag.point;
            <point-face
              [classes]="point.classes"
              [isCamera]="point.isCamera"
              [text]="point.label"
              [class.current]="point.id === current"
              [mapMarker]="marker"
              (added)="sheet.add($event)"
              (removed)="sheet.remove($event)"
            />
          }
        </div>
        <div
          #sheet="mapMarkers"
          map-markers
          [pic]="pic"
          [online]="true"
          [geometry]="geometry"
          [isMap]="isMap"
          [minHeight]="minHeight"
          (inited)="inited($event)"
          (operate)="operate($event)"
        ></div>
      </div>
    }
    @if (unplaced.length) {
      <div class="unplaced">
        <div class="sub-title">未在图纸上显示的点</div>
        <div class="list">
          @for (point of unplaced; track point) {
            <button class="row arrow" [class.selected]="point.id === current" (click)="tap(point)">
              <point-face [classes]="point.classes" [isCamera]="point.isCamera" />
              <span class="text">{{ point.name }}</span>
            </button>
          }
        </div>
      </div>
    }
  `,
  styles: `
    :host {
      display: flex;
      flex: 1 1 0;
      flex-direction: column;
      min-height: 0;
    }
    .sheet-area {
      flex: 1 1 0;
      min-height: 0;
    }
    .unplaced {
      overflow-y: auto;
    }
    .sheet-area + .unplaced {
      max-height: 40%;
    }
    .current {
      filter: drop-shadow(0 0 2px var(--primary)) drop-shadow(0 0 3px var(--primary));
      scale: 1.2;
    }
  `,
})
export class PointDrawing<Point extends DrawnPoint> implements OnChanges, OnDestroy {
  /**
   * Replace the array to change it: `ngOnChanges` sees a new reference, not points that were added
   * or altered in place.
   */
  @Input({ required: true }) points: readonly Point[] = [];
  @Input() pic?: string;
  @Input() geometry?: OutlineFeature[];
  @Input() isMap = false;
  /** The pixels below a point with a popup that the page needs for itself. */
  @Input() minHeight = 0;
  /** The id of the point that stands out. */
  @Input() current?: string;
  /** A point, or nothing for a tap beside them. */
  @Output() readonly tapped = new EventEmitter<Point | undefined>();
  /**
   * Fires after the points have moved to the list, so a listener already gets false from
   * `isPlaced`.
   */
  @Output() readonly failed = new EventEmitter<void>();

  /**
   * Empty until the sheet is drawn. Meanwhile a point with a `latlng` is neither here nor in
   * `unplaced`.
   */
  protected markers: IMapMarker<{ point: Point }>[] = [];
  protected unplaced: readonly Point[] = [];

  @ViewChild(MapMarkersDirective) private readonly map?: MapMarkersDirective;

  private state: 'loading' | 'drawn' | 'failed' = 'loading';
  /**
   * Set when the timer fires, not at the call of `showPopup`.
   */
  private popup?: ReturnType<MapMarkersDirective['popup']>;
  private readonly timers = new Timers();

  ngOnChanges({ pic, points }: SimpleChanges): void {
    // A new drawing has to load before markers can stand on it. With `isMap` the state is kept, so
    // the markers don't wait for another `inited`.
    if (pic && !this.isMap) this.state = 'loading';
    // Other inputs, such as `current`, leave the markers alone, so an open popup survives when
    // another point is made to stand out.
    if (pic || points) this.place();
  }

  /**
   * A popup that still waits for its timer must not open on a map that is gone.
   */
  ngOnDestroy(): void {
    this.timers.clear();
  }

  /** Brings a point to the middle and opens the element above it. */
  showPopup(point: Point, content: HTMLElement): void {
    // Compares the objects, not their ids, so the caller has to pass a point out of the latest
    // `points`. One that is listed, or whose sheet isn't drawn yet, has no marker, and nothing
    // happens.
    const marker = this.markers.find(({ tag }) => tag.point === point);
    if (!marker) return;
    this.map!.map!.map.panTo(marker.latlng);
    this.timers.later(PAN_TIME, () => (this.popup = this.map!.popup(marker, content)));
  }

  /**
   * Tells only that the point is not in the list. While the sheet loads, a point with a `latlng`
   * already counts as placed.
   */
  isPlaced(point: Point): boolean {
    return !this.unplaced.includes(point);
  }

  protected inited(isLoaded: boolean): void {
    this.state = isLoaded ? 'drawn' : 'failed';
    this.place();
    if (!isLoaded) this.failed.emit();
  }

  protected operate({ cmd, marker }: MapOperateEvent): void {
    // Whatever carries no `tag` counts as a tap beside the points and emits `undefined`. Commands
    // other than a click are ignored.
    if (cmd === 'click') this.tap('tag' in marker ? marker.tag.point : undefined);
  }

  protected tap(point?: Point): void {
    this.closePopup();
    this.tapped.emit(point);
  }

  private closePopup(): void {
    // Covers the popup that is still pending; the next line covers the one that is open. Without
    // this, a tap within the 300 ms after `showPopup` would be followed by a popup for the earlier
    // point.
    this.timers.clear();
    if (this.popup) this.map?.closePopup(this.popup);
    this.popup = undefined;
  }

  private place(): void {
    // The markers are about to be replaced, and a popup must not outlast the one it stands above.
    this.closePopup();
    // A sheet that is still loading counts as present, so its points don't appear in the list for
    // a moment. Of three points, one of them without a `latlng`, one is listed during loading and
    // all three after a failure.
    const hasSheet = (this.pic || this.isMap) && this.state !== 'failed';
    this.unplaced = this.points.filter(({ latlng }) => !hasSheet || !latlng);
    // `tag` holds the very object from `points`, by which a tap gives it back and `showPopup`
    // finds its marker.
    this.markers = (hasSheet && this.state === 'drawn' ? this.points : []).flatMap((point) => {
      const { id, latlng, layer } = point;
      return latlng ? { id, latlng, layer, tag: { point } } : [];
    });
  }
}
