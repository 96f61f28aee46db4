/*
 * Switches the foot of a panel between the buttons projected into it and a keyboard, as
 * `panel.hasKeyboard` says. The panel holds all the state. Both keyboards and the extra buttons
 * report to the same `panel.onKey`, so a tap on 合格 arrives as the word `qualified` by the path
 * that typed keys take. The extra row stays away while a form has the keyboard (`formIndex` 0 or
 * more), and also when judging by eye without a position to mark, since it would then be empty.
 */
import { Component, Input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { KeyboardComponent } from '@app/widgets/keyboard/keyboard.component';
import { CheckKeyboardComponent } from '../check-keyboard.component';
import type { KeypadPanel } from './keypad-panel';

/**
 * The foot of a check panel: its buttons, or the keyboard while something is typed. A point can also be judged by eye,
 * and marked on the drawing when it fails.
 */
@Component({
  selector: 'panel-keys',
  imports: [CheckKeyboardComponent, IonButton, KeyboardComponent],
  template: `
    @let isMarked = panel.local.config.position && panel.isPosition();
    @if (panel.hasKeyboard) {
      @if (panel.formIndex < 0 && (isMarked || !panel.isByEye)) {
        <div class="verdicts">
          @if (!panel.isByEye) {
            <button class="chip pass" (click)="panel.onKey('qualified')">合格</button>
            <button class="chip exceeded" (click)="panel.onKey('unQualified')">不合格</button>
          }
          @if (isMarked) {
            <ion-button fill="clear" (click)="panel.onKey('position')">标记位置</ion-button>
          }
        </div>
      }
      @if (panel.isByEye) {
        <check-keyboard [noNextItem]="panel.okText === '确定'" (key)="panel.onKey($event)" />
      } @else {
        <keyboard [okText]="panel.okText" [nextText]="panel.nextText" (key)="panel.onKey($event)" />
      }
    } @else {
      <div class="bottom-bar"><ng-content /></div>
    }
  `,
  styles: `
    .verdicts {
      display: flex;
      align-items: center;
      gap: 8px;
      height: 52px;
      padding: 0 var(--gap);
      border-top: 1px solid var(--line);
      background: var(--surface);
    }
    .chip {
      min-width: 72px;
      min-height: 44px;
    }
    .verdicts ion-button {
      margin-left: auto;
    }
  `,
})
export class PanelKeys {
  /**
   * Read afresh at each render; this component keeps no copy of what it shows.
   */
  @Input({ required: true }) panel!: KeypadPanel;
}
