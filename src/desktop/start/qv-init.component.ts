/*
 * Fills the screen with a spinner or, once `failure` has a text, with that text and a button that
 * calls `retry`.
 */
import { Component } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonSpinner } from '@ionic/angular/ion-spinner';

/** Shown while start-up work runs, and with a button to try again when it failed. */
@Component({
  selector: 'qv-init',
  imports: [IonContent, IonSpinner, IonButton],
  template: `
    <ion-content [fullscreen]="true">
      <div class="center">
        @if (failure) {
          <p>{{ failure }}</p>
          <ion-button (click)="retry?.()">重试</ion-button>
        } @else {
          <ion-spinner />
        }
      </div>
    </ion-content>
  `,
  styles: `
    .center {
      display: flex;
      flex-direction: column;
      align-items: center;
      justify-content: center;
      height: 100%;
    }
  `,
})
export class QvInitComponent {
  /**
   * Without a text the spinner stays and there is no button, so `retry` alone has no effect.
   */
  failure?: string;
  /**
   * Optional: without it a tap on the button does nothing.
   */
  retry?: () => void;
}
