/*
 * Puts the editor of acceptance results on a page of its own, below a header. The record and the
 * local store come from outside, and `isAdd` is fixed to true.
 */
import { Component } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import type { MaterialAcceptanceRecord } from '@app/api/v2/materials/material.model';
import { PageHeader } from '@app/widgets/page-header.component';
import { AcceptanceResultEditComponent } from '../result/acceptance-result-edit.component';
import type { LocalMaterial } from '../store/local-material';

/** Shows the editing of results in the gallery. */
@Component({
  selector: 'result-edit-sample',
  imports: [AcceptanceResultEditComponent, IonContent, PageHeader],
  template: `
    <page-header title="验收结果" />
    <ion-content><acceptance-result-edit [data]="data" [local]="local" [isAdd]="true" /></ion-content>
  `,
})
export default class ResultEditSamplePage {
  /**
   * Both fields have to be set before the first rendering, as the template hands them straight to
   * the editor.
   */
  data!: MaterialAcceptanceRecord;
  local!: LocalMaterial;
}
