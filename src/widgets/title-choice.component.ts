import { Component } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';

/** In the title of a page, with `titleContent`: names what the page is about, and chooses another. */
@Component({
  selector: 'button[titleChoice]',
  imports: [IonIcon],
  template: `
    <span class="long-title">
      <bdi><ng-content /></bdi>
    </span>
    <ion-icon name="qv-triangle-down" aria-hidden="true" />
  `,
  styles: `
    :host {
      display: inline-flex;
      align-items: center;
      gap: 4px;
      max-width: 100%;
      min-height: 44px;
      padding-inline: 8px;
      color: inherit;
      font: inherit;
    }
    ion-icon {
      flex: none;
      font-size: 14px;
    }
    :host(:disabled) ion-icon {
      display: none;
    }
  `,
})
export class TitleChoice {}
