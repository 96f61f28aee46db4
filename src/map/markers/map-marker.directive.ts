import { Directive, ElementRef, EventEmitter, Input, Output, inject, type OnDestroy, type OnInit } from '@angular/core';
import { keepPlace } from './keep-place';
import type { IMapMarker } from './map-marker.model';

/** Makes an element the icon of a marker. The page answers `added` and `removed` with the map's `add` and `remove`. */
@Directive({ selector: '[mapMarker]' })
export class MapMarkerDirective implements OnInit, OnDestroy {
  @Input({ required: true }) mapMarker!: IMapMarker;
  @Output() readonly added = new EventEmitter<IMapMarker>();
  @Output() readonly removed = new EventEmitter<IMapMarker>();

  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private leavePlace?: () => void;

  ngOnInit(): void {
    this.leavePlace = keepPlace(this.element);
    this.mapMarker.el = this.element;
    this.added.emit(this.mapMarker);
  }

  ngOnDestroy(): void {
    this.leavePlace?.();
    this.removed.emit(this.mapMarker);
  }
}

export { MapMarkerDirective as MapMarkerV2Directive };
