/*
 * Turns a marker's state into the look of a round pin. The `marker` setter works out name,
 * colours, sign and count once for each marker it is given, and the template only reads these
 * fields. `isCurrent` is separate, so choosing another pin changes the animation without working
 * out the look again.
 */
import { Component, Input } from '@angular/core';
import { PointKind } from '@app/api/v2/checks/batch.model';
import { lookOf } from '@app/core/problems/problem-looks';
import { CAMERA_PATH } from '@app/map/drawing/drawing-pin.component';
import { textOn } from '@app/theme/contrast';
import type { ProblemMarker } from './problem-markers';

/** A problem's marker in the colour of its state: a camera, or for a measuring point the number of its problems. */
@Component({
  selector: 'problem-pin',
  template: `
    <div
      class="{{ name }}"
      [class.current]="isCurrent"
      [class.checked]="isCurrent"
      [attr.data-sign]="sign"
      [style.--fill]="fill"
      [style.color]="ink"
    >
      @if (count) {
        {{ count }}
      } @else {
        <svg viewBox="0 0 16 16" aria-hidden="true"><path [attr.d]="camera" /></svg>
      }
    </div>
  `,
  styles: `
    div {
      position: relative;
      display: grid;
      place-items: center;
      width: 30px;
      height: 30px;
      border: 2px solid #fff;
      border-radius: 50%;
      background: var(--fill);
      box-shadow: 0 1px 4px rgb(0 0 0 / 50%);
      font-size: 16px;
      font-weight: 600;
    }
    svg {
      width: 16px;
      fill: currentcolor;
      fill-rule: evenodd;
    }
    div::before {
      content: '';
      position: absolute;
      inset: -9px;
      border-radius: 50%;
    }
    .current {
      animation: blink 0.5s infinite alternate;
    }
    .checked::before {
      border: 3px solid var(--fill);
      animation: pulse 1.5s infinite;
    }
    @keyframes blink {
      to {
        opacity: 0.1;
      }
    }
    @keyframes pulse {
      from {
        transform: scale(0.9);
      }
      to {
        opacity: 0;
        transform: scale(1.2);
      }
    }
  `,
  host: { style: 'display: block' },
})
export class ProblemPin {
  /**
   * Sets two classes at once: one makes the pin blink, the other sends a ring out around it.
   */
  @Input() isCurrent = false;

  protected readonly camera = CAMERA_PATH;
  protected name = '';
  protected fill = '';
  protected ink = '';
  protected sign?: string;
  /**
   * Zero stands for no number and makes the template draw the camera.
   */
  protected count = 0;

  /**
   * Runs when a new marker object is bound. A change made inside the same object would not show.
   */
  @Input({ required: true }) set marker({ tag, dataType }: ProblemMarker) {
    // A state without a mark still gets a pin, in the default grey and without a name or sign.
    const { name = '', colour = '#5a6773', sign } = lookOf(tag.status).mark ?? {};
    this.name = name;
    this.sign = sign;
    this.fill = colour;
    // Taken from the colour after its default is applied, so the text suits the grey as well.
    this.ink = textOn(colour);
    this.count = dataType === PointKind.Values ? tag.count : 0;
  }
}
