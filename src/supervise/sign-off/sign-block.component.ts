import { Component, Input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { NOT_CONFIGURED } from '@app/api/document-server';
import { ImagesCameraComponent } from '@app/media/camera/images-camera.component';
import { SignatureComponent } from '@app/media/signature/signature.component';
import { CloseOnBack } from '@app/widgets/close-on-back.directive';
import { EmptyState } from '@app/widgets/empty-state.component';
import { LoadState } from '@app/widgets/loading/load-state.component';
import type { SignedPage } from './signed-page';

/** All below the header of a `SignedPage`: its content, the signature, the pad and 签 收. */
@Component({
  selector: 'sign-block',
  imports: [
    CloseOnBack,
    EmptyState,
    ImagesCameraComponent,
    IonButton,
    IonContent,
    IonFooter,
    LoadState,
    SignatureComponent,
  ],
  templateUrl: './sign-block.component.html',
  styles: `
    :host {
      display: contents;
    }
    .list {
      margin-block: 12px;
    }
    images-camera {
      --photo-size: 120px;
    }
    [hidden] {
      display: none;
    }
  `,
})
export class SignBlock {
  @Input({ required: true }) of!: SignedPage<any>;

  protected readonly notConfigured = NOT_CONFIGURED;
}
