/*
 * Runs the measurement of one region: it builds the local store at start, shows its batches in a
 * child component and sends both ways out through that child. The selection which the child
 * reports is kept here for the help button alone, which appears once there are targets and hands
 * them to the popup. Leaving by either button passes the navigation to the child's `leave` as a
 * callback instead of navigating directly.
 */
import { Component, ViewChild, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { Api } from '@app/api/api';
import { Dialogs } from '@app/core/dialogs';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { settings } from '@app/settings';
import { PageHeader } from '@app/widgets/page-header.component';
import { askForWorkbench } from '../area/ask-for-workbench';
import { MeasureBatchsComponent } from '../area/measure-batchs.component';
import { HELP_CARD } from '../help/help-card';
import type { BatchSelectEvent } from '../select/batch-selection.model';
import { LocalBiz512Measure } from '../store/local-biz512-measure';

/** The safety measurement of one package. */
@Component({
  selector: 'safety-measure-home',
  imports: [IonButton, IonContent, IonIcon, MeasureBatchsComponent, PageHeader],
  template: `
    <page-header title="安全实测" (back)="back()">
      <ion-button startButtons aria-label="回到工作台" (click)="appCenter()">
        <ion-icon slot="icon-only" name="qv-close"></ion-icon>
      </ion-button>
      @if (event?.targets?.length) {
        <ion-button aria-label="帮助" (click)="getHelp()">
          <ion-icon slot="icon-only" name="qv-tips"></ion-icon>
        </ion-button>
      }
    </page-header>
    <ion-content [scrollY]="false">
      <measure-batchs [local]="local" (preSelected)="libSelected($event)" />
    </ion-content>
  `,
})
export default class SafetyMeasureHomePage implements OnInit {
  region?: { id: string };

  regionId = '';
  /**
   * Built in `ngOnInit`, not in a field initializer, because `region` can only be assigned once
   * the instance exists. The template binds it to the child, so it must be set before the first
   * render.
   */
  local!: LocalBiz512Measure;
  /** What is chosen so far. */
  event?: Partial<BatchSelectEvent>;

  @ViewChild(MeasureBatchsComponent) private readonly batchs!: MeasureBatchsComponent;
  private readonly api = inject(Api);
  private readonly nav = inject(Navigator);
  private readonly dialogs = inject(Dialogs);

  ngOnInit(): void {
    this.regionId = this.region?.id ?? '';
    // `||` and not `??`: a missing region has become '' above, and that must fall back to the
    // region of the settings too. `regionId` itself stays ''.
    this.local = new LocalBiz512Measure(this.api, Velmor.enterpriseId, this.regionId || settings.safetyMeasureRegion);
  }

  libSelected(event: Partial<BatchSelectEvent>): void {
    this.event = event;
  }

  getHelp(): void {
    this.nav.modal(() => import('../help/targets-popup.page'), { targets: this.event?.targets }, HELP_CARD);
  }

  back(): void {
    this.batchs.leave(() => this.nav.close());
  }

  appCenter(): void {
    // The order matters: `leave` is called only when the question emits, and the pages are popped
    // only from its callback.
    askForWorkbench(this.dialogs).subscribe(() => this.batchs.leave(() => this.nav.popTo(0)));
  }
}
