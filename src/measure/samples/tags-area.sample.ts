/*
 * Hosts the work area of the acceptance and places a save button in the page header, outside of
 * it. The work area receives the `checks` template, which expects a selection as its implicit
 * value and an `area` that can join the target names.
 */
import { Component, ViewChild } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import type { LocalMeasure } from '@app/core/local/modules/local-measure';
import { toast } from '@app/core/toast';
import { PageHeader } from '@app/widgets/page-header.component';
import { MeasureBatchsTagsComponent } from '../area/measure-batchs-tags.component';

/** Hosts the work area of the procedure acceptance, with a note in the place of a check panel. */
@Component({
  selector: 'tags-area-sample',
  imports: [IonButton, IonContent, MeasureBatchsTagsComponent, PageHeader],
  template: `
    <page-header title="工序验收"><ion-button (click)="save()">保存</ion-button></page-header>
    <ion-content [scrollY]="false">
      <measure-batchs [local]="local" [checks]="checks" />
      <ng-template #checks let-data let-area="area">
        <p class="form-hint">验收：{{ data.event.region.name }} {{ area.joinTargets(data.event.targets) }}</p>
      </ng-template>
    </ion-content>
  `,
})
export default class TagsAreaSample {
  local!: LocalMeasure;

  /**
   * Set once the view exists, so a click can use it, but the constructor and `ngOnInit` cannot.
   */
  @ViewChild(MeasureBatchsTagsComponent) private readonly area!: MeasureBatchsTagsComponent;

  save(): void {
    // The toast goes along as a callback, which leaves it to the work area when it appears.
    this.area.save(() => toast('已保存'));
  }
}
