import { Component, Input, type OnChanges } from '@angular/core';
import { PRESALE } from './floor-stack';

/** What a floor adds to the height of the drawing, before it is scaled. */
export const FLOOR_HEIGHT = 17;
const WIDTH = 184;
const BASE_HEIGHT = 34;
/** Of a slab's upper side, as it is seen. */
const DEPTH = 56;

/** Slabs of one colour, one upon the other. */
interface Block {
  /** Where its lower front corner stands, from the top of the drawing. */
  y: number;
  height: number;
  color: string;
  isOutline: boolean;
  /** The paths of its sides. The right one lies in the shade. */
  left: string;
  right: string;
}

/** A building as a stack of slabs: faint for all its floors, solid for those that are built, red for the presale floor. */
@Component({
  selector: 'floor-slabs',
  template: `
    <svg aria-hidden="true" [attr.viewBox]="viewBox" [attr.width]="width * zoom" [attr.height]="height * zoom">
      @for (block of blocks; track $index) {
        <g
          [class.outline]="block.isOutline"
          [attr.fill]="block.color"
          [attr.transform]="'translate(92 ' + block.y + ')'"
        >
          <path [attr.d]="block.left + block.right" />
          <path [attr.d]="block.right" fill="#0003" />
          @if ($last || blocks[$index + 1].isOutline) {
            @let top = 'M0 ' + -block.height + 'l92-28-92-28-92 28z';
            <path [attr.d]="top" />
            <path [attr.d]="top" fill="#fff6" />
          }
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
  protected blocks: Block[] = [];

  ngOnChanges(): void {
    const { children, floors } = this.stack;
    this.height = BASE_HEIGHT + FLOOR_HEIGHT * (children.length + 1) + DEPTH;
    this.viewBox = `0 0 ${WIDTH} ${this.height}`;
    this.blocks = [];
    this.put('#9aa7b4', false, BASE_HEIGHT);
    for (const [level, { property }] of [...children].reverse().entries())
      if (property == PRESALE) this.put('#e5322d', false);
      else this.put('#1e82d2', level >= floors.length);
    this.put('#586574', true);
  }

  private put(color: string, isOutline: boolean, height = FLOOR_HEIGHT): void {
    let block = this.blocks.at(-1);
    if (block?.color !== color || block.isOutline !== isOutline) {
      const y = block ? block.y - block.height : this.height;
      this.blocks.push((block = { y, height: 0, color, isOutline, left: '', right: '' }));
    }
    block.height += height;
    block.left += `M0 ${-block.height}l-92-28v${height}l92 28z`;
    block.right += `M0 ${-block.height}l92-28v${height}l-92 28z`;
  }
}
