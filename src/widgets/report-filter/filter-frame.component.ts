import { Component, EventEmitter, Input, Output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { toast } from '@app/core/toast';
import { PageHeader } from '../page-header.component';

/** The whole of a filter page around its blocks. Going back closes the page without an answer. */
@Component({
  selector: 'filter-frame',
  imports: [IonButton, IonContent, IonFooter, PageHeader],
  template: `
    <page-header title="筛选" />
    <ion-content><ng-content /></ion-content>
    <ion-footer class="bottom-bar">
      <ion-button fill="outline" (click)="clear()">重置</ion-button>
      <ion-button (click)="confirm.emit()">确定</ion-button>
    </ion-footer>
  `,
  styles: `
    :host {
      display: contents;
    }
  `,
})
export class FilterFrame {
  /** What 重置 empties, where that isn't all. */
  @Input() cleans = '';
  @Output() readonly cleared = new EventEmitter<void>();
  @Output() readonly confirm = new EventEmitter<void>();

  /** Says so, since an untouched filter looks the same afterwards, and since the page behind keeps its own. */
  clear(): void {
    this.cleared.emit();
    toast(`已重置${this.cleans}，请按确定`);
  }
}
