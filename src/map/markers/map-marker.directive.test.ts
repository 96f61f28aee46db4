/*
 * Checks that a map ends up with exactly the markers of the page's list, however the list changes.
 * A bare div plays the map: `added` appends the element, `removed` takes it out.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { MapMarkerDirective } from './map-marker.directive';
import type { IMapMarker } from './map-marker.model';

@Component({
  imports: [MapMarkerDirective],
  template: `
    <div hidden>
      @for (marker of markers; track marker.id) {
        <b [mapMarker]="marker" (added)="map.append($event.el!)" (removed)="$event.el!.remove()">{{ marker.id }}</b>
      }
    </div>
  `,
})
class Page {
  readonly map = document.createElement('div');
  markers: IMapMarker[] = [];

  show(ids: string): void {
    // A marker that stays must remain the same object, because `removed` finds the element on it.
    this.markers = [...ids].map((id) => this.markers.find((one) => one.id === id) ?? { id, latlng: [0, 0], tag: {} });
  }
}

it.each([
  ['another in its place', 'a', 'b'],
  ['one before it', 'a', 'ba'],
  ['them in another order', 'abcd', 'dbca'],
  ['some of them and a new one between', 'abcd', 'daxc'],
])('has the right markers on the map when the page shows %s', (_, before, after) => {
  const fixture = TestBed.createComponent(Page);
  const { componentInstance: page } = fixture;
  for (const ids of [before, after]) {
    page.show(ids);
    fixture.changeDetectorRef.markForCheck();
    fixture.detectChanges();
  }
  // Only membership counts, since the map keeps the order of adding: 'daxc' is compared as 'acdx'.
  expect([...page.map.textContent!].sort().join('')).toBe([...after].sort().join(''));
});
