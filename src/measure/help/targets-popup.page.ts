/*
 * Shows the remarks of the targets it is given, with tolerance and number of points on request. It
 * loads nothing itself: the opener hands over the targets. A click beside the card reaches the
 * host and closes it, while one inside is stopped.
 */
import { Component, inject } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import type { LibraryTarget } from '@app/api/v2/checks/library.model';
import { Navigator } from '@app/core/navigator';
import { warpOperateSign } from '../formula/measure-codes';

/** A card that tells how the targets are measured. */
@Component({
  selector: 'targets-popup',
  imports: [IonIcon],
  template: `
    <div class="help" role="dialog" aria-label="指标说明" (click)="$event.stopPropagation()">
      @for (target of targets; track $index) {
        <h2>{{ target.name }}</h2>
        @if (showPoint) {
          <div>允许偏差：{{ target.warpValue ? sign(target.warpOperate) + target.warpValue : '无' }}</div>
          <div>测量点数：{{ target.measurementsNumber || '不限' }}</div>
        }
        <p>{{ target.remark || '暂无说明' }}</p>
      }
    </div>
    <button class="close" aria-label="关闭"><ion-icon name="qv-close-c"></ion-icon></button>
  `,
  styleUrl: './help-card.css',
  host: { '(click)': 'dismiss()' },
})
export default class TargetsPopupPage {
  /**
   * Left undefined, the card has no entries.
   */
  targets?: LibraryTarget[];
  /** Adds each target's tolerance and number of points. */
  showPoint = false;

  /**
   * Puts the sign of the operator before the tolerance; a target without a tolerance shows 无
   * instead.
   */
  protected readonly sign = warpOperateSign;
  private readonly nav = inject(Navigator);

  dismiss(): void {
    this.nav.close();
  }
}

/**
 * A second name for the same class, so a change to the card shows under both.
 */
export { TargetsPopupPage as TargetHelpPage };
