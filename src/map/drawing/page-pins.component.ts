import { Component, Input } from '@angular/core';
import { LongPressDirective } from '@app/widgets/long-press.directive';
import { MapMarkerDirective } from '../markers/map-marker.directive';
import type { DrawingPage } from './drawing-page';
import { DrawingPin, type Pin } from './drawing-pin.component';

/** The pins of a page that lets them be moved and deleted, until its drawing takes them. Its content is `<pin-actions>`. */
@Component({
  selector: 'page-pins',
  imports: [DrawingPin, LongPressDirective, MapMarkerDirective],
  template: `
    <div>
      @for (marker of page.markers; track marker) {
        <drawing-pin
          [marker]="marker"
          [mapMarker]="marker"
          (added)="page.added($event)"
          (removed)="page.removed($event)"
          (longPress)="page.press($event, marker)"
        />
      }
    </div>
    <ng-content />
  `,
  host: { hidden: '' },
})
export class PagePins {
  @Input({ required: true }) page!: DrawingPage<Pin>;
}
