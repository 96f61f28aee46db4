import { Component } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { EmptyState } from '@app/widgets/empty-state.component';
import { PageHeader } from '@app/widgets/page-header.component';

/** Holds the place of a tab whose own page is not built yet. */
@Component({
  selector: 'coming-tab',
  imports: [EmptyState, IonContent, PageHeader],
  template: `
    <page-header [title]="title" [hasBack]="false" />
    <ion-content>
      <empty-state icon="qv-tips" [text]="'当前版本暂不提供' + title" />
    </ion-content>
  `,
})
export default class ComingTabPage {
  title = '';
}
