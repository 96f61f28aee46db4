/*
 * Draws the app's outermost frame, one page stack inside ion-app with swipeBack switched off.
 */
import { Component } from '@angular/core';
import { IonApp } from '@ionic/angular/ion-app';
import { PageStack } from './navigator';

@Component({
  selector: 'app-root',
  imports: [IonApp, PageStack],
  template: `
    <ion-app><page-stack [swipeBack]="false" /></ion-app>
  `,
})
export class AppRootComponent {}
