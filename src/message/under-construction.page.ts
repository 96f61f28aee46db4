import { Component } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { PageHeader } from '@app/widgets/page-header.component';

/** Stands in for a feature that is not available yet. */
@Component({
  selector: 'under-construction',
  imports: [IonContent, PageHeader],
  template: `
    <page-header title="建设中" />
    <ion-content class="plain">
      <img src="assets/images/default.svg" alt="" />
      <p>建设中</p>
    </ion-content>
  `,
  styles: `
    img {
      display: block;
      width: 60%;
      margin: 7rem auto 16px;
    }
    p {
      color: var(--text-faint);
      font-size: 14px;
      text-align: center;
    }
  `,
})
export default class UnderConstructionPage {}
