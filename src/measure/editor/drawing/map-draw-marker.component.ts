/*
 * Shows a name on a drawing, or a field in which to edit it, and hands out its own element to be
 * placed. The element is stored in `marker.el` before `inited` fires, since `markerInit` of the
 * drawing reads it from there. Typing writes straight into the label that was passed in, so its
 * owner sees each change.
 */
import { Component, ElementRef, EventEmitter, Input, Output, inject, type AfterContentInit } from '@angular/core';
import type { IMapMarker } from '@app/map/markers/map-marker.model';
import { MarkerInputDirective } from './marker-input.directive';

/** A name that is written on a drawing. */
export interface DrawingLabel {
  id: string;
  name: string;
  LatLng: IMapMarker['latlng'];
  isEdit?: boolean;
  /**
   * Missing until the component of this label has come up.
   */
  el?: HTMLElement;
}

@Component({
  selector: 'map-draw-marker',
  imports: [MarkerInputDirective],
  template: `
    @if (marker.isEdit) {
      <input #field marker-input aria-label="名称" [value]="marker.name" (input)="marker.name = field.value" />
    } @else {
      <span>{{ marker.name }}</span>
    }
  `,
  styles: `
    :host {
      display: block;
      width: 0;
      font-size: 14px;
      white-space: nowrap;
    }
    input {
      width: 250px;
      border: 0;
      background: none;
      text-align: center;
      pointer-events: auto;
    }
  `,
})
export class MapDrawMarkerComponent implements AfterContentInit {
  @Input({ required: true }) marker!: DrawingLabel;
  @Output() readonly inited = new EventEmitter<MapDrawMarkerComponent>();

  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  ngAfterContentInit(): void {
    this.marker.el = this.element;
    this.inited.emit(this);
  }
}
