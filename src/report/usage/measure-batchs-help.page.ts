/*
 * Lists the businesses of the usage report, each beside what is counted in it. A click that
 * reaches the host closes the card; clicks on the text stop before it, while the close button has
 * no handler and relies on its click bubbling up.
 */
import { Component, inject } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { Navigator } from '@app/core/navigator';
import { countedBusinesses } from './counted-businesses';

/** A card that says what the usage report counts. */
@Component({
  selector: 'measure-batchs-help',
  imports: [IonIcon],
  template: `
    <div class="help" role="dialog" aria-label="帮助" (click)="$event.stopPropagation()">
      <h2>帮助</h2>
      @for (business of businesses; track $index) {
        <p>{{ business[0] }}：{{ business[1] }}</p>
      }
    </div>
    <button class="close" aria-label="关闭"><ion-icon name="qv-close-c" /></button>
  `,
  styleUrl: '../../measure/help/help-card.css',
  host: { '(click)': 'nav.close()' },
})
export default class MeasureBatchsHelpComponent {
  /**
   * Shares its source with the report's columns, so both keep the same order.
   */
  protected readonly businesses = countedBusinesses();
  protected readonly nav = inject(Navigator);
}
