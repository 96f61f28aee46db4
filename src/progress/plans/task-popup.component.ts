/*
 * Shows one tapped task in a small dialog near the finger. The page calls popDate with the mouse
 * event and the task, which fills the badge, the lines and the place; the template draws them
 * while currentItem is set. closePop clears only currentItem, as the next popDate overwrites the
 * rest. The host lets taps through to the content under it, and its rectangle is the frame for the
 * placing.
 */
import { Component, ElementRef, inject, Input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import type { PlanTask } from '@app/api/v2/progress/plan.model';
import { darkened } from '@app/theme/contrast';
import { dayOf } from '@app/widgets/dates/date-range';
import { standingOf, type Standing } from './plan-tasks';

const WIDTH = 250;
/**
 * Made up of 44 for the header, 4 times 23 for the lines and 12 of padding. It is not set as a
 * style, so it has to follow any change of those.
 */
const HEIGHT = 148;
/** From the finger, and from the edges of the page. */
const GAP = 16;

/** The state and the four dates of a tapped task, beside the finger. It stands beside a page's content. */
@Component({
  selector: 'task-popup',
  imports: [IonIcon],
  template: `
    @if (currentItem; as task) {
      <div role="dialog" [attr.aria-label]="task.name" [style]="place">
        <header>
          <b>{{ task.name }}</b>
          <span [style.background]="badge.color">{{ badge.text }}</span>
          <button aria-label="关闭" (click)="closePop()"><ion-icon name="qv-close" /></button>
        </header>
        @for (line of lines; track $index) {
          <p [class.planned]="$index < 2">{{ line }}</p>
        }
      </div>
    }
  `,
  styles: `
    :host {
      position: absolute;
      z-index: 1000;
      inset: 0;
      pointer-events: none;
    }
    div {
      position: absolute;
      padding: 0 0 12px 12px;
      border-radius: 4px;
      background: var(--surface);
      box-shadow: 0 2px 10px rgb(0 0 0 / 35%);
      font-size: 14px;
      line-height: 23px;
      pointer-events: auto;
    }
    header {
      display: flex;
      align-items: center;
      gap: 6px;
    }
    b {
      overflow: hidden;
      text-overflow: ellipsis;
      white-space: nowrap;
    }
    span {
      flex: none;
      padding-inline: 6px;
      border-radius: 4px;
      color: #fff;
    }
    button {
      flex: none;
      width: 44px;
      height: 44px;
      margin-left: auto;
      font-size: 18px;
    }
    p {
      margin: 0;
    }
    .planned {
      color: var(--text-faint);
    }
  `,
})
export class TaskPopup {
  /** Of the planned start and end, and of the actual ones. */
  @Input({ required: true }) labels!: readonly string[];
  @Input({ required: true }) colors!: Record<Standing, string>;

  protected currentItem?: PlanTask;
  protected badge = { text: '', color: '' };
  protected lines: string[] = [];
  protected place = {};

  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  popDate({ clientX, clientY }: MouseEvent, task: PlanTask): void {
    const standing = standingOf(task);
    const dates = [task.scheduledStartTime, task.scheduledEndTime, task.actualStartTime, task.actualEndTime];
    this.currentItem = task;
    // Three standings share two texts: neither reads like lagging and differs only in colour. The
    // text is white, hence the darkened background.
    this.badge = { text: standing === 'onSchedule' ? '正常' : '滞后', color: darkened(this.colors[standing]) };
    this.lines = dates.map((date, index) => this.labels[index] + (dayOf(date) || '无'));

    const page = this.host.getBoundingClientRect();
    const [x, y] = [clientX - page.left, clientY - page.top];
    // On a page 375 wide, a tap at 340 would give 215 but is held at 375 - 250 - 16 = 109; a tap
    // at 60 would give -65 and is held at 16.
    const left = Math.max(GAP, Math.min(x - WIDTH / 2, page.width - WIDTH - GAP));
    // On a page 600 high, a tap at 500 would end at 664, so the popup goes above the finger, at
    // 336.
    const top = y + GAP + HEIGHT > page.height ? y - GAP - HEIGHT : y + GAP;
    this.place = { left: `${left}px`, top: `${top}px`, width: `${WIDTH}px` };
  }

  closePop(): void {
    this.currentItem = undefined;
  }
}
