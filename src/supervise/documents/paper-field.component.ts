import { Component, Input } from '@angular/core';

/** A line of a paper, which is only read. */
@Component({
  selector: 'paper-field',
  template: `
    <span>{{ label }}</span>
    <span>{{ value }}</span>
  `,
  styles: `
    :host > span:first-child {
      flex-basis: 136px;
    }
  `,
  host: { class: 'field' },
})
export class PaperField {
  @Input({ required: true }) label!: string;
  @Input({ required: true }) value?: string | null;
}
