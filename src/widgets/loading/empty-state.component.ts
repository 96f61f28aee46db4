import { Component, Input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';

/** Stands where a list would be when there is nothing to list. Its content may offer a way on. */
@Component({
  selector: 'empty-state',
  imports: [IonIcon],
  template: `
    <ion-icon [name]="icon"></ion-icon>
    <p>{{ text }}</p>
    <ng-content></ng-content>
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      align-items: center;
      padding: 56px 24px 24px;
      color: var(--text-soft);
      font-size: 16px;
      text-align: center;
    }
    ion-icon {
      font-size: 56px;
      color: var(--line-strong);
    }
    p {
      margin: 12px 0 20px;
    }
  `,
})
export class EmptyState {
  @Input() text = '暂无数据';
  @Input() icon = 'qv-form-c';
}
