/*
 * Draws the QR code for the download page's address as a data URL, shows it and shares it as a PNG
 * file. ngOnInit fills `picture`; until then the template shows no image and keeps the share
 * button disabled, so a tap cannot share an empty picture.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { toDataURL } from 'qrcode';
import { Dialogs } from '@app/core/dialogs';
import { Velmor } from '@app/core/velmor';
import { fromDataUrl } from '@app/platform/files/data-url';
import { shareFile } from '@app/platform/files/share-file';
import { settings } from '@app/settings';
import { PageHeader } from '@app/widgets/page-header.component';

/** Where a colleague gets the app: he scans this, or gets it sent. */
@Component({
  selector: 'app-qr-code',
  imports: [IonButton, IonContent, IonIcon, PageHeader],
  template: `
    <page-header title="应用二维码">
      <ion-button aria-label="分享" [disabled]="!picture" (click)="share(enterPriseId)">
        <ion-icon slot="icon-only" name="share"></ion-icon>
      </ion-button>
    </page-header>
    <ion-content class="plain">
      @if (picture) {
        <img id="imgQrcode" alt="应用二维码" [src]="picture" />
      }
      <p>扫一扫上面的二维码图案,下载APP</p>
    </ion-content>
  `,
  styles: `
    img {
      display: block;
      width: 80%;
      max-width: 480px;
      margin: 32px auto 0;
    }
    p {
      margin: 16px var(--gap);
      font-size: 16px;
      text-align: center;
    }
  `,
})
export default class AppQrCodePage implements OnInit {
  picture = '';
  /**
   * Read once when the page is created; the template passes it to share() as the message that goes
   * with the file.
   */
  readonly enterPriseId = Velmor.enterpriseId;

  private readonly dialogs = inject(Dialogs);

  /**
   * 960 pixels are twice the 480px that the image may take up, which keeps it sharp on dense
   * screens. If drawing fails, `picture` stays empty and the button disabled.
   */
  async ngOnInit(): Promise<void> {
    this.picture = await toDataURL(settings.downloadPage, { width: 960, margin: 2 });
  }

  /**
   * The data URL is turned back into binary data, because a file is shared and not a text.
   */
  share(message: string): void {
    shareFile(fromDataUrl(this.picture), '应用二维码.png', message).catch((error) => {
      Velmor.error()(error);
      this.dialogs.toast('分享失败，请重试');
    });
  }
}
