import { Component, EventEmitter, Output } from '@angular/core';
import { IonRefresher } from '@ionic/angular/ion-refresher';
import { IonRefresherContent } from '@ionic/angular/ion-refresher-content';

/** A pull that goes on until it is told that the list has come. */
export interface Refresher {
  complete(): unknown;
}

/** Lets the user pull a page's content down to reload it: `<ion-content><pull-refresh (pulled)="doRefresh($event)" /> …` */
@Component({
  selector: 'pull-refresh',
  imports: [IonRefresher, IonRefresherContent],
  template: `
    <ion-refresher slot="fixed" (ionRefresh)="pulled.emit($any($event).target)">
      <ion-refresher-content
        pullingIcon="arrow-dropdown"
        pullingText="松开手进行刷新"
        refreshingSpinner="circles"
        refreshingText="正在加载..."
      ></ion-refresher-content>
    </ion-refresher>
  `,
  styles: `
    :host {
      display: contents;
    }
  `,
  host: { slot: 'fixed' },
})
export class PullRefresh {
  @Output() readonly pulled = new EventEmitter<Refresher>();
}
