import { Component, Input } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { LineState, MaterialResult, type ApproachDetail } from '@app/api/v2/materials/material.model';
import { RemarkImagesCameraComponent } from '@app/media/camera/remark/remark-images-camera.component';
import type { NumberKeypadComponent } from '@app/widgets/keyboard/number-keypad.component';
import type { RoleFields } from '../store/material-config';
import { handlings, judgeOf } from '../store/result-rules';
import { QuantityField } from '../wizard/quantity-field.component';
import { lineSections, type ResultMode } from './line-sections';
import { ResultChips } from './result-chips.component';
import { ResultLines } from './result-lines';
import { ResultRows } from './result-rows.component';

const RESULTS: Record<number, string | undefined> = {
  ...handlings,
  [MaterialResult.Pass]: '合格',
  [MaterialResult.Fail]: '不合格',
  [MaterialResult.TestPending]: '待送检',
  [MaterialResult.Testing]: '送检中',
  [MaterialResult.Reported]: '送检中',
};

/** The wizard's last step. Photos that can only be viewed have left the phone with an upload: they come from the server. */
@Component({
  selector: 'acceptance-result',
  imports: [FormsModule, QuantityField, RemarkImagesCameraComponent, ResultChips, ResultRows],
  templateUrl: './acceptance-result.component.html',
  styles: `
    .stacked > images-camera {
      flex: none;
    }
    images-camera + images-camera {
      margin-top: 8px;
    }
  `,
})
export class AcceptanceResultComponent extends ResultLines {
  @Input({ required: true }) materialKeyboardView!: NumberKeypadComponent;

  protected readonly handleds = handlings;
  protected readonly lineSections = lineSections;
  protected readonly LineState = LineState;

  get mode(): ResultMode {
    return this.isAdd ? 'entry' : this.role!.accepts ? 'review' : 'view';
  }

  /** Who accepted the line: where any party may, another than the user's may have. */
  acceptorOf(line: ApproachDetail): Pick<RoleFields, 'type' | 'status' | 'remark'> {
    const { acceptor } = this.role!;
    const isOthers = this.local.config.acceptanceRole === 'any' && !line[acceptor.status];
    return (isOthers && judgeOf(line)) || acceptor;
  }

  /** Where no verdict is offered, the chosen handling gives way to what the record says when it is tapped again. */
  handle(line: ApproachDetail, handling: number, hasVerdicts: boolean): void {
    const { accepts, acceptor } = this.role!;
    const isTakenBack = !hasVerdicts && this.resultOf(line) === handling;
    this.setResult(line, isTakenBack ? Number(accepts ? line.isHandleStatus : line[acceptor.status]) : handling);
  }

  acceptorsResult(line: ApproachDetail, unit = ''): string {
    const result = Number(line[this.acceptorOf(line).status]);
    const hasQuantity = this.mode === 'view' && handlings[result] && line.receiveNumber;
    return (RESULTS[result] ?? '') + (hasQuantity ? ` ${line.receiveNumber}${unit}` : '');
  }
}
