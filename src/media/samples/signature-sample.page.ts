import { Component } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { PageHeader } from '@app/widgets/page-header.component';
import { SignatureComponent } from '../signature/signature.component';

/** A page that is signed on a panel over it. */
@Component({
  selector: 'signature-sample',
  imports: [IonButton, IonContent, PageHeader, SignatureComponent],
  template: `
    <page-header title="签收" />
    <ion-content class="ion-padding">
      @if (signature) {
        <img alt="签名" [src]="signature" />
      }
      <ion-button expand="block" (click)="isSigning = true">签名</ion-button>
    </ion-content>
    @if (isSigning) {
      <div class="cover"><signature (cancelOutPut)="isSigning = false" (sureOutPut)="signature = $event" /></div>
    }
  `,
})
export default class SignatureSamplePage {
  isSigning = true;
  signature: string | null = null;
}
