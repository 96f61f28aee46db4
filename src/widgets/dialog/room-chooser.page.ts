/*
 * Draws rows of rooms as coloured buttons and answers the tapped cell through the navigator, while
 * the cross closes without an answer. The opener supplies both the rows and the legend, and
 * getColor joins them: it looks up each cell's state among the legend's values.
 */
import { Component, inject } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { Navigator } from '@app/core/navigator';

/** A room or floor; an empty record leaves a gap. */
export interface RoomCell {
  id?: string;
  name?: string;
  /** Its state, a value of the legend. */
  z?: number | string;
}

export interface RoomState {
  /**
   * Compared loosely with a cell's state, so 2 and "2" are the same.
   */
  value: number | string;
  /**
   * Goes unchanged into the button's background, so it has to be valid CSS.
   */
  color: string;
}

/** Picks one of a few neighbouring rooms, coloured by their state. */
@Component({
  selector: 'room-chooser',
  imports: [IonIcon],
  template: `
    <div class="dialog" role="dialog" aria-label="选择房间">
      @for (line of rooms; track $index) {
        <div class="line">
          @for (cell of line; track $index) {
            <button [style.background]="getColor(cell.z)" (click)="nav.close(cell)">{{ cell.name }}</button>
          }
        </div>
      }
    </div>
    <button class="close" aria-label="关闭" (click)="nav.close()">
      <ion-icon name="qv-close-c"></ion-icon>
    </button>
  `,
  styleUrl: './dialog.css',
  styles: `
    .dialog {
      gap: 1px;
    }
    .line {
      display: flex;
      gap: 1px;
    }
    .line button {
      flex: 1;
      min-width: 0;
      min-height: 64px;
      overflow: hidden;
      color: #000;
      font-size: 16px;
      text-overflow: ellipsis;
      white-space: nowrap;
    }
    .close {
      margin-top: 16px;
      color: #fff;
      font-size: 44px;
    }
  `,
})
export default class RoomChooserPage {
  rooms: RoomCell[][] = [];
  legend: RoomState[] = [];

  protected readonly nav = inject(Navigator);

  getColor(state?: RoomCell['z']): string | undefined {
    // A missing or empty state counts as 0 and takes that entry's colour, gaps included. Without a
    // matching entry the result is undefined and no background is set; of two with the same value,
    // the first wins.
    return this.legend.find(({ value }) => value == (state || 0))?.color;
  }
}
