/*
 * Draws one level of the tree and reports taps to its parent, which decides what they change. On a
 * level of categories a tap sends out the tapped node. On the level of problems a tap first works
 * out the new selection among the items listed here and then sends it together with the target.
 * The list drawn is a filtered copy of the input, renewed whenever `data` is set.
 */
import { Component, EventEmitter, Input, Output } from '@angular/core';
import { ChoiceMark } from '@app/widgets/form/choice-mark.component';
import { EmptyState } from '@app/widgets/loading/empty-state.component';
import { holdsOwnProblems, isSame, type ProblemNode } from './problem-tree';

export interface ProblemChange {
  target: ProblemNode;
  /** What is selected in this level after the tap. */
  selectItems: ProblemNode[];
  /**
   * True when the tap added the target, false when it took the target away.
   */
  isSelected: boolean;
}

/** Where the way to a problem of one's own stands: as a button of the picker, or also below the first level. */
export type PickerVariant = 'business' | 'part';

/** One level of a problem library: categories to open, or problems to select. */
@Component({
  selector: 'app-velmor-problem-item',
  imports: [ChoiceMark, EmptyState],
  template: `
    <div class="list">
      @for (item of innerData; track $index) {
        @if (!_hidden(item)) {
          <button
            class="row"
            [class.arrow]="!isProblem"
            [class.selected]="isActive(item)"
            (click)="isProblem ? selectProblems(item) : selectItem(item)"
          >
            <span class="text">{{ item.name }}</span>
            @if (item._self) {
              <span class="tag review">自定义</span>
            }
            @if (isProblem) {
              <choice-mark [checked]="isActive(item)" [several]="!singleModel" />
            }
          </button>
        }
      }
      @if (isProblem || (variant === 'part' && _showSelf())) {
        <button class="row other" (click)="addOther()">
          <span aria-hidden="true">＋</span>
          <span>其他问题</span>
        </button>
      } @else if (!innerData?.length) {
        <empty-state />
      }
    </div>
  `,
  styles: `
    .other {
      color: var(--primary);
    }
  `,
})
export class VelmorProblemItemComponent {
  @Input() index = 0;
  @Input() singleModel = false;
  /** Selected in this level, and anywhere in the library. */
  @Input() problems: ProblemNode[] = [];
  @Input() allProblems: ProblemNode[] = [];
  @Input() isProblem = false;
  @Input() variant: PickerVariant = 'business';

  @Output() readonly select = new EventEmitter<ProblemNode>();
  @Output() readonly setProblems = new EventEmitter<ProblemChange>();
  @Output() readonly otherProblem = new EventEmitter<{ data?: ProblemNode[]; index: number }>();

  innerData?: ProblemNode[];
  private items?: ProblemNode[];

  @Input()
  get data(): ProblemNode[] | undefined {
    return this.items;
  }
  /**
   * Runs the filter without a text, so a new list also drops whatever search text was applied to
   * the old one.
   */
  set data(items: ProblemNode[] | undefined) {
    this.items = items;
    this.outs();
  }

  /** Shows the items whose names hold the text. */
  outs(text?: string): void {
    // Every name includes the empty string, so without a text only items with a blank name drop
    // out. With no items at all the result is undefined.
    this.innerData = this.items?.filter(({ name }) => name?.trim() && name.includes(text ?? ''));
  }

  addOther(): void {
    this.otherProblem.emit({ data: this.data, index: this.index });
  }

  selectItem(item: ProblemNode): void {
    this.select.emit(item);
  }

  selectProblems(item: ProblemNode): void {
    // `problems` may also hold selections from other libraries, so only those found in this list
    // count here.
    const here = (this.problems ?? []).filter((problem) => this.items?.some((one) => isSame(one, problem)));
    const others = here.filter((problem) => !isSame(problem, item));
    // With A and B selected, a tap on C leaves both others, 2 of 2, so C is added. A tap on B
    // leaves only A, 1 of 2, so B is removed. In single mode a second tap on the chosen item
    // clears it likewise.
    const isSelected = others.length === here.length;
    if (isSelected) this.problems = this.singleModel ? [item] : [...others, item];
    else this.problems = others;
    this.setProblems.emit({ target: item, selectItems: this.problems, isSelected });
  }

  /**
   * Serves both kinds of level: for categories the parent passes the path as `problems`, which
   * marks the node the user went through.
   */
  isActive(item: ProblemNode): boolean {
    const isItem = (problem: ProblemNode) => isSame(problem, item);
    return !!(this.allProblems?.some(isItem) || this.problems?.some(isItem));
  }

  _hidden(item: ProblemNode): boolean {
    return !this.isProblem && holdsOwnProblems(item);
  }

  /**
   * `_hidden` keeps such a category out of the list, so on the first level the button for other
   * problems is offered in its place.
   */
  _showSelf(): boolean {
    return this.index === 0 && !!this.innerData?.some(holdsOwnProblems);
  }
}
