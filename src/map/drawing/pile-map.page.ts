/*
 * Puts a pile's drawing under a page header and leaves loading, marking and cleaning up to the
 * directive.
 */
import { Component } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import type { Pile } from '@app/api/v2/checks/pile.model';
import { PageHeader } from '@app/widgets/page-header.component';
import { PileDrawingDirective } from './pile-drawing.directive';

/** Shows where on its drawing an accepted place lies. */
@Component({
  selector: 'pile-map-one',
  imports: [IonContent, PageHeader, PileDrawingDirective],
  template: `
    <page-header title="原位图" />
    <ion-content [scrollY]="false"><div [pile-drawing]="item"></div></ion-content>
  `,
})
export default class PileMapComponent {
  /**
   * Has to be set before the map is drawn, since the directive reads its fields unchecked.
   */
  item!: Pile;
}
