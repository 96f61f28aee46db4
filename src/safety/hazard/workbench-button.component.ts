/*
 * Draws a close button for a page header which, once the question about leaving has been answered,
 * pops the page stack down to index 0.
 */
import { Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { Dialogs } from '@app/core/dialogs';
import { Navigator } from '@app/core/navigator';
import { askForWorkbench } from '@app/measure/area/ask-for-workbench';

/** Stands beside a header's arrow, and leaves all pages at once. */
@Component({
  selector: 'workbench-button',
  imports: [IonButton, IonIcon],
  template: `
    <ion-button aria-label="回到工作台" (click)="appCenter()"><ion-icon slot="icon-only" name="qv-close" /></ion-button>
  `,
  styles: `
    :host {
      display: contents;
    }
  `,
})
export class WorkbenchButton {
  private readonly nav = inject(Navigator);
  private readonly dialogs = inject(Dialogs);

  appCenter(): void {
    // Navigation waits for the question to emit; if it completes without a value, the pages stay.
    askForWorkbench(this.dialogs).subscribe(() => this.nav.popTo(0));
  }
}
