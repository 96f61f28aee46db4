import { Component, Input } from '@angular/core';

/** A round badge with a text, whose ring is filled up to a fraction. Takes the size that its page gives it. */
@Component({
  selector: 'pie-char',
  template: `
    <svg viewBox="0 0 10 10">
      <circle cx="5" cy="5" r="4.4" />
      <circle class="fill" cx="5" cy="5" r="4.4" pathLength="1" [style.stroke-dasharray]="percent + ' 1'" />
    </svg>
    <span>{{ text }}</span>
  `,
  styles: `
    :host {
      position: relative;
      display: inline-flex;
      align-items: center;
      justify-content: center;
      width: 44px;
      height: 44px;
      border-radius: 50%;
      background: var(--surface);
      font-size: 14px;
      font-weight: 600;
    }
    svg {
      position: absolute;
      inset: 0;
      transform: rotate(-90deg);
    }
    circle {
      fill: none;
      stroke: var(--line);
      stroke-width: 1.2;
    }
    .fill {
      stroke: var(--highlight);
      transition: stroke-dasharray 0.7s;
    }
    span {
      position: relative;
    }
  `,
})
export class PieCharComponent {
  /** From 0 to 1. */
  @Input() percent = 0;
  @Input() text: string | number = '';
}
