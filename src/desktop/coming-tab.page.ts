import { Component } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { PageHeader } from '@app/widgets/page-header.component';

/** Holds the place of a tab whose own page is not built yet. */
@Component({
  selector: 'coming-tab',
  imports: [IonContent, PageHeader],
  template: `
    <page-header [title]="title" [hasBack]="false" />
    <ion-content />
  `,
})
export default class ComingTabPage {
  title = '';
}
