import { Component, Input, type OnChanges } from '@angular/core';
import { PRESALE } from './floor-stack';

/** What a floor adds to the height of the drawing, before it is scaled. */
export const FLOOR_HEIGHT = 17;
const WIDTH = 184;
const BASE_HEIGHT = 34;
/** Of a slab's upper side, as it is seen. */
const DEPTH = 56;

interface Slab {
  /** Where its front corner stands, from the top of the drawing. */
  y: number;
  height: number;
  color: string;
  isOutline: boolean;
}

/** A building as a stack of slabs: faint for all its floors, solid for those that are built, red for the presale floor. */
@Component({
  selector: 'floor-slabs',
  template: `
    <svg aria-hidden="true" [attr.viewBox]="viewBox" [attr.width]="width * zoom" [attr.height]="height * zoom">
      @for (slab of slabs; track $index) {
        <g
          [class.outline]="slab.isOutline"
          [attr.fill]="slab.color"
          [attr.transform]="'translate(92 ' + (slab.y - slab.height) + ')'"
        >
          <path [attr.d]="'M0 0l-92-28v' + slab.height + 'l92 28z'" />
          <path [attr.d]="'M0 0l92-28v' + slab.height + 'l-92 28z'" />
          <path [attr.d]="'M0 0l92-28v' + slab.height + 'l-92 28z'" fill="#0003" />
          <path d="M0 0l92-28-92-28-92 28z" />
          <path d="M0 0l92-28-92-28-92 28z" fill="#fff6" />
        </g>
      }
    </svg>
  `,
  styles: `
    :host,
    svg {
      display: block;
    }
    path {
      stroke: #fff;
      stroke-linejoin: round;
    }
    .outline {
      opacity: 0.2;
    }
  `,
})
export class FloorSlabs implements OnChanges {
  @Input({ required: true }) stack!: { children: { property?: string | number }[]; floors: unknown[] };
  @Input() zoom = 1;

  protected readonly width = WIDTH;
  protected height = 0;
  protected viewBox = '';
  /** The lowest first, since each covers the top of the one below. */
  protected slabs: Slab[] = [];

  ngOnChanges(): void {
    const { children, floors } = this.stack;
    const height = (this.height = BASE_HEIGHT + FLOOR_HEIGHT * (children.length + 1) + DEPTH);
    const slab = (level: number, color: string, isOutline: boolean): Slab => ({
      y: height - BASE_HEIGHT - FLOOR_HEIGHT * level,
      height: FLOOR_HEIGHT,
      color,
      isOutline,
    });
    this.viewBox = `0 0 ${WIDTH} ${height}`;
    this.slabs = [
      { y: height, height: BASE_HEIGHT, color: '#9aa7b4', isOutline: false },
      ...[...children]
        .reverse()
        .map(({ property }, level) =>
          property == PRESALE ? slab(level, '#e5322d', false) : slab(level, '#1e82d2', level >= floors.length),
        ),
      slab(children.length, '#586574', true),
    ];
  }
}
