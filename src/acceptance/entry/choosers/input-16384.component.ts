import { Component, inject } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { IonContent } from '@ionic/angular/ion-content';
import type { LibraryExtendField } from '@app/api/v2/checks/batch.model';
import { Navigator } from '@app/core/navigator';
import { PageHeader } from '@app/widgets/page-header.component';

/** The size of a batch, one number a field. Going back answers with the fields. */
@Component({
  selector: 'input-16384',
  imports: [FormsModule, IonContent, PageHeader],
  template: `
    <page-header title="验收批容量" (back)="close()" />
    <ion-content>
      <div class="list">
        @for (field of data; track field) {
          <label class="field">
            <span>{{ field.name }}{{ field.bind ? '(' + field.bind + ')' : '' }}</span>
            <input type="number" inputmode="decimal" [(ngModel)]="field.value" />
          </label>
        }
      </div>
    </ion-content>
  `,
})
export default class Input16384Component {
  /** A copy, which is edited in place. */
  data: LibraryExtendField[] = [];

  private readonly nav = inject(Navigator);

  close(): void {
    this.nav.close(this.data);
  }
}
