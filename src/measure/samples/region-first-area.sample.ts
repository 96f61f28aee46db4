import { Component } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import type { LocalMeasure } from '@app/core/local/modules/local-measure';
import { PageHeader } from '@app/widgets/page-header.component';
import { MeasureBatchsComponent } from '../area/measure-batchs.component';

/** Hosts the work area for a business that asks for the region first. */
@Component({
  selector: 'region-first-area-sample',
  imports: [IonContent, MeasureBatchsComponent, PageHeader],
  template: `
    <page-header title="先选部位" />
    <ion-content [scrollY]="false"><measure-batchs [local]="local" /></ion-content>
  `,
})
export default class RegionFirstAreaSample {
  local!: LocalMeasure;
}
