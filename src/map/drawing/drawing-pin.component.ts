import { Component, Input } from '@angular/core';
import type { IMapMarker } from '../markers/map-marker.model';

export interface PinTag {
  type: 'task';
  text?: string | number;
  title?: string;
  /** The colour: 1 red, 2 green, 4 blue. */
  status: number;
  /** The records at this place. */
  val: object[];
  isNew?: boolean;
}

export type Pin = IMapMarker<PinTag>;

/** A camera, 16 by 16. Hundreds of `<ion-icon>` would slow a drawing down. */
export const CAMERA_PATH =
  'M1 4h3.5l1-2h5l1 2H15v10H1zM8 6a3 3 0 100 6 3 3 0 000-6zm0 1.2a1.8 1.8 0 110 3.6 1.8 1.8 0 010-3.6z';

const STATES: Record<number, { colour: string; sign: string } | undefined> = {
  1: { colour: 'burst', sign: '!' },
  2: { colour: 'pass', sign: '✓' },
  4: { colour: 'review', sign: '?' },
};

/** The marker of a recorded point on a drawing. It holds no `ion-icon`: hundreds of those slow a pinch down. */
@Component({
  selector: 'drawing-pin',
  template: `
    <div class="icon {{ state?.colour }}" [attr.data-sign]="state?.sign" [class.current]="marker.status.current">
      <svg viewBox="0 0 16 16" aria-hidden="true">
        <path d="${CAMERA_PATH}" />
      </svg>
    </div>
    @if (marker.tag.text || (icon ? '' : marker.tag.title); as label) {
      <span>{{ label }}</span>
    } @else {
      <i role="img" aria-label="位置"></i>
    }
  `,
  styles: `
    :host {
      position: relative;
      display: block;
      width: 30px;
      height: 30px;
    }
    .icon {
      display: flex;
      align-items: center;
      justify-content: center;
      height: 100%;
      border: 2px solid #fff;
      border-radius: 50%;
      background: var(--status, var(--text-soft));
      box-shadow: 0 1px 4px rgb(0 0 0 / 50%);
    }
    svg {
      width: 16px;
      fill: #fff;
      fill-rule: evenodd;
    }
    .current {
      animation: blink 0.5s ease-in-out infinite alternate;
    }
    span {
      position: absolute;
      top: 30px;
      left: 50%;
      padding: 0 5px;
      border-radius: 4px;
      background: rgb(255 255 255 / 85%);
      font-size: 14px;
      font-weight: 600;
      line-height: 18px;
      white-space: nowrap;
      transform: translateX(-50%);
    }
    @keyframes blink {
      50% {
        opacity: 0.6;
      }
      to {
        opacity: 0.1;
      }
    }
  `,
})
export class DrawingPin {
  @Input({ required: true }) marker!: Pin;
  /** The icon of the page's points. Where there is one, a point without a text doesn't show its title. */
  @Input() icon?: string;

  protected get state() {
    return STATES[this.marker.tag.status];
  }
}
