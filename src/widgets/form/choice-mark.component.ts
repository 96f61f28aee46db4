import { Component, Input } from '@angular/core';

/** Stands at the end of a row that can be chosen: round where one is chosen, square where several are. */
@Component({
  selector: 'choice-mark',
  template: '',
  styles: `
    :host {
      display: flex;
      flex: none;
      align-items: center;
      justify-content: center;
      width: 22px;
      height: 22px;
      border: 2px solid var(--text-faint);
      border-radius: 50%;
    }
    :host(.several) {
      border-radius: 5px;
    }
    :host(.checked) {
      border-color: var(--highlight);
      background: var(--highlight);
    }
    :host(.checked)::after {
      width: 6px;
      height: 11px;
      margin-top: -3px;
      border: solid #fff;
      border-width: 0 2px 2px 0;
      box-sizing: border-box;
      transform: rotate(45deg);
      content: '';
    }
  `,
  host: { '[class.checked]': 'checked', '[class.several]': 'several' },
})
export class ChoiceMark {
  @Input({ required: true }) checked?: boolean;
  @Input() several?: boolean;
}
