/*
 * Shows warnings for reading only, each as a card with the photos of its group below. The messages
 * come in through `navData`, and opening the page loads the task behind each of them. Nothing here
 * changes a task or deletes a message.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { Api } from '@app/api/api';
import type { PushMessage } from '@app/api/v2/messages/push.model';
import { Navigator } from '@app/core/navigator';
import { ImagesCameraComponent } from '@app/media/camera/images-camera.component';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { PageHeader } from '@app/widgets/page-header.component';
import { loadWarnings } from './warning';
import { WarningInfo } from './warning-info.component';

/** Warnings that somebody has dealt with. */
@Component({
  selector: 'warning-view',
  imports: [ImagesCameraComponent, IonButton, IonContent, LoadState, PageHeader, WarningInfo],
  template: `
    <page-header title="预警详情"><ion-button (click)="openFiles()">相关文件</ion-button></page-header>
    <ion-content>
      @for (warning of warnings.value; track warning.message.id) {
        <warning-info [of]="warning" />
        <div class="sub-title">处置附件</div>
        <div class="list ion-padding"><images-camera [group]="warning.group" [isView]="true" /></div>
      }
      <load-state [of]="warnings" />
    </ion-content>
  `,
})
export default class WarningViewPage implements OnInit {
  /**
   * Has to be set before `ngOnInit`, because loading reads the messages from it.
   */
  navData!: { items: PushMessage[] };

  private readonly api = inject(Api);
  private readonly nav = inject(Navigator);

  readonly warnings = loader(() => loadWarnings(this.api, this.navData.items), []);

  ngOnInit(): void {
    this.warnings.load();
  }

  openFiles(): void {
    // Passes on the messages, not the loaded warnings, so the files page loads the tasks again for
    // itself. Its code is imported only when the button is tapped.
    this.nav.push(() => import('./warning-files.component'), { navData: this.navData });
  }
}
