/*
 * A small card with a figure beside a branch name, which opens an alert with the record's id when
 * tapped. What it shows comes from constants of the class, so each instance looks the same.
 */
import { Component, Input, inject } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { Dialogs } from '@app/core/dialogs';

/** The figure of one company branch. A tap shows the id of its record. */
@Component({
  selector: 'app-card',
  imports: [IonIcon],
  template: `
    <button class="parent" (click)="dialogs.alert(gid)">
      <span class="number">
        @if (isTP) {
          <ion-icon name="contact"></ion-icon>
        }
        {{ numbers }}
      </span>
      <span class="title">{{ titles }}</span>
    </button>
  `,
  styles: `
    .parent {
      display: flex;
      overflow: hidden;
      border-radius: var(--radius);
      font-size: 14px;
    }
    span {
      display: flex;
      align-items: center;
      gap: 4px;
      min-height: 44px;
      padding: 0 12px;
    }
    .number {
      background: var(--highlight);
      color: #fff;
    }
    .title {
      background: white;
    }
  `,
})
export class AppCardComponent {
  @Input() content = '';

  /**
   * A string, so it appears digit for digit, without number formatting.
   */
  readonly numbers = '95.25';
  readonly titles = '第一分公司';
  readonly gid = '5f0c9a3e7b1d4c68a2e47d90b36f158c';
  /**
   * Puts the contact icon before the figure.
   */
  readonly isTP = true;

  protected readonly dialogs = inject(Dialogs);
}
