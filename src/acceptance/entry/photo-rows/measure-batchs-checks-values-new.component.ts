/*
 * Draws a target whose point cells and photos appear as soon as its value holds a point, with no
 * chip to start measuring. The tolerance and the rate stay visible either way, and a missing rate
 * reads 0.00. RowPhotos works from the row itself, so the inputs here reach the camera as members
 * of the row.
 */
import { DecimalPipe } from '@angular/common';
import { Component, Input } from '@angular/core';
import { CheckRowHead } from '@app/measure/checks/check-row-head.component';
import { MeasureBatchsChecksValuesComponent } from '@app/measure/checks/measure-batchs-checks-values.component';
import { PointCells } from '@app/measure/checks/point-cells.component';
import { RowPhotos } from './row-photos.component';

/** A target with measured values and photos. */
@Component({
  selector: 'measure-batchs-checks-values',
  imports: [CheckRowHead, DecimalPipe, PointCells, RowPhotos],
  template: `
    <check-row-head [row]="this" [caption]="title" (ticked)="change($event)">
      <span class="rule">{{ tolerance }} ({{ value.rate || 0 | number: '1.2-2' }})</span>
    </check-row-head>
    @if (value.values.length) {
      <point-cells [row]="this" />
      <row-photos [row]="this" [groupPre]="groupPre" [sourceType]="sourceType" [remark]="remark" />
    }
  `,
  styleUrl: '../../../measure/checks/check-row.css',
})
export class MeasureBatchsChecksValuesNewComponent extends MeasureBatchsChecksValuesComponent {
  /**
   * RowPhotos reads it once, when the first point makes the photos appear; a later change does not
   * rename groups already built.
   */
  @Input({ required: true }) groupPre!: string;
  @Input() sourceType?: number;
  @Input() remark?: string;
}
