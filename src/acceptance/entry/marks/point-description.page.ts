import { Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import type { DescribedMark } from '@app/api/v2/checks/batch.model';
import type { LocalMeasure } from '@app/core/local/modules/local-measure';
import { Navigator } from '@app/core/navigator';
import { ImagesCameraComponent } from '@app/media/camera/images-camera.component';
import { PageHeader } from '@app/widgets/page-header.component';

/** Asks what is wrong at a mark, and takes photos of it. Answers with the text, which may be empty. */
@Component({
  selector: 'point-description',
  imports: [ImagesCameraComponent, IonButton, IonContent, PageHeader],
  template: `
    <page-header title="问题描述"><ion-button (click)="ok()">确定</ion-button></page-header>
    <ion-content>
      <label class="field stacked">
        <span>描述</span>
        <textarea
          #input
          rows="4"
          placeholder="请输入问题描述"
          [value]="mark.text"
          (input)="mark.text = input.value"
        ></textarea>
      </label>
      <div class="sub-title">照片</div>
      <images-camera class="ion-padding" [group]="group" [local]="local" />
    </ion-content>
  `,
})
export default class PointDescriptionPage {
  group!: string;
  local!: LocalMeasure;
  /** It is kept with the batch: the app may end behind the camera. */
  mark!: DescribedMark;

  private readonly nav = inject(Navigator);

  ok(): void {
    this.nav.close(this.mark.text.trim());
  }
}
