/*
 * Draws the common top of a row around a `CheckRow` that is handed in, and reads its state
 * straight from that instance. The tips and place buttons call the row's own methods, but a tap on
 * the checkbox is only reported through `ticked`. Both buttons depend on whether somebody listens
 * to the row's outputs; the place button also needs a ticked row, a configuration that does not
 * switch it off, and points that have no place yet.
 */
import { Component, EventEmitter, Input, Output } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { CheckboxControl } from '@app/widgets/form/checkbox-control.component';
import type { CheckRow } from './check-row';

/** What every check row begins with: its tick and title, its tips, its place. The row's own controls follow in a line. */
@Component({
  selector: 'check-row-head',
  imports: [CheckboxControl, IonIcon],
  template: `
    <div class="line">
      <checkbox-control [checked]="row.checked" (onChange)="ticked.emit($event.originalEvent)">
        <span class="title">{{ caption }}</span>
      </checkbox-control>
      @if (row.showTips.observed) {
        <button class="tips" aria-label="检查说明" (click)="row.tipsClick($event)"><ion-icon name="qv-tips" /></button>
      }
    </div>
    @if (row.checked) {
      <div class="line controls">
        <ng-content />
        @if (row.position.observed && row.local.config.position !== false && row.isSetPosition()) {
          <button class="position" (click)="row.setPosition($event)">
            <ion-icon name="qv-mark" />
            标记位置
          </button>
        }
      </div>
    }
  `,
  styles: `
    .line {
      display: flex;
      align-items: center;
    }
    checkbox-control {
      flex: 1;
      min-width: 0;
    }
    .title {
      padding: 8px 0;
      text-align: start;
    }
    .controls {
      flex-wrap: wrap;
      gap: 0 12px;
      padding: 0 var(--gap) 8px 48px;
    }
    .tips,
    .position {
      display: flex;
      flex: none;
      align-items: center;
      gap: 4px;
      min-width: 44px;
      height: 44px;
      color: var(--primary);
      font-size: 15px;
    }
    .position {
      margin-left: auto;
    }
    ion-icon {
      font-size: 22px;
    }
  `,
})
export class CheckRowHead {
  @Input({ required: true }) row!: CheckRow;
  /**
   * The row's `title` is protected and cannot be read from this template, so the text has to be
   * handed in.
   */
  @Input() caption = '';
  /**
   * Nothing here changes `row.checked`; the listener has to do that.
   */
  @Output() readonly ticked = new EventEmitter<Event>();
}
