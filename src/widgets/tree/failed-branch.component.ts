import { Component, EventEmitter, Output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';

/** Stands where the next column of a tree would be when it failed to come. */
@Component({
  selector: 'failed-branch',
  imports: [IonButton],
  template: `
    <p>加载失败</p>
    <ion-button size="small" fill="outline" (click)="retry.emit()">重试</ion-button>
  `,
  styles: `
    :host {
      color: var(--text-soft);
      font-size: 15px;
      text-align: center;
    }
  `,
  host: { role: 'alert' },
})
export class FailedBranch {
  @Output() readonly retry = new EventEmitter<void>();
}
