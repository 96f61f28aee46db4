/*
 * Draws a pass-or-fail row with a free text below it while the row is ticked. The base class
 * brings the tick, the verdict and the points; the code here adds only the description. The text
 * has no field of its own: the input reads and writes the first point of the row's value. The
 * class "des" on the input is also what attaches StaysInSight, whose selector is input.des.
 */
import { Component } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { CheckRowHead } from '@app/measure/checks/check-row-head.component';
import { MeasureBatchsChecksToggleComponent } from '@app/measure/checks/measure-batchs-checks-toggle.component';
import { StaysInSight } from '../stays-in-sight.directive';

/** A target that passes or fails as a whole, with a description. */
@Component({
  selector: 'measure-batchs-checks-toggle',
  imports: [CheckRowHead, FormsModule, StaysInSight],
  template: `
    <check-row-head [row]="this" [caption]="title" (ticked)="change($event)">
      <button class="chip" [class.pass]="isPassed" [attr.aria-pressed]="isPassed" (click)="getResult(true)">
        合格
      </button>
      <button class="chip" [class.burst]="!isPassed" [attr.aria-pressed]="!isPassed" (click)="getResult(false)">
        不合格
      </button>
    </check-row-head>
    @if (checked) {
      <input class="des" placeholder="请输入验收说明信息" aria-label="验收说明" [(ngModel)]="des" />
    }
  `,
  styleUrl: '../../../measure/checks/check-row.css',
  styles: `
    .des {
      display: block;
      width: calc(100% - 48px);
      height: 44px;
      margin-left: 48px;
      padding: 0;
      border: 0;
      border-top: 1px solid var(--line);
      outline: 0;
      background: none;
      font-size: 15px;
    }
  `,
})
export class MeasureBatchsChecksToggleNewComponent extends MeasureBatchsChecksToggleComponent {
  /** It lies in the first point. */
  get des(): string {
    // Without a point the input gets an empty text instead of undefined.
    return this.value.values[0]?.description ?? '';
  }

  /**
   * Changes the point in place, so the text travels with the row's value. With no point the text
   * is dropped.
   */
  set des(text: string) {
    const [point] = this.value.values;
    if (point) point.description = text;
  }
}
