import { Component, Input, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { Dialogs } from '@app/core/dialogs';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';

/** Stands in the header of a page deep in a report, and leads back to the report centre. */
@Component({
  selector: 'report-centre-button',
  imports: [IonButton, IonIcon],
  template: `
    <ion-button aria-label="回到报表中心" (click)="appCenter()">
      <ion-icon slot="icon-only" name="qv-close" />
    </ion-button>
  `,
})
export class ReportCentreButton {
  @Input() tag?: unknown;

  private readonly nav = inject(Navigator);
  private readonly dialogs = inject(Dialogs);

  appCenter(): void {
    this.dialogs.confirm('是否回到报表中心', { ok: '是', cancel: '否' }).subscribe(() => {
      Velmor.events.emit('offline:changed:measure', { tag: this.tag });
      this.nav.popTo(0);
    });
  }
}
