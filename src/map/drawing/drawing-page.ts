import { Directive, ElementRef, ViewChild, type OnDestroy } from '@angular/core';
import type L from 'leaflet';
import type { IMapMarker, MapOperateEvent, MapPlace } from '../markers/map-marker.model';
import { MapMarkersDirective, type OutlineFeature } from '../markers/map-markers.directive';
import { Timers } from '../timers';
import { PinActions } from './pin-actions.component';

/** A marker whose `tag.isNew` is set becomes current when it reaches the drawing. */
export type PageMarker = IMapMarker<{ isNew?: boolean }>;

/**
 * A drawing on which the user places, chooses, moves and deletes markers. The template holds the `map-markers`
 * directive and, hidden, the markers' elements and `<pin-actions>`. A page says what each deed does to its records.
 */
@Directive()
export abstract class DrawingPage<Marker extends PageMarker> implements OnDestroy {
  pic = '';
  geometry?: OutlineFeature[];
  markers: Marker[] = [];
  /** The current one. */
  marker?: Marker;
  /** The one that the popup's actions apply to. */
  pressMarker?: Marker;
  popup?: L.Popup;

  @ViewChild(MapMarkersDirective) map!: MapMarkersDirective;
  @ViewChild(PinActions, { read: ElementRef }) private readonly actions!: ElementRef<HTMLElement>;

  protected readonly timers = new Timers();

  ngOnDestroy(): void {
    this.timers.clear();
  }

  operate(event: MapOperateEvent): void {
    if (event.cmd === 'click') this.operateClick(event);
    else if (event.cmd === 'move') this.putDown(event.marker);
  }

  /** A tap first ends what is under way: it closes the popup, or ends the dragging. */
  operateClick(event: MapOperateEvent): void {
    const edited = this.editing();
    const marker = (!edited && this.isPlacing && event.cmd === 'click' && event.beside) || event.marker;
    if (this.popup) this.closePopup();
    else if (edited) {
      if (edited.id !== marker.id) this.cancelEdit();
    } else if ('el' in marker) this.tappedMarker(marker as Marker);
    else if (this.isOnDrawing(marker.latlng)) this.tappedDrawing(marker.latlng);
  }

  added(marker: IMapMarker): void {
    if (marker.tag.isNew) {
      this.current(marker as Marker);
      delete marker.tag.isNew;
    }
    this.map.add(marker);
  }

  removed(marker: IMapMarker): void {
    this.map.remove(marker);
  }

  /** A long press offers to move or delete the marker. */
  press(event: Event, marker: Marker): void {
    event.preventDefault();
    this.setCurrent();
    this.offerActions(marker);
  }

  moveMarker(): void {
    this.cancelEdit();
    this.timers.later(300, () => {
      this.closePopup();
      if (this.pressMarker) this.editing(this.pressMarker);
    });
  }

  removeMarker(): void {
    const pressed = this.pressMarker;
    this.closePopup();
    this.pressMarker = undefined;
    this.setCurrent();
    if (!pressed || !this.markers.includes(pressed)) return;
    this.markers = this.markers.filter((marker) => marker !== pressed);
    this.deleted(pressed);
  }

  /** Makes a marker current, or none. It waits, since a new marker asks for it while the page is being drawn. */
  current(marker?: Marker): void {
    this.timers.later(10, () => {
      this.setCurrent(marker);
      if (this.marker) this.chosen(this.marker);
    });
  }

  /** Lets a marker be dragged. Without one it answers the marker that can be. */
  editing(marker?: Marker): Marker | undefined {
    if (!marker) return this.markers.find(({ status }) => status.editing);
    marker.status.editing = true;
    this.map.edit(marker);
    return marker;
  }

  cancelEdit(marker = this.editing()): Marker | undefined {
    if (!marker) return undefined;
    marker.status.editing = false;
    this.map.cancelEdit(marker);
    return marker;
  }

  closePopup(): void {
    if (this.popup) this.map.closePopup(this.popup);
    this.popup = undefined;
  }

  /** Whether taps place markers, also close to others. A page with tools says which of them do. */
  protected get isPlacing(): boolean {
    return true;
  }

  /** A tap on a free place of the drawing. */
  protected abstract tappedDrawing(latlng: [number, number]): void;

  /** The marker has been dragged, and its `latlng` is the new place. */
  protected abstract moved(marker: Marker, from: [number, number]): void;

  /** The marker has left `markers`. */
  protected deleted(_marker: Marker): void {}

  /** The marker has become current. */
  protected chosen(_marker: Marker): void {}

  protected tappedMarker(marker: Marker): void {
    this.current(marker);
  }

  /** At once. */
  protected setCurrent(marker?: Marker): void {
    for (const one of this.markers) one.status.current = one === marker;
    this.marker = this.markers.find((one) => one === marker);
  }

  /** The popup opens when the finger has left, or lifting it would be a tap on an action. */
  protected offerActions(marker: Marker): void {
    this.pressMarker = marker;
    this.timers.later(500, () => {
      if (this.pressMarker !== marker) return;
      this.closePopup();
      this.popup = this.map.popup(marker, this.actions.nativeElement);
    });
  }

  protected isOnDrawing(latlng: [number, number]): boolean {
    return !!this.map.map?.contains(latlng);
  }

  /** A marker that is put down beside the drawing goes back. */
  private putDown({ id, latlng }: MapPlace): void {
    const marker = this.markers.find((one) => one.id === id);
    if (!marker) return;
    if (this.isOnDrawing(latlng)) {
      const from = marker.latlng;
      marker.latlng = latlng;
      this.moved(marker, from);
    } else marker.tag.mk?.setLatLng(marker.latlng);
  }
}
