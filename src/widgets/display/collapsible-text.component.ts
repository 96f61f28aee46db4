/*
 * Shows a text together with a hidden one-line copy of it, and measures that copy to decide
 * whether a fold button is needed. An input change restarts a timer; when it fires, the measured
 * widths set the flag, which the button then switches. The template compares the flag with the
 * literals 2 and 4, so they must stay in step with Fold.
 */
import { Component, ElementRef, Input, ViewChild, type OnChanges, type OnDestroy } from '@angular/core';

/** What the text shows: a short one all of itself, a long one its first line until it is unfolded. */
const Fold = { None: 0, Collapsed: 2, Expanded: 4 } as const;

const LAYOUT_TIME = 150;

/** A text that folds to one line when it is longer. */
@Component({
  selector: 'collapsible-text',
  template: `
    <div class="msg" [class.st1]="flag === 2" [class.st2]="flag === 4">
      {{ msg }}
      <ng-content></ng-content>
    </div>
    <div #line class="line">{{ msg }}</div>
    @if (flag) {
      <button (click)="setFlag()">{{ flag === 2 ? '展开' : '收起' }}</button>
    }
  `,
  styles: `
    :host {
      display: block;
      min-width: 0;
      font-size: 14px;
    }
    .msg {
      overflow-wrap: anywhere;
    }
    .st1,
    .line {
      overflow: hidden;
      text-overflow: ellipsis;
      white-space: nowrap;
    }
    .line {
      height: 0;
      visibility: hidden;
    }
    button {
      min-width: 44px;
      min-height: 44px;
      margin: -6px 0 -10px;
      padding: 0 8px 0 0;
      color: var(--primary);
    }
  `,
})
export class CollapsibleTextComponent implements OnChanges, OnDestroy {
  @Input() msg = '';
  flag: number = Fold.None;

  @ViewChild('line') private readonly line!: ElementRef<HTMLElement>;
  private timer?: ReturnType<typeof setTimeout>;

  ngOnChanges(): void {
    clearTimeout(this.timer);
    this.timer = setTimeout(() => this.reCompute(), LAYOUT_TIME);
  }

  ngOnDestroy(): void {
    // A pending timer would otherwise still measure after the component is gone.
    clearTimeout(this.timer);
  }

  reCompute(): void {
    // The copy never wraps, so scrollWidth is the full width of msg: 500 in a clientWidth of 300
    // folds, 300 in 300 needs no button. Projected content isn't in the copy and doesn't count.
    const { scrollWidth, clientWidth } = this.line.nativeElement;
    this.flag = scrollWidth > clientWidth ? Fold.Collapsed : Fold.None;
  }

  setFlag(): void {
    this.flag = this.flag === Fold.Collapsed ? Fold.Expanded : Fold.Collapsed;
  }
}
