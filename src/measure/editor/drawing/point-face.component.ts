import { ChangeDetectionStrategy, Component, Input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';

/** Drawn here, since hundreds of icon elements would slow the drawing down. */
const SHAPES: Record<string, string> = {
  'qv-circle': 'M2 15a13 13 0 1 0 26 0a13 13 0 1 0-26 0',
  'qv-triangle': 'M15 -2L31 26H-1z',
  'qv-square': 'M3 3h24v24H3z',
  'qv-rhombus': 'M15 0l15 15-15 15L0 15z',
  'qv-pentagon': 'M15 1l14 10-5 17H6L1 11z',
  'qv-hexagon': 'M15 1l12 7v14l-12 7-12-7V8z',
};

/** A sign tells the verdict to those who can't tell the colours apart. */
const VERDICTS: Record<string, { name: string; status: string; sign: string; badge?: string }> = {
  green: { name: '合格', status: 'pass', sign: 'M10 16l4 4 6-8', badge: '✓' },
  yellow: { name: '不合格', status: 'exceeded', sign: 'M11 12l8 8m0-8l-8 8', badge: '✕' },
  red: { name: '爆点', status: 'burst', sign: 'M15 9v8m0 4v.1', badge: '!' },
  white: { name: '已关闭', status: 'settled', sign: 'M10 16l4 4 6-8', badge: '✓' },
};
const UNMEASURED: (typeof VERDICTS)[string] = { name: '未测', status: 'closed', sign: '' };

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
      @if (isCamera) {
        <svg viewBox="0 0 30 30">
          <path class="shape" d="M1 7h7l2-4h10l2 4h7v20H1z" />
          <path class="sign" d="M10 16a5 5 0 1 0 10 0a5 5 0 1 0-10 0" />
        </svg>
      } @else if (icon) {
        <ion-icon [name]="icon"></ion-icon>
      } @else {
        <svg viewBox="0 0 30 30">
          <path class="shape" [attr.d]="shape" />
          <path class="sign" [attr.d]="verdict.sign" />
        </svg>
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
    svg {
      display: block;
      overflow: visible;
    }
    ion-icon {
      display: block;
      width: 20px;
      height: 20px;
      padding: 3px;
      border: 2px solid #fff;
      border-radius: var(--radius);
      background: var(--status);
      color: #fff;
    }
    path {
      stroke: #fff;
      stroke-linecap: round;
      stroke-linejoin: round;
    }
    .shape {
      fill: var(--status);
      stroke-width: 2;
    }
    .sign {
      fill: none;
      stroke-width: 3;
    }
    /* The theme's yellow is darkened for texts. */
    .exceeded {
      --status: #ffc400;
    }
    .exceeded * {
      color: var(--text);
      stroke: var(--text);
    }
    .settled {
      --status: #fff;
    }
    .settled * {
      border-color: var(--grey);
      color: var(--grey);
      stroke: var(--grey);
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
  protected shape = SHAPES['qv-circle'];
  protected icon?: string;

  /** What a business's `pointIcon` answers. */
  @Input({ required: true }) set classes(classes: Record<string, boolean> | undefined) {
    const names = Object.keys(classes ?? {}).filter((name) => classes![name]);
    const form = names.find((name) => !VERDICTS[name]) ?? 'qv-circle';
    this.verdict = names.map((name) => VERDICTS[name]).find(Boolean) ?? UNMEASURED;
    this.shape = SHAPES[form];
    this.icon = this.shape ? undefined : form;
  }
}
