/*
 * Shows one target's verdict at a marker and turns taps into events; it reads the point but never
 * writes to it, so a switch moves only once the receiver has changed the row. Without merged
 * secondaries the whole row is the tap area and `flip` goes out without a slot. With them the head
 * row ignores taps, and each secondary below sends its own index. The verdict also decides whether
 * the camera widgets are told to take a photo by themselves.
 */
import { Component, EventEmitter, Input, Output } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { PointResult } from '@app/api/v2/checks/batch.model';
import type { LocalMeasure } from '@app/core/local/modules/local-measure';
import { CameraNoteComponent } from '@app/media/camera/camera-note.component';
import { CameraPiclenComponent } from '@app/media/camera/camera-piclen.component';
import { isMerged } from '../formula/secondaries';
import type { BatchSelection } from '../select/batch-selection.model';
import type { ValueEntryRow } from './value-entry.model';

/** A target that is judged by eye at a marker: one switch, or one for each of its merged secondaries. */
@Component({
  selector: 'pass-fail-row',
  imports: [CameraNoteComponent, CameraPiclenComponent, IonIcon],
  template: `
    @let target = input.target;
    @let point = input.value;
    @let isChoice = !isMerged && !!target.secondaries?.length;
    <div class="row" [class.head]="isMerged" (click)="isMerged || flip.emit({ event: $event })">
      @if (isChoice) {
        <button class="option" aria-label="选择子项" (click)="chooseSecondary.emit($event)">
          <ion-icon name="qv-option" />
        </button>
      }
      <span class="text">
        {{ target.name }}
        @if (isChoice) {
          <small>{{ point.description }}</small>
        }
      </span>
      @if (local.config.showNoteInTogger) {
        <camera-note [group]="point.groupId" [local]="local" [data]="data" [item]="input" [autoTake]="autoTake" />
      }
      @if (local.config.showCameraInTogger) {
        <camera-piclen [group]="point.groupId" [local]="local" [autoTake]="autoTake" />
      }
      @if (!local.config.showNoteInTogger) {
        <span class="status" [class]="isPassed ? 'pass' : 'burst'">{{ isPassed ? '合格' : '不合格' }}</span>
      }
      @if (!isMerged) {
        <button role="switch" [attr.aria-label]="target.name" [attr.aria-checked]="isPassed"></button>
      }
    </div>
    @if (isMerged) {
      @for (secondary of target.secondaries; track $index) {
        <div class="row" (click)="flip.emit({ event: $event, slot: $index })">
          <span class="text">{{ secondary.name }}</span>
          <button
            role="switch"
            [attr.aria-label]="secondary.name"
            [attr.aria-checked]="point.values[$index] === '1'"
          ></button>
        </div>
      }
    }
  `,
  styles: `
    :host {
      display: block;
      border-bottom: 1px solid var(--line);
    }
    .row {
      gap: 8px;
      padding-block: 4px;
    }
    .head {
      background: var(--page);
      font-weight: 600;
    }
    .option {
      flex: none;
      width: 44px;
      height: 44px;
      margin-left: -12px;
      color: var(--primary);
      font-size: 24px;
    }
    [role='switch'] {
      flex: none;
      width: 56px;
      height: 44px;
      padding: 6px 0;
    }
    [role='switch']::before {
      display: block;
      height: 32px;
      border-radius: 16px;
      background: radial-gradient(circle 13px at 16px, #fff 96%, transparent) var(--red);
      content: '';
    }
    [aria-checked='true']::before {
      background: radial-gradient(circle 13px at 40px, #fff 96%, transparent) var(--green);
    }
  `,
})
export class PassFailRow {
  /**
   * The slots of a merged target follow the order of its secondaries: a tap on the second of three
   * sends slot 1, and its switch shows on while `values[1]` is the string '1'.
   */
  @Input({ required: true }) input!: ValueEntryRow;
  @Input({ required: true }) local!: LocalMeasure;
  @Input() data?: BatchSelection | null;
  /** `slot` is that of a merged secondary. */
  @Output() readonly flip = new EventEmitter<{ event: Event; slot?: number }>();
  /**
   * The DOM event goes along because the option button lies inside the tappable row: unless the
   * receiver stops it, the same click bubbles on and emits `flip` too.
   */
  @Output() readonly chooseSecondary = new EventEmitter<Event>();

  get isMerged(): boolean {
    return isMerged(this.input.target);
  }

  get isPassed(): boolean {
    // Taken from the point's result, not from its slots, so the status text of a merged target
    // speaks for all its secondaries together. Any result but Pass shows as failed.
    return this.input.value.result === PointResult.Pass;
  }

  get autoTake(): boolean {
    // Needs exactly Burst, and the setting switched on; a passing point never asks for a photo.
    return !!this.local.config.formula1TakePhoto && this.input.value.result === PointResult.Burst;
  }
}
