/*
 * Draws one point as a face 30 pixels wide, with an optional text below it. The `classes` input
 * settles both form and verdict: its setter picks a verdict and either a known shape or the name
 * of an icon. The template then shows an `ion-icon` in the verdict's colours, or a background
 * image that `pictureOf` builds once and shares between all instances. `isCamera` overrides icon
 * and shape alike.
 */
import { ChangeDetectionStrategy, Component, Input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';

const CAMERA = 'M1 7h7l2-4h10l2 4h7v20H1z';
const LENS = 'M10 16a5 5 0 1 0 10 0a5 5 0 1 0-10 0';
/**
 * Drawn on a field of 30 by 30 units, one unit to a pixel. A name that is missing here is no
 * error: it is taken for the name of an icon.
 */
const SHAPES: Record<string, string> = {
  'qv-circle': 'M2 15a13 13 0 1 0 26 0a13 13 0 1 0-26 0',
  'qv-triangle': 'M15 -2L31 26H-1z',
  'qv-square': 'M3 3h24v24H3z',
  'qv-rhombus': 'M15 0l15 15-15 15L0 15z',
  'qv-pentagon': 'M15 1l14 10-5 17H6L1 11z',
  'qv-hexagon': 'M15 1l12 7v14l-12 7-12-7V8z',
};

interface Verdict {
  name: string;
  status: string;
  fill: string;
  line: string;
  sign: string;
  /**
   * Reaches the page as `data-sign`, for camera points and icons only, since neither of them draws
   * `sign`.
   */
  badge?: string;
}

/**
 * In the theme's colours, whose variables a picture can't read. A sign tells the verdict to those who can't tell the
 * colours apart.
 */
const VERDICTS: Record<string, Verdict> = {
  green: { name: '合格', status: 'pass', fill: '#0a7a3e', line: '#fff', sign: 'M10 16l4 4 6-8', badge: '✓' },
  yellow: {
    name: '不合格',
    status: 'exceeded',
    fill: '#ffc400',
    line: '#14202c',
    sign: 'M11 12l8 8m0-8l-8 8',
    badge: '✕',
  },
  red: { name: '爆点', status: 'burst', fill: '#c1121f', line: '#fff', sign: 'M15 9v8m0 4v.1', badge: '!' },
  white: { name: '已关闭', status: 'settled', fill: '#fff', line: '#5a6773', sign: 'M10 16l4 4 6-8', badge: '✓' },
};
const UNMEASURED: Verdict = { name: '未测', status: 'closed', fill: '#5a6773', line: '#fff', sign: '' };

const pictures = new Map<string, string>();

/** A picture, since the browser composes hundreds of `<svg>` elements anew after every key. */
function pictureOf(shape: string, { fill, line, sign }: Verdict): string {
  // The fill stands for the whole verdict, so each verdict needs a fill of its own: two with the
  // same fill would share the line and sign of whichever was drawn first.
  const id = shape + fill;
  if (!pictures.has(id)) {
    const inner = shape === CAMERA ? LENS : sign;
    // The view box starts at -2, -4 and is 34 wide, matching the margins and size of `i`. So 0, 0
    // falls on the corner of the `div`, and the triangle's tip at y = -2 isn't cut off.
    const svg = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="-2 -4 34 34" stroke="${line}" stroke-linecap="round" stroke-linejoin="round"><path d="${shape}" fill="${fill}" stroke-width="2"/><path d="${inner}" fill="none" stroke-width="3"/></svg>`;
    // Without the escaping, the `#` of a colour would start the URL's fragment, and a double quote
    // in the markup would close the `url("`.
    pictures.set(id, `url("data:image/svg+xml,${encodeURIComponent(svg)}")`);
  }
  return pictures.get(id)!;
}

/** A point on the drawing, in the shape of its role or with its icon, and in the colour of its worst result. */
@Component({
  selector: 'point-face',
  imports: [IonIcon],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <div
      role="img"
      [class]="verdict.status"
      [attr.data-sign]="isCamera || icon ? verdict.badge : null"
      [attr.aria-label]="(isCamera ? '记录点：' : '') + verdict.name"
    >
      @if (icon && !isCamera) {
        <ion-icon
          [name]="icon"
          [style.background]="verdict.fill"
          [style.color]="verdict.line"
          [style.border-color]="verdict.line"
        ></ion-icon>
      } @else {
        <i [style.background-image]="picture"></i>
      }
    </div>
    @if (text) {
      <span>{{ text }}</span>
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      align-items: center;
      width: 30px;
    }
    div {
      flex: none;
      width: 30px;
      height: 30px;
    }
    /* A stroke reaches beyond the shape. */
    i {
      display: block;
      width: 34px;
      height: 34px;
      margin: -4px -2px 0;
    }
    ion-icon {
      display: block;
      width: 20px;
      height: 20px;
      padding: 3px;
      border: 2px solid;
      border-radius: var(--radius);
    }
    span {
      padding: 0 4px;
      border-radius: 4px;
      background: rgb(255 255 255 / 85%);
      font-size: 14px;
      font-weight: 600;
      line-height: 16px;
      white-space: nowrap;
      pointer-events: none;
    }
  `,
})
export class PointFace {
  @Input() text?: string;
  @Input() isCamera = false;

  protected verdict = UNMEASURED;
  protected icon?: string;
  private shape = SHAPES['qv-circle'];

  protected get picture(): string {
    return pictureOf(this.isCamera ? CAMERA : this.shape, this.verdict);
  }

  /** What a business's `pointIcon` answers. */
  @Input({ required: true }) set classes(classes: Record<string, boolean> | undefined) {
    const names = Object.keys(classes ?? {}).filter((name) => classes![name]);
    // With `{ 'qv-square': true, red: true, green: false }` the form is `qv-square` and the
    // verdict red. If several names of a kind are true, the first in the record's order wins.
    const form = names.find((name) => !VERDICTS[name]) ?? 'qv-circle';
    this.verdict = names.map((name) => VERDICTS[name]).find(Boolean) ?? UNMEASURED;
    // Undefined for an unknown form, but then `icon` is set, and the template reads `picture` only
    // for a camera, which has its own outline.
    this.shape = SHAPES[form];
    this.icon = this.shape ? undefined : form;
  }
}
