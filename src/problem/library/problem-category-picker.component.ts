/*
 * Puts a page around the level-by-level walker: a search above it, and below it a footer with what
 * is selected. The walker alone holds the selection. The footer reads it through the template
 * reference and removes from it, a search result is handed to it, and the confirm button takes the
 * answer from it. The fields here only supply its inputs.
 */
import { Component, ViewChild, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonIcon } from '@ionic/angular/ion-icon';
import { Dialogs } from '@app/core/dialogs';
import { Navigator } from '@app/core/navigator';
import { PageHeader } from '@app/widgets/page-header.component';
import { openPicker } from '@app/widgets/picker/open-picker';
import type { SearchItem } from '@app/widgets/picker/search-item.model';
import type { LibraryStore } from './own-problem';
import { LEVEL_TITLES, libraryPaths, type ProblemItem, type ProblemNode } from './problem-tree';
import type { PickerVariant } from './velmor-problem-item.component';
import { VelmorProblemSelectComponent } from './velmor-problem-select.component';

export interface PickedProblems {
  problems: ProblemItem[];
  /** Where the user stood; missing with `multilLibSelect`. */
  path?: ProblemNode[];
}

/**
 * Carries the problem with the nodes above it, so that a search result can be selected without
 * looking through the tree again.
 */
type Found = SearchItem & { problem: ProblemNode; path: ProblemNode[] };

/** Picks problems from a library, by walking it or by a search. Answers `PickedProblems`. */
@Component({
  selector: 'problem-category-picker',
  imports: [IonButton, IonContent, IonFooter, IonIcon, PageHeader, VelmorProblemSelectComponent],
  template: `
    <page-header title="选择问题项">
      <ion-button aria-label="搜索" (click)="search()">
        <ion-icon slot="icon-only" name="qv-search"></ion-icon>
      </ion-button>
      <ion-button (click)="ok()">确定</ion-button>
    </page-header>
    <ion-content [scrollY]="false">
      <app-velmor-problem-select
        #walker
        [data]="data"
        [title]="title"
        [problemsInput]="selected"
        [singleModel]="singleModel"
        [local]="local"
        [variant]="variant"
      />
    </ion-content>
    <ion-footer>
      <div class="row heading">
        <span class="text">已选择（{{ walker.getSelectProblems().length }}）</span>
        @if (variant === 'business') {
          <ion-button size="small" fill="outline" (click)="walker.addProblem()">自定义</ion-button>
        }
      </div>
      <div class="list">
        @for (problem of walker.getSelectProblems(); track problem.id) {
          <div class="row">
            <span class="text">{{ problem.name }}</span>
            <button class="remove" [attr.aria-label]="'移除' + problem.name" (click)="walker.unSelect(problem)">
              <ion-icon name="qv-close"></ion-icon>
            </button>
          </div>
        }
      </div>
    </ion-footer>
  `,
  styles: `
    app-velmor-problem-select {
      height: 100%;
    }
    page-header ion-icon {
      font-size: 26px;
    }
    ion-footer {
      padding-bottom: var(--ion-safe-area-bottom, 0);
      border-top: 1px solid var(--line);
      background: var(--surface);
    }
    .heading {
      color: var(--text-soft);
    }
    .list {
      max-height: 25vh;
      overflow-y: auto;
    }
    .row {
      padding-block: 0;
    }
    .remove {
      width: 44px;
      height: 44px;
      color: var(--red);
      font-size: 22px;
    }
  `,
})
export default class ProblemCategoryPickerComponent {
  data?: ProblemNode[];
  selected?: ProblemItem[];
  local?: LibraryStore | null;
  singleModel = false;
  multilLibSelect = false;
  /**
   * Its length also sets the depth of the tree: the four default titles mean three nodes of path
   * with the problems below them.
   */
  title = LEVEL_TITLES;
  variant: PickerVariant = 'business';

  @ViewChild(VelmorProblemSelectComponent) selectComponent!: VelmorProblemSelectComponent;

  private readonly nav = inject(Navigator);
  private readonly dialogs = inject(Dialogs);

  /**
   * Writes all three fields each time, so leaving out `selected` or `local` sets it to undefined
   * rather than keeping the old value.
   */
  setParams(data: ProblemNode[], selected?: ProblemItem[], local?: LibraryStore | null): void {
    Object.assign(this, { data, selected, local });
  }

  search(): void {
    // With four titles each path is category, sub-category and library, and every named problem of
    // that library becomes one result.
    const items = libraryPaths(this.data, this.title.length).flatMap(searchItems);
    openPicker(this.nav, 'SearchPickPage', { items }).subscribe(
      (found: Found | null) => found && this.selectComponent.choose(found.problem, found.path),
    );
  }

  ok(): void {
    const problems = this.selectComponent.getSelectProblems();
    if (!problems.length) return void this.dialogs.alert('请选择问题项');
    // This is where the user stands now, not where the problems came from: after a choice in one
    // library and a step back into another category, it holds just that category.
    const path = this.selectComponent.selectPath;
    this.nav.close((this.multilLibSelect ? { problems } : { path, problems }) satisfies PickedProblems);
  }
}

/**
 * Turns the library at the end of a path into search results, with the library's name put before
 * each problem's. A library without children gives none, and problems with a blank name are left
 * out.
 */
function searchItems(path: ProblemNode[]): Found[] {
  const library = path.at(-1)!;
  // In a path of three nodes, `path[1]` is the sub-category. In a path of two it would be the
  // library itself, so the value is false, and spreading false below adds no fields.
  const category = path.length > 2 && { categoryId: path[1].id, categoryName: path[1].name };
  return (library.children ?? [])
    .filter(({ name }) => name?.trim())
    .map((problem) => ({
      id: problem.id,
      orginal: problem.name,
      name: `${library.name}--${problem.name}`,
      libId: library.id,
      libName: library.name,
      ...category,
      problem,
      path,
    }));
}
