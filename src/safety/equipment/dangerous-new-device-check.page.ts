/*
 * Shows the form of one acceptance and controls how the user gets off the page. The navigator's
 * parameters bring the region and the check input, and `ngOnInit` opens the local tables for that
 * region before the template hands both to the form. Going back and going to the workbench both
 * pass through `leave`, where the form may ask or discard first.
 */
import { Component, ViewChild, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { Api } from '@app/api/api';
import { Dialogs } from '@app/core/dialogs';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { askForWorkbench } from '@app/measure/area/ask-for-workbench';
import { HELP_CARD } from '@app/measure/help/help-card';
import type { BatchSelection } from '@app/measure/select/batch-selection.model';
import { PageHeader } from '@app/widgets/page-header.component';
import { SecurityBatchsChecksComponent } from './security-batchs-checks.component';
import { LocalBiz524288 } from './store/local-biz524288';

/** Accepts one machine. Going back saves nothing, and asks when something would be lost. */
@Component({
  selector: 'dangerous-new-device-check',
  imports: [IonButton, IonIcon, PageHeader, SecurityBatchsChecksComponent],
  template: `
    <page-header title="安全验收" (back)="back()">
      <ion-button startButtons aria-label="回到工作台" (click)="appCenter()">
        <ion-icon slot="icon-only" name="qv-close" />
      </ion-button>
      <ion-button aria-label="指标说明" (click)="getHelp()"><ion-icon slot="icon-only" name="qv-tips" /></ion-button>
    </page-header>
    <main><security-batchs-checks [data]="data" [local]="local" [init]="init" /></main>
  `,
  styles: `
    main {
      position: relative;
      flex: 1;
    }
  `,
})
export default class DangerousNewDeviceCheckPage implements OnInit {
  /** The package's region. */
  region!: { id: string };
  data!: BatchSelection;
  /** Given for a saved acceptance. */
  init?: { regionId?: string; libraryId?: string; batchId?: string };

  /**
   * Made in `ngOnInit` and not in a field initialiser, because it needs `region.id`, which must
   * have been set by then.
   */
  local!: LocalBiz524288;

  @ViewChild(SecurityBatchsChecksComponent) private readonly panel!: SecurityBatchsChecksComponent;
  private readonly api = inject(Api);
  private readonly dialogs = inject(Dialogs);
  private readonly nav = inject(Navigator);

  ngOnInit(): void {
    this.local = new LocalBiz524288(this.api, Velmor.enterpriseId, this.region.id);
  }

  back(): void {
    this.leave(() => this.nav.close());
  }

  /**
   * Two questions can come up here: the first is about going to the workbench, the second is the
   * form's own about unsaved input. `popTo(0)` goes back to the bottom of the page stack.
   */
  appCenter(): void {
    askForWorkbench(this.dialogs).subscribe(() => this.leave(() => this.nav.popTo(0)));
  }

  getHelp(): void {
    this.nav.modal(
      () => import('@app/measure/help/targets-popup.page'),
      { targets: this.data.event.targets },
      HELP_CARD,
    );
  }

  /**
   * The form decides whether and when the callback runs, so a user who stays causes neither the
   * refresh event nor the navigation.
   */
  private leave(go: () => void): void {
    void this.panel.leave(() => {
      Velmor.events.emit('offline:refresh', {});
      go();
    });
  }
}
