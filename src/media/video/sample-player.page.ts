/*
 * Shows a sample picture in place of a live camera and closes with that picture when the user
 * takes it. The opener supplies the cameras and the index of the first one; choosing another
 * changes the title and the marked chip, but the picture stays the same.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { Navigator } from '@app/core/navigator';
import type { PlayerCamera } from '@app/platform/camera/camera-player';
import { toDataUrl } from '@app/platform/files/data-url';
import { PageHeader } from '@app/widgets/page-header.component';
import { drawSamplePhoto } from '../capture/sample-photo';

/** Takes the place of the phone's camera player in a browser, with a sample picture. Answers what the user takes. */
@Component({
  selector: 'sample-player',
  imports: [IonButton, IonContent, PageHeader],
  template: `
    <page-header [title]="list[index].name" />
    <ion-content>
      @if (picture) {
        <img alt="示例画面" [src]="picture" />
      }
      <p>浏览器不能播放监控视频，这里是示例画面。</p>
      <div class="chips">
        @for (camera of list; track camera.id) {
          <button class="chip" [class.selected]="$index === index" (click)="index = $index">{{ camera.name }}</button>
        }
      </div>
      <ion-button class="ion-margin" expand="block" [disabled]="!picture" (click)="capture()">截图</ion-button>
    </ion-content>
  `,
  styles: `
    img {
      display: block;
      width: 100%;
      height: 60vw;
      max-height: 480px;
      object-fit: cover;
      background: #000;
    }
    p {
      margin: 12px var(--gap);
      color: var(--text-soft);
    }
  `,
})
export default class SamplePlayerPage implements OnInit {
  /**
   * Must hold at least one camera before the first rendering, as the title reads the name at index
   * straight away.
   */
  list: PlayerCamera[] = [];
  index = 0;
  /**
   * Empty until the sample has been drawn and turned into a data URL. Till then the template shows
   * no image and keeps the capture button disabled, so capture has a picture to answer with.
   */
  picture = '';

  private readonly nav = inject(Navigator);

  async ngOnInit(): Promise<void> {
    this.picture = await toDataUrl(await drawSamplePhoto());
  }

  capture(): void {
    this.nav.close(this.picture);
  }
}
