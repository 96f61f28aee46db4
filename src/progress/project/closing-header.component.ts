import { Component, inject, Input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { Navigator } from '@app/core/navigator';
import { PageHeader } from '@app/widgets/page-header.component';

/** The header of a page that lies deep in a project: beside the arrow, a cross leads back to the tab. */
@Component({
  selector: 'closing-header',
  imports: [IonButton, IonIcon, PageHeader],
  template: `
    <page-header [title]="title">
      <ion-button startButtons aria-label="关闭" (click)="backToTab()">
        <ion-icon slot="icon-only" name="qv-close" />
      </ion-button>
      <ng-content />
    </page-header>
  `,
  styles: ':host { display: contents }',
  host: { '[attr.title]': 'null' },
})
export class ClosingHeader {
  @Input() title = '';

  private readonly nav = inject(Navigator);

  backToTab(): void {
    this.nav.popTo(0);
  }
}
