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

const COLOURS: Record<number, string> = { 1: 'burst', 2: 'pass', 4: 'review' };

/** The marker of a recorded point on a drawing. It holds no `ion-icon`: hundreds of those slow a pinch down. */
@Component({
  selector: 'drawing-pin',
  template: `
    <div class="icon {{ colour }}" [class.current]="marker.status.current">
      <svg viewBox="0 0 16 16" aria-hidden="true">
        <path d="${CAMERA_PATH}" />
      </svg>
    </div>
    @if (marker.tag.text ?? marker.tag.title; as label) {
      <span>{{ label }}</span>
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
      background: var(--status);
      box-shadow: 0 1px 4px rgb(0 0 0 / 50%);
    }
    svg {
      width: 16px;
      fill: #fff;
      fill-rule: evenodd;
    }
    .current {
      animation: blink 0.8s ease-in-out infinite alternate;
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
      to {
        opacity: 0.35;
      }
    }
  `,
})
export class DrawingPin {
  @Input({ required: true }) marker!: Pin;

  get colour(): string {
    return COLOURS[this.marker.tag.status];
  }
}
