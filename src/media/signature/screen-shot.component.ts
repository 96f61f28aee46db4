import { Component, type OnInit } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import type { OnlineCamera } from '@app/api/v2/files/video.model';
import { PageHeader } from '@app/widgets/page-header.component';
import { displayAddress } from '../files/display-address';

/** Enforcement by a picture that a monitoring camera has taken. */
@Component({
  selector: 'screen-shot',
  imports: [IonContent, PageHeader],
  template: `
    <page-header title="截图执法" />
    <ion-content>
      @if (isFailed) {
        <p class="form-error ion-padding">截图加载失败</p>
      } @else if (picture) {
        <img alt="截图" [src]="picture" (error)="isFailed = true" />
      }
      <div class="list">
        <div class="field"><span>工程名称</span></div>
        <div class="field"><span>执法事由</span></div>
        <div class="field"><span>备注</span></div>
        <div class="field"><span>备注</span></div>
      </div>
    </ion-content>
  `,
  styles: `
    img {
      display: block;
      width: 100%;
    }
  `,
})
export default class ScreenShotComponent implements OnInit {
  /** The picture's address. */
  data?: string;
  /** The camera that was tapped. */
  item?: OnlineCamera;

  picture = '';
  isFailed = false;

  ngOnInit(): void {
    this.picture = displayAddress(this.data);
  }
}
