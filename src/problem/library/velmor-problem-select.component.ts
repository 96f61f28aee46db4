import { Component, Input, inject, type OnChanges } from '@angular/core';
import { concatMap, filter, map } from 'rxjs';
import { Dialogs } from '@app/core/dialogs';
import { notSaved } from '@app/core/local/local-table';
import { toast } from '@app/core/toast';
import { keepOwnProblem, ownProblem, type LibraryStore } from './own-problem';
import {
  bareLibrary,
  holdsOwnProblems,
  isSame,
  LEVEL_TITLES,
  libraryPaths,
  type ProblemItem,
  type ProblemNode,
} from './problem-tree';
import { VelmorProblemItemComponent, type PickerVariant, type ProblemChange } from './velmor-problem-item.component';

/** Walks a problem library level by level, and keeps what the user selects in any of its libraries. */
@Component({
  selector: 'app-velmor-problem-select',
  imports: [VelmorProblemItemComponent],
  template: `
    <div class="nav-tabs">
      @for (name of getTitle(); track $index) {
        <button
          [class.active]="$index === selectIndex"
          [disabled]="$index > selectPath.length"
          (click)="toggleItem($index)"
        >
          {{ name }}
        </button>
      }
    </div>
    @for (items of getItems(); track $index) {
      @if ($index === selectIndex) {
        <app-velmor-problem-item
          [index]="$index"
          [data]="items"
          [isProblem]="$index === level - 1"
          [singleModel]="singleModel"
          [problems]="$index === level - 1 ? selectProblems : selectPath"
          [variant]="variant"
          (select)="setPath($event, $index)"
          (setProblems)="setProblems($event)"
          (otherProblem)="addProblem()"
        />
      }
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      min-height: 0;
    }
    .nav-tabs {
      flex: none;
    }
    .nav-tabs button {
      display: block;
      flex: 1 1 0;
      min-width: 0;
      padding-inline: 4px;
      overflow: hidden;
      text-overflow: ellipsis;
      white-space: nowrap;
    }
    button:disabled {
      color: var(--text-faint);
    }
    app-velmor-problem-item {
      flex: 1;
      overflow-y: auto;
    }
  `,
  host: { '[attr.title]': 'null' },
})
export class VelmorProblemSelectComponent implements OnChanges {
  @Input() data?: ProblemNode[];
  /** One for each level. */
  @Input() title = LEVEL_TITLES;
  /** Selected from the start. */
  @Input() problemsInput?: ProblemItem[];
  @Input() singleModel = false;
  /** Keeps the problems that the user adds. */
  @Input() local?: LibraryStore | null;
  @Input() variant: PickerVariant = 'business';

  /** The level that is shown, and what was chosen on the way down. */
  selectIndex = 0;
  selectPath: ProblemNode[] = [];
  /** Each with its library as `_lib`. */
  selectProblems: ProblemItem[] = [];

  private readonly dialogs = inject(Dialogs);

  get level(): number {
    return this.title.length;
  }

  ngOnChanges(): void {
    this.reflashPath();
  }

  /** Begins anew from the inputs, in the library of the first selected problem. */
  reflashPath(): void {
    const paths = libraryPaths(this.data, this.level);
    const pathOf = (problem: ProblemItem) =>
      paths.find((path) => path.at(-1)!.id === (problem._lib?.id ?? problem.libraryId));
    this.selectProblems = (this.problemsInput ?? []).map((problem) => {
      const library = pathOf(problem)?.at(-1);
      return { ...problem, _lib: library ? bareLibrary(library) : problem._lib };
    });
    this.show((this.selectProblems[0] && pathOf(this.selectProblems[0])) ?? []);
  }

  /** A level that has been passed is named after what was chosen in it. */
  getTitle(): string[] {
    return this.title.map((title, index) => this.selectPath[index]?.name ?? title);
  }

  getItems(): (ProblemNode[] | undefined)[] {
    return [this.data, ...this.selectPath.map(({ children }) => children)];
  }

  getSelectProblems(): ProblemItem[] {
    return this.selectProblems;
  }

  toggleItem(index: number): void {
    if (index <= this.selectPath.length) this.selectIndex = index;
  }

  setPath(item: ProblemNode, index: number): void {
    this.show([...this.selectPath.slice(0, index), item]);
  }

  setProblems({ target, isSelected }: ProblemChange): void {
    if (isSelected) this.choose(target, this.selectPath);
    else this.unSelect(target);
  }

  /** Selects a problem of the library at the end of the path, and shows it there. */
  choose(problem: ProblemNode, path: ProblemNode[]): void {
    const chosen = { ...(problem as ProblemItem), _lib: bareLibrary(path.at(-1)!) };
    if (this.singleModel) this.selectProblems = [chosen];
    else if (!this.selectProblems.some((one) => isSame(one, chosen)))
      this.selectProblems = [...this.selectProblems, chosen];
    this.show(path);
  }

  unSelect(problem: ProblemNode): void {
    this.selectProblems = this.selectProblems.filter((one) => !isSame(one, problem));
  }

  /** Asks for a problem of the user's own: for the library that is shown, or else for the one that holds such problems. */
  addProblem(): void {
    const path =
      this.selectIndex === this.level - 1
        ? this.selectPath
        : libraryPaths(this.data, this.level).find((one) => one.some(holdsOwnProblems));
    if (!path) return toast(`请先选择${this.title.at(-2)}`);
    const library = path.at(-1)!;
    this.dialogs
      .prompt([{ name: 'text', type: 'textarea', placeholder: '请输入问题' }], { header: '其他问题' })
      .pipe(
        map(({ text }) => text.trim()),
        filter(Boolean),
        map((text) => ({ ...ownProblem(library, text), _self: true })),
        concatMap((problem) => keepOwnProblem(this.local, library.id, problem).pipe(map(() => problem))),
      )
      .subscribe({
        next: (problem) => {
          library.children = [...(library.children ?? []), problem];
          this.choose(problem, path);
        },
        error: notSaved(),
      });
  }

  private show(path: ProblemNode[]): void {
    this.selectPath = path;
    this.selectIndex = path.length;
  }
}
