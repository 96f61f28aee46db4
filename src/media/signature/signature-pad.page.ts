import { Component, ViewChild, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { Dialogs } from '@app/core/dialogs';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { PageHeader } from '@app/widgets/page-header.component';
import { DrawingAreaComponent } from './drawing-area.component';

/** The whole screen to sign on. Tells the picture, a data address, by the event "signature". */
@Component({
  selector: 'signature-pad',
  imports: [DrawingAreaComponent, IonButton, IonContent, PageHeader],
  template: `
    <page-header title="签名"><ion-button (click)="sure()">确定</ion-button></page-header>
    <ion-content [scrollY]="false">
      <div class="again"><ion-button fill="outline" (click)="reset()">重签</ion-button></div>
      <drawing-area></drawing-area>
    </ion-content>
  `,
  styles: `
    .again {
      height: 60px;
      padding: 4px var(--gap);
      text-align: end;
    }
    drawing-area {
      height: calc(100% - 84px - var(--ion-safe-area-bottom, 0px));
    }
  `,
})
export default class SignaturePadPage {
  @ViewChild(DrawingAreaComponent) private readonly area!: DrawingAreaComponent;
  private readonly nav = inject(Navigator);
  private readonly dialogs = inject(Dialogs);

  sure(): void {
    const signature = this.area.read();
    if (!signature) return this.dialogs.toast('请先签名');
    Velmor.events.emit('signature', signature);
    this.nav.close(signature);
  }

  reset(): void {
    this.area.clear();
  }
}
