/*
 * Shows the first drawing editor with the package and the selection. The other editor sample uses
 * the same tag, `measure-batchs-map`, so the class in `imports` decides which editor is rendered.
 */
import { Component } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import type { LocalMeasure } from '@app/core/local/modules/local-measure';
import { PageHeader } from '@app/widgets/page-header.component';
import { MeasureBatchsMapV1Component } from '../editor/measure-batchs-map-v1.component';
import type { BatchSelection } from '../select/batch-selection.model';

/** The first drawing editor without its work area. */
@Component({
  selector: 'first-editor-sample',
  imports: [IonContent, MeasureBatchsMapV1Component, PageHeader],
  template: `
    <page-header [title]="data.event.targets[0].name" />
    <ion-content [scrollY]="false"><measure-batchs-map [data]="data" [local]="local" /></ion-content>
  `,
})
export default class FirstEditorSample {
  local!: LocalMeasure;
  /**
   * Needs at least one target in `event.targets`, because the header reads the first.
   */
  data!: BatchSelection;
}
