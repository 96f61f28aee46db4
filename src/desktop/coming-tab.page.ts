import { Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { AuthService } from '@app/core/auth-service';
import { PageHeader } from '@app/widgets/page-header.component';

/** Holds the place of a tab whose own page is not built yet. */
@Component({
  selector: 'coming-tab',
  imports: [IonContent, IonButton, PageHeader],
  template: `
    <page-header [title]="title" [hasBack]="false" />
    <ion-content class="ion-padding">
      @if (canSignOut) {
        <p>{{ auth.current()?.userName }}</p>
        <ion-button expand="block" color="danger" (click)="auth.signOut()">退出登录</ion-button>
      }
    </ion-content>
  `,
})
export default class ComingTabPage {
  title = '';
  canSignOut = false;
  readonly auth = inject(AuthService);
}
