import { Component, EventEmitter, Input, Output } from '@angular/core';
import { ChoiceMark } from '@app/widgets/form/choice-mark.component';
import { isTyped, type HazardTarget } from './target-groups';

/** One target of a hazard source. A tap marks the host's own record as a problem. */
@Component({
  selector: 'danger-toggle',
  imports: [ChoiceMark],
  template: `
    <button class="row" role="checkbox" [attr.aria-checked]="!!item.checked" (click)="check()">
      <span class="text">
        {{ parent ? level + '.' + index : level }}、{{ item.name }} {{ item.checked ? item.description : '' }}
      </span>
      @if (!detail) {
        @if (item.checked) {
          <b aria-hidden="true">✘</b>
        } @else {
          <choice-mark [checked]="false" />
        }
      }
    </button>
  `,
  styles: `
    :host {
      display: block;
    }
    b {
      width: 22px;
      color: var(--red);
      font-size: 22px;
      text-align: center;
    }
  `,
})
export class DangerToggleComponent {
  @Input({ required: true }) item!: HazardTarget;
  /** Its number within its group, and the group's or its own number. */
  @Input() index = 1;
  @Input() level = 1;
  /** Given inside a group. */
  @Input() parent?: object;
  /** Shows no marks, and a tap only chooses. */
  @Input() detail = false;
  /** Tells only of a target whose text is typed, unless `detail` is set. */
  @Output() readonly setStatus = new EventEmitter<boolean>();

  check(): void {
    const { item, detail } = this;
    item.checked = detail || !item.checked;
    if (detail || isTyped(item)) this.setStatus.emit(item.checked);
  }
}
