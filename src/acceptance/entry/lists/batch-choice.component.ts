/*
 * Offers the panel's existing batches and a button for a new one once its lists are ready. Until
 * then the load state of those lists takes the whole place, button included.
 */
import { Component, Input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import type { CheckPanel } from '@app/measure/checks/panel/check-panel';
import { LoadState } from '@app/widgets/loading/load-state.component';

/** A check panel while no batch is open. Its content is the panel's list of batches. */
@Component({
  selector: 'batch-choice',
  imports: [IonButton, IonIcon, LoadState],
  template: `
    @if (panel.lists.isReady) {
      <div class="measure-batchs-checks"><ng-content /></div>
      <div class="bottom-bar">
        <ion-button (click)="panel.newBatch()">
          <ion-icon slot="start" name="add" />
          新建验收批
        </ion-button>
      </div>
    } @else {
      <load-state [of]="panel.lists" empty="" />
    }
  `,
  styleUrl: '../../../measure/checks/panel/check-panel.css',
})
export class BatchChoice {
  /**
   * Both the loading state and the new batch go through this panel; nothing is kept here.
   */
  @Input({ required: true }) panel!: CheckPanel;
}
