/*
 * Draws a measured target whose cells and photos appear only while isMeasured holds; the chip in
 * its head switches that. RowPhotos takes groupPre, sourceType and remark from the row it is
 * given, so these have to be members of this class. RowPhotos also looks for points itself, so a
 * measured row without any shows no photos yet.
 */
import { DecimalPipe } from '@angular/common';
import { Component, Input } from '@angular/core';
import { CheckRowHead } from '@app/measure/checks/check-row-head.component';
import { MeasureBatchsChecksValuesExtComponent } from '@app/measure/checks/measure-batchs-checks-values-ext.component';
import { PointCells } from '@app/measure/checks/point-cells.component';
import { RowPhotos } from './row-photos.component';

/** A target that is measured at the user's word, with photos. */
@Component({
  selector: 'measure-batchs-checks-values-ext',
  imports: [CheckRowHead, DecimalPipe, PointCells, RowPhotos],
  template: `
    <check-row-head [row]="this" [caption]="title" (ticked)="change($event)">
      <button class="chip danger" (click)="switchMeasured($event)">{{ isMeasured ? '撤销' : '测量' }}</button>
      <span class="rule">
        {{ tolerance }}
        @if (isMeasured) {
          ({{ value.rate || 0 | number: '1.2-2' }})
        }
      </span>
    </check-row-head>
    @if (isMeasured) {
      <point-cells [row]="this" />
      <row-photos [row]="this" [groupPre]="groupPre" [sourceType]="sourceType" [remark]="remark" />
    }
  `,
  styleUrl: '../../../measure/checks/check-row.css',
})
export class MeasureBatchsChecksValuesExtNewComponent extends MeasureBatchsChecksValuesExtComponent {
  /**
   * Starts the name of each photo group of the row: "b7" gives target 5 the fault group
   * "b7-5-unquality".
   */
  @Input({ required: true }) groupPre!: string;
  @Input() sourceType?: number;
  @Input() remark?: string;
}
