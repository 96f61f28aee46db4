/*
 * Shows the unit and team of a UnitChoice as two buttons and lets the user change them in one
 * shared sheet. Each button sets the title and the items together; the title both opens the sheet
 * and tells chooseItem what is being chosen. The choice is changed in place, so the owner of the
 * object sees the result without an output event.
 */
import { Component, Input } from '@angular/core';
import { BottomSheet } from '@app/widgets/dialog/bottom-sheet.component';
import { ChoiceMark } from '@app/widgets/form/choice-mark.component';
import { EmptyState } from '@app/widgets/loading/empty-state.component';
import type { Named, UnitChoice } from './unit-choice';

/** The rows of a batch's unit and team, with the sheet in which they are chosen. */
@Component({
  selector: 'unit-rows',
  imports: [BottomSheet, ChoiceMark, EmptyState],
  template: `
    <button class="field" [class.arrow]="!isUnitFixed" [disabled]="isUnitFixed" (click)="chooseDanwei()">
      <span>责任单位</span>
      <span [class.placeholder]="!choice.singleUnit">{{ choice.singleUnit?.name ?? '请选择' }}</span>
    </button>
    @if (hasTeams) {
      <button class="field" [class.arrow]="!isReview" (click)="chooseBanzu()">
        <span>施工班组</span>
        <span [class.placeholder]="!choice.singleCon">{{ choice.singleCon?.name ?? '请选择' }}</span>
      </button>
    }
    @if (currentTitle) {
      <bottom-sheet [title]="currentTitle" [hasBar]="false" (dismiss)="cancelChoose()">
        <div class="sheet-bar">
          <button (click)="cancelChoose()">取消</button>
          <b>{{ currentTitle }}</b>
          <span></span>
        </div>
        <div class="list">
          @for (item of currentItems; track item) {
            @let isChosen = item === choice.singleUnit || item === choice.singleCon;
            <button class="row" [class.selected]="isChosen" (click)="chooseItem(item)">
              <span class="text">{{ item.name }}</span>
              <choice-mark [checked]="isChosen" />
            </button>
          } @empty {
            <empty-state [text]="'没有可选的' + currentTitle" />
          }
        </div>
      </bottom-sheet>
    }
  `,
  styles: `
    .list {
      overflow-y: auto;
    }
    .sheet-bar span {
      width: 72px;
    }
  `,
})
export class UnitRows {
  /**
   * Shared with the panel that passes it in. Chosen rows are recognised by identity, so its unit
   * and team should be objects out of its own lists.
   */
  @Input({ required: true }) choice!: UnitChoice;
  @Input() isReview = false;
  @Input() hasTeams = true;

  /** Missing while the sheet is closed. */
  currentTitle?: '责任单位' | '施工班组';
  /**
   * Stays filled after the sheet closes; it is replaced at the next opening.
   */
  currentItems: Named[] = [];

  /** A review keeps the unit; a batch that has none could never be saved that way. */
  get isUnitFixed(): boolean {
    // In a review with a unit the button is disabled, while one without a unit can still open the
    // sheet.
    return this.isReview && !!this.choice.singleUnit;
  }

  /** Opens the sheet of units (单位). */
  chooseDanwei(): void {
    [this.currentTitle, this.currentItems] = ['责任单位', this.choice.construtorUnits];
  }

  /** Opens the sheet of teams (班组). */
  chooseBanzu(): void {
    // The list is filtered anew for the unit chosen at that moment, and is empty when there is
    // none.
    [this.currentTitle, this.currentItems] = ['施工班组', this.choice.construtorList];
  }

  chooseItem(item: Named): void {
    const { choice } = this;
    // Changing the unit also replaces the team by the first one of the new unit, or by none.
    if (this.currentTitle === '责任单位') choice.chooseUnit(item);
    else choice.singleCon = choice.construtorList.find((team) => team === item);
    // Comes last, because the title it clears is what the branch above depends on.
    this.cancelChoose();
  }

  cancelChoose(): void {
    this.currentTitle = undefined;
  }
}
