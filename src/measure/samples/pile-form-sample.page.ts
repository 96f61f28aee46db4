/*
 * Switches between the form of a pile and a hint with a button to reopen it, depending on
 * `local.config.forms`. The form is open from the start, and each `onChanged` raises the count
 * that the hint shows.
 */
import { Component, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import type { LibraryExtendForm } from '@app/api/v2/checks/batch.model';
import type { LocalMeasure } from '@app/core/local/modules/local-measure';
import { PageHeader } from '@app/widgets/page-header.component';
import { MeasureBatchsForms } from '../forms/measure-batchs-forms.component';
import type { BatchSelection } from '../select/batch-selection.model';

/** The form of one pile. */
@Component({
  selector: 'pile-form-sample',
  imports: [IonButton, IonContent, MeasureBatchsForms, PageHeader],
  template: `
    <page-header title="桩基施工记录" />
    <ion-content>
      @if (local.config.forms) {
        <measure-batchs-forms slot="fixed" [local]="local" [data]="data" (onChanged)="saves = saves + 1" />
      } @else {
        <p class="form-hint">已保存 {{ saves }} 次</p>
        <ion-button expand="block" (click)="open()">打开记录</ion-button>
      }
    </ion-content>
  `,
})
export default class PileFormSamplePage implements OnInit {
  local!: LocalMeasure;
  data!: BatchSelection;
  saves = 0;

  /**
   * Keeps the form given at the start, so that `open` can put it back even if `data.libExtend` was
   * replaced or cleared meanwhile.
   */
  private form?: LibraryExtendForm;

  ngOnInit(): void {
    this.form = this.data.libExtend;
    this.open();
  }

  open(): void {
    // Restores the same object, so whatever was written into it in place is still there.
    this.data.libExtend = this.form;
    this.local.config.forms = true;
  }
}
