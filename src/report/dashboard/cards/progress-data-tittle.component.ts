/*
 * Draws the title row of a score card and reports a click on it. Title and status name are worked
 * out when the input changes, so the template only reads finished strings.
 */
import { Component, EventEmitter, Input, Output, type OnChanges } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import '@app/theme/icons';
import { projectStates } from './layer-chooser.popover';

/** A project or an enterprise. */
export interface CardSubject {
  name: string;
  aliasName?: string;
  status?: number;
}

/** The title row of a score card, which leads into what the card is about. */
@Component({
  selector: 'progress-data-tittle',
  imports: [IonIcon],
  template: `
    <button class="row" (click)="entered.emit()">
      <span class="text">
        <b>{{ tittle }}</b>
        <span class="tag review">第三方</span>
        @if (status) {
          <span class="tag">{{ status }}</span>
        }
      </span>
      <ion-icon name="ios-log-in-outline" aria-hidden="true" />
    </button>
  `,
  styles: `
    .text {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      gap: 4px 8px;
    }
  `,
})
export class ProgressDataTittleComponent implements OnChanges {
  @Input() data?: CardSubject;
  @Output() readonly entered = new EventEmitter<void>();

  tittle = '';
  status?: string;

  /**
   * Runs when `data` is replaced; changing the object in place leaves the old title.
   */
  ngOnChanges(): void {
    // With `||` an empty alias falls back to the name too.
    this.tittle = this.data?.aliasName || this.data?.name || '';
    // A status that isn't in the table finds nothing, and its tag is left out.
    this.status = projectStates.find(({ value }) => value === this.data?.status)?.name;
  }
}
