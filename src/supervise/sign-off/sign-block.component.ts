/*
 * Frames the screen on which a paper is signed for, so that pages for different papers share one
 * layout. The class keeps no state of its own: the signing state lives in the `SignedPage` passed
 * as `of`, and a wish for the PDF goes back out as an event. Its host uses `display: contents`, so
 * its parts are laid out as if they stood directly in the surrounding page.
 */
import { Component, EventEmitter, Input, Output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { ImagesCameraComponent } from '@app/media/camera/images-camera.component';
import { SignatureComponent } from '@app/media/signature/signature.component';
import { CloseOnBack } from '@app/widgets/dialog/close-on-back.directive';
import { StationLoadState } from '@app/widgets/loading/station-load-state.component';
import { PageHeader } from '@app/widgets/page-header.component';
import type { SignedPage } from './signed-page';

/** The screen of a `SignedPage`: the header, its content, the signature, the pad and 签 收. */
@Component({
  selector: 'sign-block',
  imports: [
    CloseOnBack,
    ImagesCameraComponent,
    IonButton,
    IonContent,
    IonFooter,
    PageHeader,
    SignatureComponent,
    StationLoadState,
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
  @Input({ required: true }) heading!: string;
  /**
   * The paper's type is left open because the frame serves pages of different papers.
   */
  @Input({ required: true }) of!: SignedPage<any>;
  /**
   * On by default, so a page without a PDF has to pass false.
   */
  @Input() hasPdf = true;
  /** Asks for the PDF. */
  @Output() readonly pdf = new EventEmitter<void>();
}
