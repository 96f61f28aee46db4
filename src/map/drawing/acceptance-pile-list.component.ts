/*
 * Lists piles as a grid of buttons, with a search button and a legend above it. Opening the
 * search, collecting the keys and filtering come from `TypedSearch`; this class supplies the piles
 * and the text to search in. `progressOf` picks one of three shared stage objects, so legend and
 * buttons show the same sign and colour. The list changes nothing itself: a tap hands the pile to
 * the parent.
 */
import { Component, EventEmitter, Input, Output } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import type { Pile } from '@app/api/v2/checks/pile.model';
import { KeyboardComponent } from '@app/widgets/keyboard/keyboard.component';
import { TypedSearch } from '@app/widgets/keyboard/typed-search';

/**
 * `colour` is a class name, used by both the legend and the buttons. The sign tells the stages
 * apart without the colour, and since it is hidden from screen readers, the button's title carries
 * the name.
 */
const NOT_BEGUN = { name: '未开始', sign: '○', colour: 'closed' };
const BEGUN = { name: '进行中', sign: '◐', colour: 'pass' };
const DONE = { name: '已完成', sign: '●', colour: 'review' };

/** Piles as buttons in the colour of their progress, found by their names. */
@Component({
  selector: 'acceptance-pile-list',
  imports: [IonIcon, KeyboardComponent],
  template: `
    <div #bar>
      <button class="search" [class.active]="showKey" [class.filled]="keyValue" (click)="openLayer()">
        <ion-icon name="qv-search"></ion-icon>
        {{ keyValue || '搜索' }}
      </button>
      @if (showKey) {
        <keyboard (key)="onKey($event)" />
      }
    </div>
    <div class="legend">
      @for (stage of stages; track stage.name) {
        <span class="tag {{ stage.colour }}">{{ stage.sign }} {{ stage.name }}</span>
      }
    </div>
    <div class="piles">
      @for (pile of filterMarker(); track $index) {
        @let stage = progressOf(pile);
        <button class="{{ stage.colour }}" [title]="stage.name" (click)="operateClick(pile)">
          <span aria-hidden="true">{{ stage.sign }}</span>
          {{ pile.name }}
        </button>
      } @empty {
        <p>没有找到</p>
      }
    </div>
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      height: 100%;
    }
    .search {
      display: flex;
      align-items: center;
      gap: 8px;
      width: calc(100% - 2 * var(--gap));
      height: 44px;
      margin: 8px var(--gap);
      padding: 0 12px;
      border: 1px solid var(--line-strong);
      border-radius: var(--radius);
      background: var(--surface);
      color: var(--text-faint);
      font-size: 16px;
    }
    .search.active {
      border-color: var(--red);
    }
    .search.filled {
      color: var(--text);
    }
    keyboard {
      position: absolute;
      z-index: 10;
      right: 0;
      bottom: 0;
      left: 0;
      background: var(--surface);
    }
    .legend {
      display: flex;
      gap: 10px;
      padding: 0 var(--gap) 8px;
    }
    .piles {
      display: grid;
      flex: 1;
      grid-template-columns: repeat(4, 1fr);
      align-content: start;
      gap: 10px;
      padding: 4px var(--gap) 200px;
      overflow-y: auto;
    }
    .piles button {
      min-height: 48px;
      border-radius: var(--radius);
      background: var(--status);
      color: #fff;
      font-size: 15px;
      font-weight: 600;
    }
  `,
})
export class AcceptancePileListComponent extends TypedSearch<Pile> {
  @Input() markers: Pile[] = [];
  /**
   * Emits the very object from `markers`, not a copy.
   */
  @Output() readonly onSelected = new EventEmitter<Pile>();

  /**
   * The order of the legend. The names are its track keys, so they have to differ.
   */
  readonly stages = [NOT_BEGUN, BEGUN, DONE];

  operateClick(pile: Pile): void {
    this.onSelected.emit(pile);
  }

  /**
   * With a total of 5, a `targetNumber1` of 5 is done and one of 3 is begun. A total of 0 or none
   * is not begun, and this has to be tested first: 0 and 0 are equal and would count as done.
   */
  progressOf({ targetTotal, targetNumber1 }: Pile) {
    if (!targetTotal) return NOT_BEGUN;
    // The comparison is strict: with a total, a missing `targetNumber1` or one of 0 gives begun.
    return targetTotal === targetNumber1 ? DONE : BEGUN;
  }

  /**
   * The text that the search goes by, the same name the button shows. A pile may have none.
   */
  protected textOf({ name }: Pile): string | undefined {
    return name;
  }
}
