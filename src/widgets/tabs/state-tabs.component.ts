import { Component, EventEmitter, Input, Output } from '@angular/core';
import { InSight } from './in-sight.directive';

export interface StateTab<Value = number> {
  name: string;
  value: Value;
  /** Shows also when it is 0. */
  count?: number;
  /** The colour of a dot before the name. */
  dot?: string;
  /** Shows as a red mark when it is above 0. */
  unread?: number;
  /** Where the second row begins. Without it, more than five tabs are halved. */
  startsRow?: boolean;
}

const MOST_IN_A_ROW = 5;

/** The states by which a list is filtered. It only tells what was tapped: the page sets `value`. */
@Component({
  selector: 'state-tabs',
  imports: [InSight],
  template: `
    @for (row of rows; track $index) {
      <div class="nav-tabs" [class.dotted]="hasDots">
        @for (tab of row; track $index) {
          <button
            role="tab"
            [attr.aria-selected]="tab.value === value"
            [class.active]="tab.value === value"
            [inSight]="tab.value === value"
            (click)="selected.emit(tab)"
          >
            <span class="name">
              @if (tab.dot) {
                <i [style.background]="tab.dot"></i>
              }
              {{ tab.name }}
            </span>
            &ngsp;
            <span class="number">{{ tab.count }}</span>
            @if (tab.unread && tab.unread > 0) {
              <span class="count">{{ tab.unread > 99 ? '99+' : tab.unread }}</span>
            }
          </button>
        }
      </div>
    }
  `,
  styles: `
    :host {
      display: block;
      flex: none;
    }
    button {
      flex: 1 1 0;
      min-width: max-content;
      padding-inline: 4px;
    }
    .dotted button {
      flex-direction: column;
      gap: 0;
      padding-block: 6px 2px;
      font-size: 15px;
      line-height: 22px;
    }
    .name {
      display: flex;
      align-items: center;
    }
    i {
      width: 10px;
      height: 10px;
      margin-right: 4px;
      border-radius: 50%;
      box-shadow: inset 0 0 0 1px rgb(0 0 0 / 25%);
    }
    .number:empty {
      display: none;
    }
  `,
  host: { role: 'tablist' },
})
export class StateTabs<Tab extends StateTab<unknown>> {
  @Input() value?: Tab['value'];
  /** Also for a tap on the tab that is active. */
  @Output() readonly selected = new EventEmitter<Tab>();

  protected rows: Tab[][] = [];
  protected hasDots = false;

  @Input({ required: true }) set tabs(tabs: readonly Tab[]) {
    const marked = tabs.findIndex(({ startsRow }) => startsRow);
    const cut = marked > 0 ? marked : tabs.length > MOST_IN_A_ROW ? Math.ceil(tabs.length / 2) : tabs.length;
    this.rows = [tabs.slice(0, cut), tabs.slice(cut)].filter((row) => row.length);
    this.hasDots = tabs.some(({ dot }) => dot);
  }
}
